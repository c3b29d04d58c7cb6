/*
 * Switches the balloon between a countdown and a claim look as `AccessTimeReward` changes, and
 * opens its popup on a tap. Whether the balloon is visible at all depends on the base class and on
 * the field tutorial, which hides it while it runs.
 */
using R3;

namespace Verdanth;

/// <summary>
/// The balloon over the city's statue. It shows the time until the next reward for playing, or that a reward can be claimed.
/// </summary>
public sealed class UIBuildingAccessTimeBalloonFloating : UIBuildingBalloonFloating
{
    [Required]
    private UIORVEKButton _btnIcon;
    private UIORVEKText? _txtzCountdownToCompletion;
    private SceneObject? _progressLook;
    private SceneObject? _claimLook;

    private static AccessTimeReward Rewards => MyCharacterContextManager.Instance.AccessTimeReward;

    protected override bool CheckActive() => base.CheckActive() && !ForcedTutorialManager.Instance.IsFieldTutorialReactive.Value;

    protected override void BindActive(Lifetime until)
    {
        base.BindActive(until);
        // The property emits its current value on subscribing. `Skip(1)` drops that one, so that
        // only later changes call `UpdateActive`.
        ForcedTutorialManager.Instance.IsFieldTutorialReactive.Skip(1).Subscribe(until, _ => UpdateActive());
    }

    protected override void BindProperty(Lifetime until)
    {
        _btnIcon.OnClick.Listen(until, static () => Rewards.OpenPopup().Forget());
        Rewards.OnChanged.Listen(until, UpdateProperty);
    }

    protected override void UpdateProperty()
    {
        // Each state other than `Progress` gets the claim look.
        var isCounting = Rewards.StateReactive.Value == AccessTimeReward.State.Progress;
        _progressLook.SetActiveSafe(isCounting);
        _claimLook.SetActiveSafe(!isCounting);
        if (isCounting)
            _txtzCountdownToCompletion.SetTimeTextSafe(Rewards.GetTimeRemainingToComplete());
    }
}
