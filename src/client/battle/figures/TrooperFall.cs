using System.Numerics;

namespace Verdanth;

/// <summary>The fall of a figure that has left its troop: it is thrown back, lies for a while and fades.</summary>
internal sealed class TrooperFall
{
    // The sorting order: below all standing figures and the walls of cities, but above trees.
    private const int FallenOrder = -1;

    // Seconds from the beginning of a fall until the figure is gone.
    private const float MinSeconds = 1.2f;
    private const float MaxSeconds = 1.9f;

    private const float VanishSeconds = 0.8f;
    private const float FlightSeconds = 0.36f;
    private const float FlightHeight = 0.9f;

    // Larger figures are thrown higher, but no higher than one of this scale.
    private const float MaxFlightScale = 6;

    // How far a figure is thrown back, in formation units: at least X, and at most Y.
    private static readonly Vector2 ThrownBack = new(0.7f, 3);

    // A figure falls away from the enemy, turned by up to this many degrees to either side, so that no two figures lie on one another.
    private const float MaxThrowTurn = 40;

    // Degrees by which a figure leans when it begins to fall.
    private const float StartDegrees = 35;

    // Degrees by which a lying figure is turned to either side, at most.
    private const float MaxLyingDegrees = 9;

    // Degrees by which a figure without drawings of its fall is turned.
    private const float UndrawnFallDegrees = 80;

    // A long body, such as a beast's, rolls on its back. It is then drawn upside down, with this part of its height.
    private const float LyingFlatness = 0.7f;

    // Fallen figures keep their side's colours, but are darker than others and half transparent, so that nobody takes them for living ones.
    private static readonly Color Shade = Color.Parse("#b9aea8");
    private const float Alpha = 0.5f;

    // Seconds from the beginning of a giant's fall until it is gone. In the last `GiantVanishSeconds` of them it fades.
    private const float GiantSeconds = 3.2f;
    private const float GiantVanishSeconds = 1.4f;

    private readonly SceneObject _figure;
    private readonly WorldSprite _sprite;
    private readonly Vector3 _from,
        _flight,
        _stature;
    private readonly float _flightSeconds,
        _vanishSeconds,
        _tilted,
        _lying,
        _alpha;
    private readonly bool _rolls;

    /// <summary>
    /// `back` is the direction in which the figure is thrown, one formation unit long. `isDrawn` is true when there are drawings of its
    /// fall, and `isLong` for a long body, such as a beast's.
    /// </summary>
    public TrooperFall(SceneObject figure, WorldSprite sprite, Vector2 back, bool isDrawn, bool isLong, bool isGiant)
    {
        (_figure, _sprite) = (figure, sprite);
        (_from, _stature) = (figure.Position, figure.LocalScale);
        var way = TroopAppearance.Turned(back, (int)Chance.Between(-MaxThrowTurn, MaxThrowTurn));
        _flight = new Vector3(way * Chance.Between(ThrownBack.X, ThrownBack.Y), 0);
        var turn = sprite.Mirror ? -1 : 1;
        if (isDrawn)
            (_tilted, _lying) = (turn * -StartDegrees, turn * Chance.Between(-MaxLyingDegrees, MaxLyingDegrees));
        else if (!isLong)
            _lying = turn * UndrawnFallDegrees;
        _rolls = isLong && !isDrawn;
        _flightSeconds = FlightSeconds * Chance.Between(0.8f, 1.5f);
        if (isGiant)
        {
            (Seconds, _vanishSeconds, _alpha) = (GiantSeconds, GiantVanishSeconds, 1);
            return;
        }
        (Seconds, _vanishSeconds, _alpha) = (Chance.Between(MinSeconds, MaxSeconds), VanishSeconds, Alpha);
        (sprite.SortingOrder, sprite.Color) = (FallenOrder, Shade);
    }

    /// <summary>Seconds from the beginning of the fall until the figure is gone.</summary>
    public float Seconds { get; }

    /// <summary>Shows the figure at this fraction of the fall's time, from 0 to 1.</summary>
    public void Show(float part)
    {
        var flown = MathF.Min(1, part * Seconds / _flightSeconds);
        _figure.LocalAngles = new Vector3(0, 0, float.Lerp(_tilted, _lying, flown));
        if (_rolls)
            _figure.LocalScale = _stature with { Y = _stature.Y * float.Lerp(1, -LyingFlatness, flown) };
        _figure.Position =
            _from + _flight * flown + new Vector3(0, FlightHeight * 4 * flown * (1 - flown) * MathF.Min(_stature.Y, MaxFlightScale), 0);
        _sprite.Alpha = float.Lerp(1, _alpha, flown) * MathF.Min(1, (1 - part) * Seconds / _vanishSeconds);
    }
}
