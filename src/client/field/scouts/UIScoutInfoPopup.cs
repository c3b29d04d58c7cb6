using DataCenter;

namespace Verdanth;

/// <summary>The observation post's window: how much of the world is explored, and what each scout does.</summary>
public sealed class UIScoutInfoPopup : UIPopupBase
{
    // The minimap in this window is a square. The number is the slope of its left and right sides; infinity makes them vertical.
    private static readonly MinimapShape Square = new(float.PositiveInfinity);

    [Required]
    private UIBaseItemList _scountInfoItemList;

    [Required]
    private Picture _world;

    [Required]
    private Label _fogExplorationProgressText;

    // A text that explains exploring. While it is shown, it covers the list of scouts.
    [Required]
    private SceneObject _infoPanel;

    [Required]
    private UIORVEKButton _infoButton;

    [Required]
    private UIORVEKButton _infoBackButton;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        var picture = new MinimapPicture(Square).EndWith(_disposables);
        _world.Sprite = picture.Sprite;
        ShowProgress(picture);
        FogManager.Instance.OnCleared.Listen(_disposables, _ => ShowProgress(picture));
        var scouts = ScoutManager.Instance.Scouts;
        // The buttons in a scout's row move the camera to the scout, to its target or to fog. All windows are closed first, so that the
        // player sees the map.
        _scountInfoItemList.AddOrUpdateItems<UIScoutInfoItem>(
            scouts.Count,
            static (index, item) => item.SetData(ScoutManager.Instance.Scouts[index], UIManager.Instance.ClosePopupAll)
        );
        _infoPanel.Active = false;
        _infoButton.OnClick.Listen(_disposables, () => _infoPanel.Active = !_infoPanel.Active);
        _infoBackButton.OnClick.Listen(_disposables, () => _infoPanel.Active = false);
    }

    protected override void HandleRelease()
    {
        _world.Sprite = null;
        base.HandleRelease();
    }

    private void ShowProgress(MinimapPicture picture)
    {
        picture.Paint();
        var fog = FogManager.Instance.FogData;
        _fogExplorationProgressText.Text = fog.IsAllCleared
            ? StringTable.GetUIString("UIScoutInfoPopup_FogExplorationCompleteNotice") ?? ""
            : StringUtil.FormatUI("UIScoutInfoPopup_FogExplorationCurrentState", (fog.GetExplorationProgressRatio() * 100).ToString("F2"));
    }
}
