namespace Verdanth;

/// <summary>Plays animations by their names: those of the UIBaseAnimationContainer on the same object.</summary>
public partial class UIBase
{
    /// <summary>Plays the animation, and then runs the action. Without an animation of that name the action runs at once.</summary>
    public async Task PlayAnim(string name, Action? action = null)
    {
        if (_animContainer.IsAlive())
            await _animContainer.PlayAnim(name);
        action?.Invoke();
    }

    public Task PlayOpenAnim(Action? callback) => PlayAnim(OPEN_ANIM_KEY, callback);

    protected virtual Task PlayCloseAnim(Action? callback) => PlayAnim(CLOSE_ANIM_KEY, callback);

    public void StopAnim(string name) => _animContainer.OrNull()?.StopAnim(name);

    public bool TryGetPlayingAnim(out List<string> playList)
    {
        playList = [];
        return _animContainer.IsAlive() && _animContainer.TryGetPlayingAnim(out playList);
    }

    [Listed]
    public bool HasPlayingAnim() => TryGetPlayingAnim(out _);

    public void StopPlayingAnim()
    {
        if (TryGetPlayingAnim(out var playing))
            playing.ForEach(StopAnim);
    }

    public bool HasValidAnim(string animName) => _animContainer.OrNull()?.HasAnim(animName) == true;
}
