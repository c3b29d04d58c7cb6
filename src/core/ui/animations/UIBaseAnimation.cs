namespace Verdanth;

/// <summary>
/// One named animation: a clip, a skeleton's movement, tweens and effects. All of them start together, and the animation ends with the last
/// one.
/// </summary>
[Inline]
public sealed class UIBaseAnimation
{
    [Flags]
    public enum AnimationUsePlag
    {
        None = 0,
        Effect = 1,
        Skeleton = 2,
        Animator = 4,
        Tween = 8,
        All = int.MaxValue,
    }

    public ClipPlayer? Anim;

    /// <summary>Effects only play when this list is not empty. The ids themselves are not used.</summary>
    public List<string> EffectIds = [];
    public ISkeletonAnimation? SkeletonAnim;
    public bool SkeletonLoop;
    public List<TweenPlayer> Tweens = [];
    public List<SceneObject> Effects = [];
    public List<Emitter> UIPartices = [];

    private CancellationTokenSource _play = new();

    /// <summary>The kinds (clip, skeleton, tweens, effects) that are still playing.</summary>
    public AnimationUsePlag Plag { get; private set; }

    /// <summary>Whether there is something to play under this name. Tweens and effects have no names, so they play under any.</summary>
    public bool HasAnim(string name) =>
        Anim.OrNull()?.Has(name) == true || Tweens.Count > 0 || SkeletonAnim?.Has(name) == true || Effects.Count > 0;

    /// <summary>
    /// Plays the animation. Completes when its clip, skeleton, tweens and effects have ended, or when it is stopped. The lengths of all but
    /// the tweens are rounded to whole seconds (`WaitRounded`).
    /// </summary>
    public async Task PlayAnim(string name)
    {
        var play = _play = new CancellationTokenSource();
        Plag = AnimationUsePlag.None;
        List<Task> kinds = [];
        if (Effects.Count > 0)
            kinds.Add(Run(AnimationUsePlag.Effect, PlayAnimByEffect(play.Token)));
        if (SkeletonAnim is not null)
            kinds.Add(Run(AnimationUsePlag.Skeleton, PlayAnimBySkeleton(name, play.Token)));
        if (Anim.IsAlive())
            kinds.Add(Run(AnimationUsePlag.Animator, PlayAnimByAnimator(name, play.Token)));
        if (Tweens.Count > 0)
            kinds.Add(Run(AnimationUsePlag.Tween, PlayAnimByTween()));
        foreach (var kind in kinds)
            await kind;

        async Task Run(AnimationUsePlag kind, Task work)
        {
            Plag |= kind;
            try
            {
                await work;
            }
            catch (OperationCanceledException) { }
            catch (Exception e)
            {
                Log.Exception(e, name);
            }
            if (play == _play)
                Plag &= ~kind;
        }
    }

    /// <summary>Stops the animation and sets its tweens back to their start. Code that awaits `PlayAnim` continues.</summary>
    public void StopAnim(string name)
    {
        _play.Cancel();
        Plag = AnimationUsePlag.None;
        Anim.OrNull()?.Stop();
        foreach (var tween in Tweens)
            tween.OrNull()?.Rewind();
        if (EffectIds.Count > 0)
            ShowEffects(false);
    }

    /// <summary>Sets the tweens to their end at once.</summary>
    public void ForceFinishAnim(string animName)
    {
        foreach (var tween in Tweens)
            tween.OrNull()?.Finish();
    }

    private Task PlayAnimByEffect(CancellationToken token)
    {
        if (EffectIds.Count == 0)
            return Task.CompletedTask;
        ShowEffects(true);
        var longest = 0.0;
        foreach (var emitter in UIPartices)
        {
            if (emitter.IsDead)
                continue;
            emitter.Play();
            longest = Math.Max(longest, emitter.FindAllBelow<Emitter>().Max(static one => one.Duration));
        }
        return WaitRounded(longest, token);
    }

    private Task PlayAnimBySkeleton(string name, CancellationToken token) =>
        SkeletonAnim!.Has(name) ? WaitRounded(SkeletonAnim.Play(name, SkeletonLoop), token) : Task.CompletedTask;

    private async Task PlayAnimByAnimator(string name, CancellationToken token)
    {
        Anim!.Play(name).Forget();
        await Wait.NextFrame(token);
        await WaitRounded(Anim.Length(name), token);
    }

    private async Task PlayAnimByTween()
    {
        var all = Tweens.FindAll(static tween => tween.IsAlive()).ConvertAll(static tween => tween.Play());
        foreach (var one in all)
            await one;
    }

    private void ShowEffects(bool shown)
    {
        foreach (var effect in Effects)
            effect.SetActiveSafe(shown);
    }

    /// <summary>Waits for this time, rounded to whole seconds. Half a second or less is not waited for.</summary>
    internal static Task WaitRounded(double seconds, CancellationToken token = default) =>
        Math.Round(seconds) is > 0 and var whole ? Wait.Seconds(whole, token) : Task.CompletedTask;
}

/// <summary>An animated skeleton with named movements.</summary>
public interface ISkeletonAnimation
{
    bool Has(string name);

    /// <summary>Plays the movement, and returns how many seconds it takes to play once.</summary>
    double Play(string name, bool loop);
}
