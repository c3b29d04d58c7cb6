using System.Numerics;

namespace Engine;

/// <summary>The game's common rules for points, directions, lines and rotations.</summary>
public static class Geometry
{
    /// <summary>Squared distance below which two points are the same.</summary>
    public const float SamePoint = 9.9999994e-11f;

    /// <summary>Length at or below which a vector has no direction.</summary>
    public const float NoLength = 0.00001f;

    public static bool Same(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < SamePoint;

    public static bool Same(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < SamePoint;

    /// <summary>Returns the vector at length 1, or zero when it is too short to have a direction.</summary>
    public static Vector2 Direction(Vector2 vector)
    {
        var length = vector.Length();
        return length > NoLength ? vector / length : Vector2.Zero;
    }

    public static Vector3 Direction(Vector3 vector)
    {
        var length = vector.Length();
        return length > NoLength ? vector / length : Vector3.Zero;
    }

    /// <summary>Returns the point where two line segments cross; null when they don't.</summary>
    public static Vector2? Meet(Vector2 from, Vector2 to, Vector2 otherFrom, Vector2 otherTo)
    {
        var turn = Vector2.Cross(to - from, otherTo - otherFrom);
        var part = Vector2.Cross(otherFrom - from, otherTo - otherFrom) / turn;
        var otherPart = Vector2.Cross(otherFrom - from, to - from) / turn;
        return part is >= 0 and < 1 && otherPart is >= 0 and < 1 ? Vector2.Lerp(from, to, part) : null;
    }

    /// <summary>Returns the rotation that turns by these degrees about z, then x, then y.</summary>
    public static Quaternion Rotation(Vector3 degrees)
    {
        var half = degrees * (MathF.PI / 360);
        var x = new Quaternion(MathF.Sin(half.X), 0, 0, MathF.Cos(half.X));
        var y = new Quaternion(0, MathF.Sin(half.Y), 0, MathF.Cos(half.Y));
        var z = new Quaternion(0, 0, MathF.Sin(half.Z), MathF.Cos(half.Z));
        return y * x * z;
    }

    /// <summary>Returns the degrees, each from 0 to 360, from which `Rotation` makes this rotation.</summary>
    public static Vector3 Angles(Quaternion q)
    {
        var sinX = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1, 1);
        var up = 1 - 2 * (q.X * q.X + q.Z * q.Z);
        var side = 2 * (q.W * q.Z + q.X * q.Y);
        var x = MathF.Atan2(sinX, MathF.Sqrt(up * up + side * side));
        float y,
            z;
        if (MathF.Abs(sinX) > 0.99999f)
        {
            y = 2 * MathF.Atan2(q.Y, q.W);
            z = 0;
        }
        else
        {
            y = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y));
            z = MathF.Atan2(side, up);
        }
        return new Vector3(Degrees(x), Degrees(y), Degrees(z));

        static float Degrees(float radians)
        {
            var degrees = radians * (180 / MathF.PI);
            return degrees < -0.0001f ? degrees + 360 : Math.Max(degrees, 0);
        }
    }
}
