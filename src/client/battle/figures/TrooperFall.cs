using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The fall of a figure that has left its troop: it is thrown back, lies for a while and fades.</summary>
internal sealed class TrooperFall
{
    // Below all who stand, and all towers, rocks and trees.
    private const int Layer = -1;

    private const float Least = 1.2f;
    private const float Longest = 1.9f;
    private const float VanishSeconds = 0.8f;
    private const float FlightSeconds = 0.36f;
    private const float ThrownUp = 0.9f;

    // Who is so large hardly leaves the ground.
    private const float Heavy = 6;

    // How far, in units of the formation, and by how many degrees to either side: no two lie on one another.
    private static readonly Vector2 ThrownBack = new(0.7f, 3);
    private const float ThrownAside = 40;

    // Degrees by which one leans who begins to fall, and by which he lies aslant; and by which one falls who is not drawn so.
    private const float Tumble = 35;
    private const float Aslant = 9;
    private const float FallDegrees = 80;

    // A long body rolls over on its side, where it looks so flat.
    private const float Flatness = 0.7f;

    // They keep their side's colours, but are darker than who stands, and the ground shows through them: nobody takes them for the living.
    private static readonly Color Shade = Color.Parse("#b9aea8");
    private const float Alpha = 0.5f;

    // A giant is no man among many: he lies there as he stood, for so long, and then fades.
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

    /// <summary>It is thrown back that way, as long as one unit of the formation.</summary>
    public TrooperFall(SceneObject figure, WorldSprite sprite, Vector2 back, bool isDrawn, bool isLong, bool isGiant)
    {
        (_figure, _sprite) = (figure, sprite);
        (_from, _stature) = (figure.Position, figure.LocalScale);
        var way = TroopAppearance.Turned(back, (int)Chance.Between(-ThrownAside, ThrownAside));
        _flight = new Vector3(way * Chance.Between(ThrownBack.X, ThrownBack.Y), 0);
        var turn = sprite.Mirror ? -1 : 1;
        if (isDrawn)
            (_tilted, _lying) = (turn * -Tumble, turn * Chance.Between(-Aslant, Aslant));
        else if (!isLong)
            _lying = turn * FallDegrees;
        _rolls = isLong && !isDrawn;
        _flightSeconds = FlightSeconds * Chance.Between(0.8f, 1.5f);
        if (isGiant)
        {
            (Seconds, _vanishSeconds, _alpha) = (GiantSeconds, GiantVanishSeconds, 1);
            return;
        }
        (Seconds, _vanishSeconds, _alpha) = (Chance.Between(Least, Longest), VanishSeconds, Alpha);
        (sprite.SortingOrder, sprite.Color) = (Layer, Shade);
    }

    /// <summary>Until nobody sees it any more.</summary>
    public float Seconds { get; }

    /// <summary>Shows it when so large a part of the time is over.</summary>
    public void Show(float part)
    {
        var flown = MathF.Min(1, part * Seconds / _flightSeconds);
        _figure.LocalAngles = new Vector3(0, 0, float.Lerp(_tilted, _lying, flown));
        if (_rolls)
            _figure.LocalScale = _stature with { Y = _stature.Y * float.Lerp(1, -Flatness, flown) };
        _figure.Position = _from + _flight * flown + new Vector3(0, ThrownUp * 4 * flown * (1 - flown) * MathF.Min(_stature.Y, Heavy), 0);
        _sprite.Alpha = float.Lerp(1, _alpha, flown) * MathF.Min(1, (1 - part) * Seconds / _vanishSeconds);
    }
}
