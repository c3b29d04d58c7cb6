using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>
/// Draws the rivers and roads of the map that is shown, with bridges where they meet. From far out they are wider than they are, or nobody
/// would see them.
/// </summary>
public sealed class Courses : Component
{
    // So that only the part in view is drawn.
    private const int PieceLength = 24;

    // Beyond this distance the width grows with the distance's power, and only in steps that can be seen.
    private const float GrowsFrom = 2000,
        Growth = 0.47f,
        SeenGrowth = 0.04f;

    // Nearer than this roads grow narrower, down to a part of their width: beside a city they are lanes.
    private const float LanesFrom = 700,
        LaneWidth = 0.5f;

    // From below, with their widths in parts of the whole: bank, water and its light; rim and way; beams and planks.
    private static readonly (float Width, string Colour)[] River = [(1.22f, "#d3c48c"), (1, "#4d8ac9"), (0.5f, "#76aee0")],
        Road = [(1.26f, "#a9ab68"), (1, "#d0bd88"), (0.46f, "#dac99a")],
        Bridge = [(1.9f, "#6b4a2f"), (1.5f, "#b08456")];

    private readonly List<(WorldLine Line, float Width)> _rivers = [],
        _roads = [];
    private float _factor = 1,
        _lane = 1;

    [Required]
    private Shimmer _shimmer = null!;

    protected override void OnCreated()
    {
        if (TerrainManager.Instance.MapInfo is not { } map)
            return;
        foreach (var road in map.Roads)
            Draw(_roads, road.Bed.Points, road.Width, Road, -196);
        foreach (var river in map.Rivers)
        {
            Draw(_rivers, river.Bed.Points, river.Width, River, -192);
            _shimmer.Add(river.Bed.Points, river.Width * 0.95f, -189);
            _shimmer.Add(river.Bed.Points, river.Width * 0.6f, -189);
        }
        foreach (var road in map.Roads)
        foreach (var river in map.Rivers)
            DrawBridges(road, river);
        CameraManager.Instance.OnZoomChanged.Listen(Life, change => Widen(change.Distance));
        Widen(CameraManager.Instance.DistanceFromViewPoint);
    }

    private void DrawBridges(Course road, Course river)
    {
        var points = road.Bed.Points;
        for (var i = 0; i < points.Length; i++)
        {
            if (!river.Bed.Floods(points[i], road.Width / 2))
                continue;
            var first = i;
            while (i + 1 < points.Length && river.Bed.Floods(points[i + 1], road.Width / 2))
                i++;
            Draw(_roads, points[Math.Max(first - 1, 0)..Math.Min(i + 2, points.Length)], road.Width, Bridge, -188);
        }
    }

    private void Draw(List<(WorldLine, float)> lines, Vector2[] course, float width, (float Width, string Colour)[] bands, int order)
    {
        var points = Array.ConvertAll(course, static point => new Vector3(point, 0));
        for (var band = 0; band < bands.Length; band++)
        for (var first = 0; first < points.Length - 1; first += PieceLength)
        {
            // One step more on each side hides the joints.
            var (from, to) = (Math.Max(first - 1, 0), Math.Min(first + PieceLength + 1, points.Length - 1));
            var line = SceneObject
                .Detached("course")
                .Add(
                    new WorldLine
                    {
                        OfWorld = true,
                        IsLit = true,
                        Width = width * bands[band].Width,
                        Color = Color.Parse(bands[band].Colour),
                        SortingOrder = order + band,
                    }
                );
            line.SetPoints(points.AsSpan(from, to - from + 1));
            line.Owner.Place(Owner);
            lines.Add((line, line.Width));
        }
    }

    private void Widen(float distance)
    {
        var factor = MathF.Pow(MathF.Max(distance / GrowsFrom, 1), Growth);
        Widen(_rivers, ref _factor, factor);
        Widen(_roads, ref _lane, distance < LanesFrom ? MathF.Max(distance / LanesFrom, LaneWidth) : factor);
    }

    private static void Widen(List<(WorldLine Line, float Width)> lines, ref float shown, float factor)
    {
        if (factor == shown || MathF.Abs(factor / shown - 1) < SeenGrowth && factor is not (1 or LaneWidth))
            return;
        shown = factor;
        foreach (var (line, width) in lines)
            line.Width = width * factor;
    }
}
