using Engine;

namespace Verdanth;

/// <summary>One play of a pooled effect. It has no say over the object once that has gone back to its pool.</summary>
public readonly struct EffectPlay(SceneObject instance)
{
    private readonly int _use = instance.Use.Number;

    public SceneObject Instance => instance;

    public bool IsPlaying => instance is { IsDead: false } && instance.Use.Number == _use;

    public void Stop()
    {
        if (IsPlaying)
            ObjectPool.Keep(instance);
    }

    /// <summary>Throws out no more, and what is drawn of it fades away.</summary>
    public void Fade()
    {
        if (!IsPlaying)
            return;
        instance.Find<Emitter>()?.Stop();
        instance.Find<SkillParticle>()?.Fade();
    }
}
