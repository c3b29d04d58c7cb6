using Engine;

namespace Verdanth;

/// <summary>The named animations of the UIBase on the same object. "Open" and "Close" are played by themselves.</summary>
public sealed class UIBaseAnimationContainer : Component
{
    public const string OPEN_ANIM = "Open";
    public const string CLOSE_ANIM = "Close";

    private Map<string, UIBaseAnimation> _animations = new() { [OPEN_ANIM] = new(), [CLOSE_ANIM] = new() };

    /// <summary>At once when there is none of that name. Cancelled when the object dies meanwhile.</summary>
    public async Task PlayAnim(string animName)
    {
        if (_animations.Get(animName) is { } animation)
            await animation.PlayAnim(animName);
        if (IsDead)
            throw new OperationCanceledException();
    }

    public bool HasAnim(string animName) => _animations.Get(animName)?.HasAnim(animName) == true;

    public void StopAnim(string animName) => _animations.Get(animName)?.StopAnim(animName);

    public void StopAnimAll()
    {
        foreach (var (name, animation) in _animations)
            animation.StopAnim(name);
    }

    public bool TryGetPlayingAnim(out List<string> playList)
    {
        playList = [.. _animations.Where(one => one.Value.Plag != UIBaseAnimation.AnimationUsePlag.None).Select(one => one.Key)];
        return playList.Count > 0;
    }

    public void ForceFinishAnim(string animName) => _animations.Get(animName)?.ForceFinishAnim(animName);
}
