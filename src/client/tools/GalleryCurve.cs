/*
 * Samples a smooth curve once, in OnCreated, and hands the same points to a WorldLine, a WorldMesh
 * and a row of dashes, whichever are there. The fields must be set before that, as later changes
 * have no effect.
 */
using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>A soft curve through a few points, for the line or the area on its object: rivers, borders, ways.</summary>
public sealed class GalleryCurve : Component
{
    private const int Steps = 12;

    public List<Vector2> Through = [];
    public bool IsClosed;

    /// <summary>Laid along the curve in place of a line.</summary>
    public Sprite? Dash;
    public float Gap = 0.32f;

    protected override void OnCreated()
    {
        var points = Smooth().Select(static point => new Vector3(point, 0)).ToArray();
        if (Find<WorldLine>() is { } line)
        {
            line.IsClosed = IsClosed;
            line.SetPoints(points);
        }
        // A fan of triangles around vertex 0, the middle. With 48 points the last one is 0, 48, 1,
        // which closes the area even if IsClosed is false.
        if (Find<WorldMesh>() is { } area)
            area.Set([Middle, .. points], [.. Enumerable.Range(1, points.Length).SelectMany(i => (int[])[0, i, i % points.Length + 1])]);
        if (Dash is not null)
            LayDashes(points);
    }

    private Vector3 Middle => new(Through.Aggregate(static (a, b) => a + b) / Through.Count, 0);

    /// <summary>
    /// Four points give 48 samples when closed, without repeating the first, and 37 when open. An
    /// open curve needs at least one point.
    /// </summary>
    private IEnumerable<Vector2> Smooth()
    {
        var count = Through.Count;
        for (var i = 0; i < (IsClosed ? count : count - 1); i++)
        for (var step = 0; step < Steps; step++)
            yield return Between(At(i - 1), At(i), At(i + 1), At(i + 2), step / (float)Steps);
        if (!IsClosed)
            yield return Through[^1];

        Vector2 At(int index) => Through[IsClosed ? (index + count) % count : Math.Clamp(index, 0, count - 1)];
    }

    /// <summary>
    /// A Catmull-Rom spline: part 0 gives `from` and part 1 gives `to`. The outer points only set
    /// the slopes, so that stretches join without a kink.
    /// </summary>
    private static Vector2 Between(Vector2 before, Vector2 from, Vector2 to, Vector2 after, float part) =>
        from + part * 0.5f * (to - before + part * (2 * before - 5 * from + 4 * to - after + part * (3 * (from - to) + after - before)));

    private void LayDashes(Vector3[] points)
    {
        // Distance from the start of a stretch to its next dash. With a Gap of 0.32, a stretch of
        // 0.5 gets dashes at 0 and 0.32 and carries 0.14 over. Gap must be above 0, or the inner
        // loop never ends.
        var left = 0f;
        for (var i = 1; i < points.Length; i++)
        {
            var way = points[i] - points[i - 1];
            for (; left < way.Length(); left += Gap)
                new SceneObject("dash", Owner)
                {
                    LocalPosition = points[i - 1] + Vector3.Normalize(way) * left,
                    LocalAngles = new Vector3(0, 0, MathF.Atan2(way.Y, way.X) * 180 / MathF.PI),
                }.Add(
                    new WorldSprite
                    {
                        Sprite = Dash,
                        Size = new Vector2(Gap * 0.55f, 0),
                        SortingOrder = -20,
                    }
                );
            left -= way.Length();
        }
    }
}
