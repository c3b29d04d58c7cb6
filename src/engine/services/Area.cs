using System.Numerics;

namespace Engine;

/// <summary>An upright rectangle. Points on its left and lower edges are inside, those on the right and upper edges outside.</summary>
public readonly record struct Area(float X, float Y, float Width, float Height)
{
    public static Area Between(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    public static Area Around(Vector2 centre, Vector2 size) => new(centre.X - size.X / 2, centre.Y - size.Y / 2, size.X, size.Y);

    public float Right => X + Width;
    public float Top => Y + Height;
    public Vector2 Min => new(X, Y);
    public Vector2 Max => new(Right, Top);
    public Vector2 Size => new(Width, Height);
    public Vector2 Centre => new(X + Width / 2, Y + Height / 2);

    public bool Contains(Vector2 point) => point.X >= X && point.X < Right && point.Y >= Y && point.Y < Top;

    /// <summary>True when the rectangles overlap; a shared edge alone does not count.</summary>
    public bool Overlaps(in Area other) => X < other.Right && other.X < Right && Y < other.Top && other.Y < Top;

    public Area Grown(float by) => new(X - by, Y - by, Width + 2 * by, Height + 2 * by);

    public Area Intersect(in Area other)
    {
        var min = Vector2.Max(Min, other.Min);
        return Between(min, Vector2.Max(min, Vector2.Min(Max, other.Max)));
    }
}
