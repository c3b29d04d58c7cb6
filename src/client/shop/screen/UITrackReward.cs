using DataCenter;

namespace Verdanth;

/// <summary>One reward on the free or the premium track of a fund or a pass.</summary>
public sealed class UITrackReward : UIShopWidget
{
    [Required]
    public Reddot Reddot;

    [Required]
    private UIStuffIcon _icon;
    private SceneObject? _locked,
        _waiting,
        _taken;

    /// <summary>
    /// Shows the reward. Without `tapped`, a tap explains it. `image` names a picture of the shop to show in place of the reward's icon.
    /// </summary>
    public void SetData(IStuff reward, Action? tapped, string? image = null)
    {
        _shown.Clear();
        _icon.SetData(reward, tapped is null ? UIStuffIconContextParams.ShowTooltipOnly : default);
        if (!string.IsNullOrEmpty(image))
            _icon.Icon = Assets.Get<Sprite>(PackageResource.Instance.PackageIllustPath + image).EndWith(_shown).Value ?? _icon.Icon;
        _icon.Apply();
        _icon.ClickedEvent.Subscribe(_shown, _ => tapped?.Invoke());
    }

    public void SetState(bool isLocked, bool waits, bool isTaken)
    {
        _locked.SetActiveSafe(isLocked);
        _waiting.SetActiveSafe(waits);
        _taken.SetActiveSafe(isTaken);
    }

    /// <summary>Lets the reward fly to its counter, unless the screen has closed.</summary>
    public void PlayTrailEffect()
    {
        if (!IsDead)
            _icon.PlayTrailEffect();
    }
}
