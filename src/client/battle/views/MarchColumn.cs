using System.Numerics;

namespace Verdanth;

/// <summary>The ground that a marching army takes: a rectangle that looks ahead, by its middle and half its width and length.</summary>
public readonly record struct MarchColumn(Vector2 Middle, Vector2 Ahead, Vector2 Half)
{
    // Cosine of the angle between two ways, below which they lead towards each other.
    private const float Opposed = -0.35f;

    public Vector2 Right => new(Ahead.Y, -Ahead.X);

    public bool GoesTowards(in MarchColumn other) => Vector2.Dot(Ahead, other.Ahead) < Opposed;

    /// <summary>The other one is farther on, on the same way or to where both ways cross.</summary>
    public bool IsBehind(in MarchColumn other, float tolerance) => Vector2.Dot(other.Middle - Middle, Ahead + other.Ahead) > tolerance;

    /// <summary>From here straight back until the other one is before it; nothing while they do not touch.</summary>
    public Vector2 FallBehind(in MarchColumn other)
    {
        var way = other.Middle - Middle;
        var aside = Half.X + other.ReachAlong(Right) - MathF.Abs(Vector2.Dot(way, Right));
        var back = Half.Y + other.ReachAlong(Ahead) - Vector2.Dot(way, Ahead);
        return aside <= 0 || back <= 0 ? Vector2.Zero : Ahead * -back;
    }

    /// <summary>
    /// From here to the nearer side until the other one is beside it; nothing while they do not touch. On the same line `side` decides: 1 is to
    /// the right, -1 to the left.
    /// </summary>
    public Vector2 StepAside(in MarchColumn other, int side = 1)
    {
        var way = other.Middle - Middle;
        var toRight = -Vector2.Dot(way, Right);
        if (MathF.Abs(toRight) > Half.X / 2)
            side = MathF.Sign(toRight);
        var aside = Half.X + other.ReachAlong(Right) - side * toRight;
        var along = Half.Y + other.ReachAlong(Ahead) - MathF.Abs(Vector2.Dot(way, Ahead));
        return aside <= 0 || along <= 0 ? Vector2.Zero : Right * side * aside;
    }

    /// <summary>Half the width and the height on the map of what takes this much to the sides and along.</summary>
    public Vector2 Cover(Vector2 half) => Vector2.Abs(Ahead) * half.Y + new Vector2(MathF.Abs(Ahead.Y), MathF.Abs(Ahead.X)) * half.X;

    private float ReachAlong(Vector2 axis) => Half.X * MathF.Abs(Vector2.Dot(Right, axis)) + Half.Y * MathF.Abs(Vector2.Dot(Ahead, axis));
}
