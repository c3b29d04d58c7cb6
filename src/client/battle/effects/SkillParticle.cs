using System.Numerics;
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

    // Of what is thrown: in seconds, and in the effect's own units.
    private const float FlightSeconds = 0.3f;
    private const float FlightHeight = 5;

    private const float FadeSeconds = 0.4f;

    private readonly TweenSlot _flight = new();

    /// <summary>What leaves its commander's hand and lands where the effect is; most have none.</summary>
    private SceneObject? _thrown;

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

    /// <summary>Its shapes fade away, until its movements show them again in its next play.</summary>
    public void Fade()
    {
        foreach (var movement in _movements)
            movement.Stop();
        foreach (var shape in FindAllBelow<WorldSprite>())
            Tween.Float(Use, () => shape.Alpha, alpha => shape.Alpha = alpha, 0, FadeSeconds);
    }

    /// <summary>The hand is a place of the map.</summary>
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
