using Engine;

namespace Verdanth;

/// <summary>The tavern behind the pub's screen, with a chest on each side.</summary>
public sealed class PubScene3DFullBehaviour : ORVEKSceneBehaviour
{
    /// <summary>The chests' clips are "Idle" and "Action"; those of the view "Left", "Right" and "Default".</summary>
    [Required]
    private ClipPlayer _leftStoneAnimator = null!,
        _rightStoneAnimator = null!,
        _pubAnimator = null!;

    public override void OnOpened(LoadedScene scene)
    {
        base.OnOpened(scene);
        _leftStoneAnimator.Owner.Active = PubManager.Instance.LeftStoneShow;
        _rightStoneAnimator.Owner.Active = PubManager.Instance.RightStoneShow;
        SetToDefault();
    }

    /// <summary>The view moves in on one chest, which rattles and springs open; so it stays until `SetToDefault`.</summary>
    public async Task ShowRewardAnimation(bool right)
    {
        SoundEventContainer.Play("pub_chest");
        var opening = (right ? _rightStoneAnimator : _leftStoneAnimator).Play("Action");
        await _pubAnimator.Play(right ? "Right" : "Left");
        await opening;
    }

    public void SetToDefault()
    {
        _pubAnimator.Play("Default").Forget();
        _leftStoneAnimator.Play("Idle").Forget();
        _rightStoneAnimator.Play("Idle").Forget();
    }
}
