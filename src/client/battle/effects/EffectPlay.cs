namespace Verdanth;

/// <summary>
/// One play of a pooled effect. Once the effect has gone back to its pool, `Stop` and `Fade` do nothing, as the object may already serve
/// another play.
/// </summary>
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

    /// <summary>Stops the emitters, and fades out what is already drawn.</summary>
    public void Fade()
    {
        if (!IsPlaying)
            return;
        instance.Find<Emitter>()?.Stop();
        instance.Find<SkillParticle>()?.Fade();
    }
}
