namespace Verdanth;

/// <summary>
/// The list of all rallies by or against the player's alliance. Those by the alliance come first, and of each sort the newest is on top.
/// </summary>
public sealed class UIRallyPopup : UIPopupBase
{
    [Required]
    private UIScrollListView _list;

    [Required]
    private SceneObject _emptyObject;

    [Required]
    private Label _emptyText;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _emptyText.Text = StringUtil.FormatUI("Rally_None", RallyManager.CastleTempleLevel);
        RallyManager.Instance.OnRallyCreatedOrRemoved.Listen(_disposables, OnUpdatedRallyList);
        OnUpdatedRallyList();
    }

    private void OnUpdatedRallyList()
    {
        var rallies = RallyManager
            .Instance.RallyInfos.OrderByDescending(static rally => rally.IsAllyRally)
            .ThenByDescending(static rally => rally.StartTime)
            .ToList();
        _list.Show<UIRallyMemberListWidget, RallyInfoData>(rallies, static (row, rally) => row.UpdateContext(rally), keepPlace: true);
        _emptyObject.Active = rallies.Count == 0;
    }
}
