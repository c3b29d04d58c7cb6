using DataCenter;

namespace Verdanth;

/// <summary>
/// The effects of a commander's figure: lasting ones in `Info`, and in `AnimationParticles` those that go with a gesture.
/// </summary>
public sealed class CommanderParticle : Component
{
    [Inline]
    public sealed class AnimationParticleInfo
    {
        public ECommanderSceneAnimationState State;
        public SceneObject? Effect;

        /// <summary>
        /// When the effect starts and ends, in seconds from the gesture's start. With a `DeactiveTime` of 0 it ends with the gesture.
        /// </summary>
        public float ActiveTime,
            DeactiveTime;

        /// <summary>Whether the effect goes on after its gesture, until `DeactiveTime` or until it is played again.</summary>
        public bool IsMaintenance;

        internal IDisposable? Ending;
    }

    private readonly Lifetime _timers = new();

    public List<SceneObject> Info = [];
    public List<AnimationParticleInfo> AnimationParticles = [];

    public void PlayCommanderEffect(bool active) => Info.SetActiveSafe(active);

    public void PlayAnimationEffect(ECommanderSceneAnimationState state)
    {
        ClearAnimationEffect();
        foreach (var one in AnimationParticles)
        {
            if (one.State != state)
                continue;
            End(one);
            Util.DelayedCall(() => one.Effect.SetActiveSafe(true), one.ActiveTime).EndWith(_timers);
            if (one.DeactiveTime > 0)
                one.Ending = Util.DelayedCall(() => End(one), one.DeactiveTime).EndWith(Life);
        }
    }

    public void ClearAnimationEffect()
    {
        _timers.Clear();
        foreach (var one in AnimationParticles)
            if (!one.IsMaintenance)
                End(one);
    }

    private void End(AnimationParticleInfo one)
    {
        if (one.Ending is { } ending)
        {
            Life.Remove(ending);
            ending.Dispose();
        }
        one.Ending = null;
        one.Effect.SetActiveSafe(false);
    }

    protected override void OnDestroyed() => _timers.Dispose();
}
