using System.Numerics;

namespace Verdanth;

/// <summary>Numbers and geometry that the map, the views and the UI share.</summary>
public static partial class MathUtil
{
    // Delays of the troops' animations, in seconds. A developer command sets them, but nothing uses them.
    [Listed]
    public static float TroopAttackDelay = 1.5f;

    [Listed]
    public static float TroopMoveDelay = 0.5f;

    private const float NearlyZero = 8 * float.Epsilon;
    private const float DegreesPerRadian = 57.29578f;

    public static float SafeDivide(float nominator, float denominator, float defaultValue) =>
        MathF.Abs(denominator) < NearlyZero ? defaultValue : nominator / denominator;

    public static int SafeDivide(int nominator, int denominator, int defaultValue) =>
        denominator == 0 ? defaultValue : nominator / denominator;

    public static long SafeDivide(long nominator, long denominator, long defaultValue) =>
        denominator == 0 ? defaultValue : nominator / denominator;

    public static double SafeDivide(double nominator, double denominator, double defaultValue) =>
        denominator == 0 ? defaultValue : nominator / denominator;

    /// <summary>
    /// Returns the direction from source to target in degrees, clockwise from up. A target just left of up gives 360; two equal points give
    /// 0.
    /// </summary>
    public static int GetDegree(Vector2 source, Vector2 target)
    {
        var direction = target - source;
        var length = MathF.Sqrt(direction.LengthSquared());
        var angle = length < 1e-15f ? 0 : MathF.Acos(Math.Clamp(direction.Y / length, -1, 1)) * DegreesPerRadian;
        return (int)MathF.Round(direction.X < 0 ? 360 - angle : angle);
    }

    public static Vector2 SwizzleXY(Vector3 vector) => new(vector.X, vector.Y);

    [Listed]
    public static Vector2 SwizzleXZ(Vector3 vector) => new(vector.X, vector.Z);

    [Listed]
    public static Vector2 SwizzleYZ(Vector3 vector) => new(vector.Y, vector.Z);

    [Listed]
    public static Vector3 Abs(Vector3 vector) => Vector3.Abs(vector);

    /// <summary>Whether the box and the circle overlap or touch.</summary>
    public static bool CheckOverlap2D(
        float boxMinX,
        float boxMinY,
        float boxMaxX,
        float boxMaxY,
        float circleCenterX,
        float circleCenterY,
        float circleRadius
    )
    {
        var x = MathF.Max(boxMinX, MathF.Min(circleCenterX, boxMaxX)) - circleCenterX;
        var y = MathF.Max(boxMinY, MathF.Min(circleCenterY, boxMaxY)) - circleCenterY;
        return x * x + y * y <= circleRadius * circleRadius;
    }

    /// <summary>Whether `other` lies inside `a`. It may touch the edges.</summary>
    public static bool Contains(Area a, Area other) => other.X >= a.X && other.Y >= a.Y && other.Right <= a.Right && other.Top <= a.Top;

    /// <summary>Rounds up to a multiple of 10 to the power of `digit`.</summary>
    public static double IntegerCeil(long value, int digit)
    {
        var step = Math.Pow(10, digit);
        return Math.Ceiling(value / step) * step;
    }

    /// <summary>Rounds down to a multiple of 10 to the power of `digit`.</summary>
    public static double IntegerFloor(long value, int digit)
    {
        var step = Math.Pow(10, digit);
        return Math.Floor(value / step) * step;
    }

    public static Area ToRect(Bounds2D bounds) => Area.Between(bounds.Min, bounds.Max);

    [Listed]
    public static void ToRectNonAlloc(Bounds2D bounds, ref Area area) => area = ToRect(bounds);

    /// <summary>
    /// Limits the value to the range. Unlike the platform's clamp, this one does not throw when the minimum is above the maximum.
    /// </summary>
    [Listed]
    public static long ClampLong(long value, long min, long max)
    {
        if (value < min)
            return min;
        return value > max ? max : value;
    }

    /// <summary>
    /// Copies a window out of a grid that is stored row by row: the cells from `minX` and `minY` up to, but without, `maxX` and `maxY`.
    /// Cells before or after the whole array stay at their default. An x beyond a row's end is not checked: it reads from the next row.
    /// </summary>
    [Listed]
    public static T?[] TakeFrom2DArray<T>(T[] array, int arrayWidth, int minX, int minY, int maxX, int maxY)
    {
        var window = new T?[(maxY - minY) * (maxX - minX)];
        var next = 0;
        for (var y = minY; y < maxY; y++)
        for (var x = minX; x < maxX; x++, next++)
        {
            var index = x + arrayWidth * y;
            if (index >= 0 && index < array.Length)
                window[next] = array[index];
        }
        return window;
    }
}
