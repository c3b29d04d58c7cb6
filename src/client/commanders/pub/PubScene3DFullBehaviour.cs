using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The tavern behind the pub's screen, with a chest on each side.</summary>
public sealed class PubScene3DFullBehaviour : ORVEKSceneBehaviour
{
    private const string Shaking = "Shake";

    /// <summary>The chests' clips are "Idle", "Shake", "Action" and "Again"; those of the view "Left", "Right" and "Default".</summary>
    [Required]
    private ClipPlayer _leftStoneAnimator = null!,
        _rightStoneAnimator = null!,
        _pubAnimator = null!;

    /// <summary>What shines out of each chest while it is still shut, and in which colour when it holds something rare.</summary>
    private List<Picture> _leftLights = [],
        _rightLights = [];
    private Map<EItemRarity, Color> _lights = [];

    public override void OnOpened(LoadedScene scene)
    {
        base.OnOpened(scene);
        _leftStoneAnimator.Owner.Active = PubManager.Instance.LeftStoneShow;
        _rightStoneAnimator.Owner.Active = PubManager.Instance.RightStoneShow;
        SetToDefault();
    }

    /// <summary>
    /// The view moves in on one chest, which rattles, shines through its seams and springs open; so it stays until `SetToDefault`.
    /// </summary>
    public async Task ShowRewardAnimation(bool right, EItemRarity rarest)
    {
        var light = _lights.Get(rarest, Color.White);
        foreach (var one in right ? _rightLights : _leftLights)
            one.Color = light with { A = one.Color.A };
        var chest = right ? _rightStoneAnimator : _leftStoneAnimator;
        _pubAnimator.Play(right ? "Right" : "Left").Forget();
        SoundEventContainer.Play("pub_chest");
        await chest.Play(Shaking);
        SoundEventContainer.Play("pub_open");
        await chest.Play("Action");
    }

    /// <summary>A chest that still rattles opens at once.</summary>
    public void Hurry()
    {
        foreach (var chest in new[] { _leftStoneAnimator, _rightStoneAnimator })
            if (chest.Playing == Shaking)
                chest.Finish();
    }

    /// <summary>The open chest has been filled anew.</summary>
    public void ShowFilledAgain(bool right)
    {
        SoundEventContainer.Play("pub_open");
        (right ? _rightStoneAnimator : _leftStoneAnimator).Play("Again").Forget();
    }

    public void SetToDefault()
    {
        _pubAnimator.Play("Default").Forget();
        _leftStoneAnimator.Play("Idle").Forget();
        _rightStoneAnimator.Play("Idle").Forget();
    }
}
