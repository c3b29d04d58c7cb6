using System.Numerics;

namespace Verdanth;

/// <summary>The ground that an army takes: a rectangle that points in the direction `Ahead`. `Half` is half its width and length.</summary>
public readonly record struct MarchColumn(Vector2 Middle, Vector2 Ahead, Vector2 Half)
{
    public Vector2 Right => new(Ahead.Y, -Ahead.X);

    /// <summary>
    /// Returns the way by which this column must move to its side so that it no longer touches the other one; zero if they don't touch. It
    /// moves away from the other column, or to the right if that is almost straight ahead or behind.
    /// </summary>
    public Vector2 StepAside(in MarchColumn other)
    {
        var way = other.Middle - Middle;
        var toRight = -Vector2.Dot(way, Right);
        var side = MathF.Abs(toRight) > Half.X / 2 ? MathF.Sign(toRight) : 1;
        var aside = Half.X + other.ReachAlong(Right) - side * toRight;
        var along = Half.Y + other.ReachAlong(Ahead) - MathF.Abs(Vector2.Dot(way, Ahead));
        return aside <= 0 || along <= 0 ? Vector2.Zero : Right * side * aside;
    }

    public bool Touches(in MarchColumn other) => StepAside(other) != Vector2.Zero;

    /// <summary>
    /// Returns half the width and height of the smallest upright box on the map around a rectangle that is turned in this column's
    /// direction. `half` is half the rectangle's own width and length.
    /// </summary>
    public Vector2 Cover(Vector2 half) => Vector2.Abs(Ahead) * half.Y + new Vector2(MathF.Abs(Ahead.Y), MathF.Abs(Ahead.X)) * half.X;

    private float ReachAlong(Vector2 axis) => Half.X * MathF.Abs(Vector2.Dot(Right, axis)) + Half.Y * MathF.Abs(Vector2.Dot(Ahead, axis));
}
