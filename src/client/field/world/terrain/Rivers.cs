using System.Numerics;
using Engine;

namespace Verdanth;

/// Draws the rivers of the map that is shown.
public sealed class Rivers : Component
{
    // So that only the part in view is drawn.
    private const int PieceLength = 10;

    // Bank, water and its light, in parts of the river's width.
    private static readonly (float Width, string Colour)[] Bands = [(1.22f, "#d9c68c"), (1, "#4b83c3"), (0.5f, "#74acdf")];

    /// The plan of the world shows them wider than they are.
    public float WidthFactor { get; private set; } = 1;

    protected override void OnCreated()
    {
        foreach (var river in TerrainManager.Instance.MapInfo?.Rivers ?? []) Draw(river);
    }

    private void Draw(RiverCourse river)
    {
        var points = Array.ConvertAll(river.Bed.Points, static point => new Vector3(point, 0));
        for (var band = 0; band < Bands.Length; band++)
            for (var first = 0; first < points.Length - 1; first += PieceLength)
            {
                // One step more on each side hides the joints.
                var (from, to) = (Math.Max(first - 1, 0), Math.Min(first + PieceLength + 1, points.Length - 1));
                var line = SceneObject.Detached("river").Add(new WorldLine { OfWorld = true, Width = river.Width * WidthFactor * Bands[band].Width, Color = Color.Parse(Bands[band].Colour), SortingOrder = -190 + band });
                line.SetPoints(points.AsSpan(from, to - from + 1));
                line.Owner.Place(Owner);
            }
    }
}
