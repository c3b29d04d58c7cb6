using Engine;

namespace Verdanth;

/// <summary>
/// The root of an effect that is more than one emitter. Its emitters begin after their own delays, its movements with each play, and all of
/// it ends when the effect goes back to its pool.
/// </summary>
public sealed class SkillParticle : Component
{
    [Below]
    private List<TweenPlayer> _movements = [];

    /// <summary>Seconds that a play takes.</summary>
    [Required]
    public float LifeTime { get; private set; }

    public void PlayEffect()
    {
        foreach (var movement in _movements)
        {
            movement.Rewind();
            movement.Play().Forget();
        }
    }
}
