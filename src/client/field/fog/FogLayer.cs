using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Verdanth;

/// <summary>
/// The fog's sheet over the world, in blocks. Only where the fog has an edge is its texture read: a block that is all fog is a plain colour,
/// and a clear one is left out. Beyond the map the fog of its last cells goes on over the capes, and thins out at sea.
/// </summary>
public sealed class FogLayer : Component
{
    private const int Blocks = 32;

    // Units beyond the map's edge.
    private const float Capes = 900,
        Thinning = 1700;

    private static readonly float[] Lines =
    [
        -Capes - Thinning,
        -Capes,
        .. Enumerable.Range(1, Blocks - 1).Select(static i => i * (float)WorldUtil.WorldSize / Blocks),
        WorldUtil.WorldSize + Capes,
        WorldUtil.WorldSize + Capes + Thinning,
    ];

    [Required]
    private WorldMesh _thick = null!;

    [Required]
    private WorldMesh _edges = null!;

    private readonly List<int> _thickIndices = [],
        _edgeIndices = [];
    private FogCover? _cover;
    private int _version;

    /// <summary>Allocates nothing once it has been shown.</summary>
    public void Show(FogCover cover, Color colour)
    {
        _thick.Color = _edges.Color = colour;
        if (_cover == cover && _version == cover.Version)
            return;
        if (_cover != cover)
            Spread(cover.Texture);
        (_cover, _version) = (cover, cover.Version);
        _thickIndices.Clear();
        _edgeIndices.Clear();
        for (var y = 0; y < Lines.Length - 1; y++)
            AddRow(cover, y);
        _thick.SetTriangles(CollectionsMarshal.AsSpan(_thickIndices));
        _edges.SetTriangles(CollectionsMarshal.AsSpan(_edgeIndices));
    }

    private void Spread(Texture fog)
    {
        var corners = Lines.SelectMany(static y => Lines.Select(x => new Vector3(x, y, 0))).ToArray();
        var uvs = Array.ConvertAll(corners, static corner => new Vector2(corner.X, WorldUtil.WorldSize - corner.Y) / WorldUtil.WorldSize);
        var colours = Array.ConvertAll(corners, static corner => Color.White.WithAlpha(IsRim(corner.X) || IsRim(corner.Y) ? 0 : 1));
        _thick.Set(corners, [], colors: colours);
        _edges.Set(corners, [], uvs, colours);
        _edges.Texture = fog;

        static bool IsRim(float line) => line == Lines[0] || line == Lines[^1];
    }

    // Blocks that are alike and lie side by side become one.
    private void AddRow(FogCover cover, int y)
    {
        var (first, kind) = (0, KindOf(cover, 0, y));
        for (var x = 1; x < Lines.Length; x++)
        {
            var next = x < Lines.Length - 1 ? KindOf(cover, x, y) : null;
            if (next == kind && x > 1 && x < Lines.Length - 2)
                continue;
            var (low, high) = (y * Lines.Length, (y + 1) * Lines.Length);
            // In the world's corners the cut runs so that the fog thins out evenly.
            if (first == 0 == (y == 0))
                kind?.AddRange([low + first, high + first, low + x, low + x, high + first, high + x]);
            else
                kind?.AddRange([low + first, high + first, high + x, low + first, high + x, low + x]);
            (first, kind) = (x, next);
        }
    }

    // The triangles that a block belongs to; null for none.
    private List<int>? KindOf(FogCover cover, int x, int y)
    {
        var ground = Area.Between(new(Lines[x], Lines[y]), new(Lines[x + 1], Lines[y + 1])).Grown(3 * FogData.FogSize);
        if (!cover.Covers(ground))
            return null;
        return cover.Hides(ground) ? _thickIndices : _edgeIndices;
    }
}
