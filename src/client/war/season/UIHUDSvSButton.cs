/*
 * Follows the season's state: on creation and after each season message, UpdateData looks up the
 * row for the present state and takes the icon from it. A tap looks the row up again, to find the
 * screen or window to open.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The season's button on the main screen. It is hidden in the states for which the sheet `UISVSButton` has no row.</summary>
public sealed class UIHUDSvSButton : UIWidget
{
    private readonly AssetSlot<Sprite> _icon = new();

    [Required]
    private UIORVEKButton _button;

    [Required]
    private Picture _image;

    [Required]
    private Reddot _reddot;

    private static SVSInfoManager Season => SVSInfoManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // The badge's source is chosen only here, by the world the player is in at that moment.
        // Later season messages do not change it.
        _reddot.UpdateReddotBinding(
            ReddotResource.Find(MyCharacterContextManager.Instance.InSvSServer() ? "HasReddotSVS" : "SeasonAnnounced")
        );
        _button.OnClick.Listen(_disposables, OnSVSInfoClicked);
        Season.OnChangeState.Listen(_disposables, _ => UpdateData());
        UpdateData();
    }

    private void UpdateData()
    {
        Owner.Active = Season.IsVisibleHud();
        if (Season.HudButtonNode is not { } look)
            return;
        _button.Text = StringTable.GetString($"SvSStartHUDButton_{Season.State}_{Season.SeasonNumber}");
        _image.Sprite = _icon.Get(look.HudButtonIcon, Life);
    }

    private static void OnSVSInfoClicked()
    {
        // Comes before the check for a target, so a tap counts as having looked at the
        // announcement even when the row opens nothing.
        Season.SetChangedStandby(false);
        if (Season.HudButtonNode is not { TargetId.Length: > 0 } target)
            return;
        if (target.TargetType == EUIType.UIScene)
            UISceneManager.Instance.OpenScene(target.TargetId);
        else if (target.TargetType == EUIType.UIPopup)
            UIManager.Instance.OpenNoticePopup(target.TargetId);
    }
}
