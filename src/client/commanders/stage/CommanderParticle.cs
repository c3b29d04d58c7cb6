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

        /// <summary>Seconds after the gesture has begun.</summary>
        public float ActiveTime;
    }

    private readonly Lifetime _timers = new();

    public List<SceneObject> Info = [];
    public List<AnimationParticleInfo> AnimationParticles = [];

    public void PlayCommanderEffect(bool active) => Info.SetActiveSafe(active);

    public void PlayAnimationEffect(ECommanderSceneAnimationState state)
    {
        ClearAnimationEffect();
        foreach (var one in AnimationParticles)
            if (one.State == state)
                Util.DelayedCall(() => one.Effect.SetActiveSafe(true), one.ActiveTime).EndWith(_timers);
    }

    public void ClearAnimationEffect()
    {
        _timers.Clear();
        foreach (var one in AnimationParticles)
            one.Effect.SetActiveSafe(false);
    }

    protected override void OnDestroyed() => _timers.Dispose();
}
