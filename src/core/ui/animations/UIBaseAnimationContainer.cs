namespace Verdanth;

/// <summary>The named animations of the `UIBase` on the same object, which plays "Open" and "Close" by itself.</summary>
public sealed class UIBaseAnimationContainer : Component
{
    public const string OPEN_ANIM = "Open";
    public const string CLOSE_ANIM = "Close";

    private Map<string, UIBaseAnimation> _animations = new() { [OPEN_ANIM] = new(), [CLOSE_ANIM] = new() };

    /// <summary>
    /// Plays the animation with this name and completes at its end, or at once if there is none. Throws a cancellation if the object has
    /// died by then.
    /// </summary>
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
