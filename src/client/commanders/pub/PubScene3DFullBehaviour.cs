using DataCenter;

namespace Verdanth;

/// <summary>The scene behind the pub's screen: a tavern with a chest on each side.</summary>
public sealed class PubScene3DFullBehaviour : ORVEKSceneBehaviour
{
    private const string Shaking = "Shake";

    // The `Stone` fields move the chests, with the clips "Idle", "Shake", "Action" and "Again", and `_pubAnimator` the view, with "Left",
    // "Right" and "Default".
    [Required]
    private ClipPlayer _leftStoneAnimator,
        _rightStoneAnimator,
        _pubAnimator;

    // The light that shines out of each chest before it opens.
    private List<Picture> _leftLights = [],
        _rightLights = [];

    // The colour of a chest's light, by the rarest reward in the chest.
    private Map<EItemRarity, Color> _lights = [];

    public override void OnOpened(LoadedScene scene)
    {
        base.OnOpened(scene);
        _leftStoneAnimator.Owner.Active = PubManager.Instance.LeftStoneShow;
        _rightStoneAnimator.Owner.Active = PubManager.Instance.RightStoneShow;
        SetToDefault();
    }

    /// <summary>Moves the view to one chest, which shakes and springs open. The view stays there until `SetToDefault`.</summary>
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

    /// <summary>Opens a chest at once if it is still shaking.</summary>
    public void Hurry()
    {
        foreach (var chest in new[] { _leftStoneAnimator, _rightStoneAnimator })
            if (chest.Playing == Shaking)
                chest.Finish();
    }

    /// <summary>Shows that an open chest has new contents, after the player has bought another one.</summary>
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
