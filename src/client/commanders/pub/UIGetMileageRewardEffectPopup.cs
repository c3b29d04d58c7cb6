/*
 * Shows one reward's icon and name in a popup, plays a sound, and closes after `_seconds`.
 */
namespace Verdanth;

/// <summary>Shows a reward for having opened many chests, and closes by itself.</summary>
public sealed class UIGetMileageRewardEffectPopup : UIPopupBase
{
    [Required]
    private UIStuffIcon _rewardIcon;
    private Label? _rewardName;
    private float _seconds = 2.5f;

    public static void Open(StuffData reward) =>
        UIManager.Instance.OpenPopupAsync<UIGetMileageRewardEffectPopup>("UIGetMileageRewardEffectPopup", popup => popup.SetData(reward));

    public void SetData(StuffData reward)
    {
        _rewardIcon.SetData(reward, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        // The name is read from the icon, so the icon must have been given the reward before.
        _rewardName.SetTextSafe(_rewardIcon.StuffName);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        SoundEventContainer.Play("commander_star");
        // The timer is tied to `_disposables`, so it doesn't outlast them when the popup is closed
        // earlier.
        Util.DelayedCall(() => Close(), _seconds).EndWith(_disposables);
    }
}
