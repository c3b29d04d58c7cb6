using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>The effects of a figure: those that always go with it, and those that belong to a moment of a gesture.</summary>
public sealed class CommanderParticle : Component
{
    [Inline]
    public sealed class AnimationParticleInfo
    {
        public ECommanderSceneAnimationState State;
        public SceneObject? Effect;

        /// <summary>Seconds after the gesture has begun. Without an end the effect goes with the gesture.</summary>
        public float ActiveTime,
            DeactiveTime;

        /// <summary>The effect outlasts its gesture, until its own end or the next time that it is played.</summary>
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
