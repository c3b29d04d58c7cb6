using System.Numerics;
using Engine;

namespace Verdanth;

/// Draws the rivers of the map that is shown.
public sealed class Rivers : Component
{
    // Bends are rounded by this many steps from point to point.
    private const int Steps = 14;

    // So that only the part in view is drawn.
    private const int PieceLength = 10;

    // Bank, water and its light, in parts of the river's width.
    private static readonly (float Width, string Colour)[] Bands = [(1.22f, "#d9c68c"), (1, "#4b83c3"), (0.5f, "#74acdf")];

    protected override void OnCreated()
    {
        foreach (var river in TerrainManager.Instance.MapInfo?.Rivers ?? []) Draw(river);
    }

    private void Draw(RiverCourse river)
    {
        var points = Round(river.Points);
        for (var band = 0; band < Bands.Length; band++)
            for (var first = 0; first < points.Length - 1; first += PieceLength)
            {
                // One step more on each side hides the joints.
                var (from, to) = (Math.Max(first - 1, 0), Math.Min(first + PieceLength + 1, points.Length - 1));
                var line = SceneObject.Detached("river").Add(new WorldLine { OfWorld = true, Width = river.Width * Bands[band].Width, Color = Color.Parse(Bands[band].Colour), SortingOrder = -190 + band });
                line.SetPoints(points.AsSpan(from, to - from + 1));
                line.Owner.Place(Owner);
            }
    }

    private static Vector3[] Round(List<Vector2> bends)
    {
        var points = new Vector3[Math.Max(0, (bends.Count - 1) * Steps + 1)];
        for (var i = 0; i < points.Length; i++)
        {
            var (bend, way) = (Math.Min(i / Steps, bends.Count - 2), i == points.Length - 1 ? 1 : i % Steps / (float)Steps);
            var (a, b, c, d) = (bends[Math.Max(bend - 1, 0)], bends[bend], bends[bend + 1], bends[Math.Min(bend + 2, bends.Count - 1)]);
            points[i] = new Vector3((b * 2 + (c - a) * way + (a * 2 - b * 5 + c * 4 - d) * way * way + (b * 3 - a - c * 3 + d) * way * way * way) / 2, 0);
        }
        return points;
    }
}
