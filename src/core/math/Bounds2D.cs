using System.Numerics;

namespace Verdanth;

public static partial class MathUtil
{
    /// <summary>
    /// An upright rectangle on the map. Rectangles that only touch don't intersect. `Min` and `Max` are taken as given, even if they are
    /// swapped.
    /// </summary>
    public record struct Bounds2D(Vector2 Min, Vector2 Max)
    {
        public Bounds2D(float minx, float miny, float maxx, float maxy)
            : this(new(minx, miny), new(maxx, maxy)) { }

        public readonly (Vector2 From, Vector2 To) Top => (new(Min.X, Max.Y), Max);
        public readonly (Vector2 From, Vector2 To) Left => (Min, new(Min.X, Max.Y));
        public readonly (Vector2 From, Vector2 To) Right => (new(Max.X, Min.Y), Max);
        public readonly (Vector2 From, Vector2 To) Bottom => (Min, new(Max.X, Min.Y));

        [Listed]
        public void Set(float minx, float miny, float maxx, float maxy) => this = new(minx, miny, maxx, maxy);

        public readonly bool Intersects(Bounds2D other) =>
            other.Max.X > Min.X && other.Min.X < Max.X && other.Max.Y > Min.Y && other.Min.Y < Max.Y;

        public readonly bool Contains(Vector3 position) =>
            position.X > Min.X && position.X < Max.X && position.Y > Min.Y && position.Y < Max.Y;

        [Listed]
        public static bool TryGetIntersection(Bounds2D rect1, Bounds2D rect2, out Bounds2D area)
        {
            area = default;
            if (!rect1.Intersects(rect2))
                return false;
            var low = Vector2.Max(rect1.Min, rect2.Min);
            var high = Vector2.Min(rect1.Max, rect2.Max);
            var min = Vector2.Min(low, high);
            area = new(min, min + Vector2.Max(high - low, Vector2.Zero));
            return true;
        }
    }

    /// <summary>A grid cell as a class, to be used as a dictionary's key.</summary>
    public sealed record Coordinate2DInt(int X, int Y)
    {
        [Listed]
        public Vector2Int Coordinate => new(X, Y);

        public static implicit operator Coordinate2DInt(Vector2Int cell) => new(cell.X, cell.Y);
    }
}
