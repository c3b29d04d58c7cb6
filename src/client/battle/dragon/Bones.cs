using System.Numerics;

namespace Verdanth;

/// <summary>
/// A chain of bones. What is drawn around a bone moves along with it, and bends evenly from one joint to the next. Positions are in points
/// of the drawing.
/// </summary>
public class Bones(params Vector2[] joints)
{
    /// <summary>
    /// A point of the drawing that moves with a bone: the bone's number, how far along the bone it is (0 to 1), and the way from there to
    /// the point.
    /// </summary>
    public readonly record struct Spot(int Bone, float Part, Vector2 Beside);

    /// <summary>The joints' positions in the original drawing.</summary>
    public IReadOnlyList<Vector2> Rest => joints;

    /// <summary>The joints' positions now.</summary>
    public Vector2[] Now { get; } = [.. joints];

    /// <summary>Radians by which the drawing has turned around each joint.</summary>
    public float[] Turns { get; } = new float[joints.Length];

    /// <summary>How thick the body is at each joint; 1 in the original drawing.</summary>
    public float[] Girths { get; } = [.. joints.Select(static _ => 1f)];

    /// <summary>Returns how a point of the drawing is tied to the nearest bone, with which it moves.</summary>
    public Spot Find(Vector2 place)
    {
        var (found, least) = (default(Spot), float.MaxValue);
        for (var bone = 0; bone < joints.Length - 1; bone++)
        {
            var way = joints[bone + 1] - joints[bone];
            var part = Math.Clamp(Vector2.Dot(place - joints[bone], way) / way.LengthSquared(), 0, 1);
            var beside = place - joints[bone] - way * part;
            if (beside.LengthSquared() >= least)
                continue;
            (found, least) = (new Spot(bone, part, beside), beside.LengthSquared());
        }
        return found;
    }

    /// <summary>Returns where a point from `Find` is now.</summary>
    public virtual Vector2 Show(in Spot spot)
    {
        var at = Vector2.Lerp(Now[spot.Bone], Now[spot.Bone + 1], spot.Part);
        return at + Turned(spot.Beside * Between(Girths, spot), Between(Turns, spot));
    }

    public float TurnAt(in Spot spot) => Between(Turns, spot);

    /// <summary>Moves all bones as one: the first joint to `place`, and the others around it by `turn` radians.</summary>
    public void Carry(Vector2 place, float turn)
    {
        for (var i = 0; i < joints.Length; i++)
            (Now[i], Turns[i]) = (place + Turned(joints[i] - joints[0], turn), turn);
    }

    public static Vector2 Turned(Vector2 way, float turn)
    {
        var (sin, cos) = MathF.SinCos(turn);
        return new Vector2(way.X * cos - way.Y * sin, way.X * sin + way.Y * cos);
    }

    private static float Between(float[] values, in Spot spot) => float.Lerp(values[spot.Bone], values[spot.Bone + 1], spot.Part);
}

/// <summary>A leg from the hip over the knee and the heel to the toes. The foot is put in its place, and the knee bends for it.</summary>
public sealed class Leg(Bones trunk, params Vector2[] joints) : Bones(joints)
{
    private readonly Spot _hip = trunk.Find(joints[0]);
    private readonly float _thigh = Vector2.Distance(joints[0], joints[1]),
        _shin = Vector2.Distance(joints[1], joints[2]),
        _side = MathF.Sign(Vector2.Cross(joints[2] - joints[0], joints[1] - joints[0]));

    /// <summary>
    /// Puts the heel on the ground, at its position in the original drawing plus `beside`. If `hangs` is 1, the foot moves with the trunk
    /// instead; values between 0 and 1 mix both.
    /// </summary>
    public void Stand(Vector2 beside, float footsTurn, float hangs)
    {
        var hip = trunk.Show(_hip);
        var turn = trunk.TurnAt(_hip);
        var carried = hip + Turned(Rest[2] - Rest[0], turn);
        var heel = Vector2.Lerp(Rest[2], carried, hangs) + beside;
        footsTurn += turn * hangs;

        var way = heel - hip;
        var length = MathF.Max(way.Length(), 1);
        // When the foot is out of reach, the leg is straight.
        var knee = hip + way * (_thigh / (_thigh + _shin));
        if (length < _thigh + _shin)
        {
            var cosine = (_thigh * _thigh + length * length - _shin * _shin) / (2 * _thigh * length);
            knee = hip + Turned(way / length * _thigh, _side * MathF.Acos(Math.Clamp(cosine, -1, 1)));
        }
        (Now[0], Now[1], Now[2], Now[3]) = (hip, knee, heel, heel + Turned(Rest[3] - Rest[2], footsTurn));
        var (upper, lower) = (TurnOf(0), TurnOf(1));
        (Turns[0], Turns[1], Turns[2], Turns[3]) = (upper, (upper + lower) / 2, (lower + footsTurn) / 2, footsTurn);
    }

    private float TurnOf(int bone)
    {
        var (rest, now) = (Rest[bone + 1] - Rest[bone], Now[bone + 1] - Now[bone]);
        return MathF.Atan2(Vector2.Cross(rest, now), Vector2.Dot(rest, now));
    }
}

/// <summary>
/// A wing that is seen from its side. It beats about its root, towards the viewer or away from him, and its tips follow later.
/// </summary>
public sealed class Wing(Bones trunk, Vector2 root, bool isFar) : Bones(root, root + Vector2.UnitY)
{
    // The wing's length, in points of the drawing.
    private const float Length = 112;

    // At rest, the wing's tips are this many points to the side of the trunk.
    private const float TipsAside = 33;

    // The drawing shows a wing at a slant. A point of it that is 1 farther to the side is drawn this far across, and this far down.
    private const float AsideAcross = 0.279f;
    private const float AsideDown = 0.48f;

    // The drawing shows the wing at a slant, so a point that is 1 higher on the wing is drawn only this much higher.
    private const float Upwards = 0.866f;

    // The tips move this many points ahead when the wing beats.
    private const float TipsAhead = 12;

    // The wing nearer to the viewer comes down by this part of the other's angle. With the whole angle, only its edge would be seen.
    private const float NearFallPart = 0.5f;

    private readonly Spot _root = trunk.Find(root);
    private readonly float _side = isFar ? -1 : 1;

    /// <summary>Radians by which the wing's root has come down.</summary>
    public float Fall { get; set; }

    /// <summary>Radians by which the wing's tips have come down.</summary>
    public float TipsFall { get; set; }

    /// <summary>Radians by which the wing is opened towards the head.</summary>
    public float Spread { get; set; }

    public void Follow() => Carry(trunk.Show(_root), trunk.TurnAt(_root));

    public override Vector2 Show(in Spot spot)
    {
        // A wing has a single bone, so the point is measured from its root.
        var place = Turned(spot.Beside + Vector2.UnitY * spot.Part, -Spread);
        var part = MathF.Min(place.Length() / Length, 1);
        var (sin, cos) = MathF.SinCos(float.Lerp(Fall, TipsFall, part) * (isFar ? 1 : NearFallPart));
        var aside = TipsAside * part;
        var up = (place.Y + _side * AsideDown * aside) / Upwards;
        var (nowAside, nowUp) = (aside * cos + up * sin, up * cos - aside * sin);
        var shift = new Vector2(
            TipsAhead * part * sin - _side * AsideAcross * (nowAside - aside),
            Upwards * (nowUp - up) - _side * AsideDown * (nowAside - aside)
        );
        return Now[0] + Turned(place + shift, Turns[0]);
    }
}
