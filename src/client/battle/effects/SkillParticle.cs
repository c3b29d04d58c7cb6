using System.Numerics;

namespace Verdanth;

/// <summary>
/// The root of an effect with several parts. When the effect is played, its movements start at once, and each emitter starts after its own
/// delay. All of them end when the effect goes back to its pool.
/// </summary>
public sealed class SkillParticle : Component
{
    [Below]
    private List<TweenPlayer> _movements = [];

    // Seconds for which a thrown object flies.
    private const float FlightSeconds = 0.3f;

    // How high a thrown object rises on its way, in formation units.
    private const float FlightHeight = 5;

    private const float FadeSeconds = 0.4f;

    private readonly TweenSlot _flight = new();

    // An object that flies from the commander's hand to the effect's position. Null in most effects.
    private SceneObject? _thrown;

    /// <summary>Seconds that one play takes.</summary>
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

    /// <summary>
    /// Stops the effect's movements and fades out its shapes. When the effect is played again, its movements make the shapes visible again.
    /// </summary>
    public void Fade()
    {
        foreach (var movement in _movements)
            movement.Stop();
        foreach (var shape in FindAllBelow<WorldSprite>())
            Tween.Float(Use, () => shape.Alpha, alpha => shape.Alpha = alpha, 0, FadeSeconds);
    }

    /// <summary>Lets the thrown object, if the effect has one, fly here from `hand`, a position on the map.</summary>
    public void ThrowFrom(Vector3 hand)
    {
        if (_thrown is not { } thrown)
            return;
        var from = Owner.FromWorld(hand);
        Fly(0);
        _flight.Start(() => Tween.Float(Use, static () => 0, Fly, 1, FlightSeconds).Ease(Ease.Linear));

        void Fly(float part) => thrown.LocalPosition = from * (1 - part) + new Vector3(0, FlightHeight * 4 * part * (1 - part), 0);
    }
}
