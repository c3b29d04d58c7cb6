namespace Verdanth;

/// <summary>
/// Window with the missions of the observation post, and how many more may start today. The missions keep the order that they had when it
/// opened.
/// </summary>
public sealed class UIDispatchPopup : UIPopupBase
{
    [Required]
    private UIScrollListView _itemList;
    private UIPanelSwitch? _panels;
    private UIBuildingThumbnail? _post;
    private Label? _remainDispatchCount;

    private static DispatchControl Missions => DispatchControl.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _panels?.ShowMain();
        if (ScoutManager.ObservationPost is { } post)
            _post?.SetData(post.BasicData, post.LevelData.Level);
        _itemList.Show<UIDispatchListItem, DataCenter.Dispatch.DataNode>(
            Missions.GetDispatchDataNodeList(),
            static (item, row) => item.SetData(row)
        );
        Missions.RefreshHandler.Listen(_disposables, Refresh);
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => Refresh()).EndWith(_disposables);
        Refresh();
    }

    private void Refresh()
    {
        _remainDispatchCount.SetTextSafe(
            $"{Math.Max(0, Missions.MaxDispatchCount - Missions.TodayDispatchCount)}/{Missions.MaxDispatchCount}"
        );
        _itemList.Refill();
    }
}
