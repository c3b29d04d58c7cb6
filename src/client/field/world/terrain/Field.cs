using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The ground of a whole map below its chunks: the tones of its lands, which run into one another, the coast and the sea. Nothing is bare
/// while chunks arrive, and from afar there is nothing else. Its grain follows the graphic quality.
/// </summary>
public sealed class Field : Component
{
    // Corners of the ground along a chunk's side, and chunks along the side of a piece, so that only what is in view is drawn.
    private const int Steps = 3,
        PieceChunks = 10;

    // Map units that a picture of the grain covers.
    private const float GrainSize = 20,
        WaveSize = 96;

    // Distances of the camera. From afar the patches of the land would show that they repeat.
    private const float PatchesFade = 700,
        PatchesGone = 4500;

    private const float SeaSize = 30_000;

    // Points of the coast along a side, and around a corner.
    private const int SidePoints = 200,
        CornerPoints = 10;

    private static readonly Color Beach = Color.Parse("#dcc890"),
        Shallows = Color.Parse("#8cc0ea"),
        Sea = Color.Parse("#5f9bd6");

    [Required]
    private Shimmer _shimmer = null!;

    private readonly List<WorldMesh> _mainRenderers = [],
        _outsideRenderers = [];
    private MapInfo _map = null!;

    protected override void OnCreated()
    {
        if (TerrainManager.Instance.MapInfo is not { } map)
            return;
        _map = map;
        for (var x = 0; x < map.MapSize; x += PieceChunks)
        for (var y = 0; y < map.MapSize; y += PieceChunks)
            AddLand(x, y);
        AddSea();
        AddCoast();
        Options.SubscribeGraphicQuality(UpdateGraphicQuality).EndWith(Life);
        CameraManager.Instance.DistanceFromViewPointReactive.Subscribe(Life, FadePatches);
    }

    private void FadePatches(float distance)
    {
        var strength = Math.Clamp((PatchesGone - distance) / (PatchesGone - PatchesFade), 0, 1);
        foreach (var mesh in _mainRenderers)
            mesh.EffectAmount = strength;
    }

    private void UpdateGraphicQuality(int level)
    {
        var quality = Options.GetGraphicQuality(level);
        foreach (var mesh in _mainRenderers)
        {
            mesh.Texture = FieldSprites.Get(OptionsResource.Instance?.GetMainFieldMaterial(quality))?.Texture;
            mesh.Effect = mesh.Texture is null ? DrawEffect.None : DrawEffect.Land;
        }
        foreach (var mesh in _outsideRenderers)
            mesh.Texture = FieldSprites.Get(OptionsResource.Instance?.GetOutSideFieldMaterial(quality))?.Texture;
    }

    private void AddLand(int left, int low)
    {
        var (columns, rows) = (
            Math.Min(PieceChunks, _map.MapSize - left) * Steps + 1,
            Math.Min(PieceChunks, _map.MapSize - low) * Steps + 1
        );
        var piece = new Piece(columns, rows);
        for (var y = 0; y < rows; y++)
        for (var x = 0; x < columns; x++)
        {
            var place = new Vector2(left + x / (float)Steps, low + y / (float)Steps) * _map.ChunkSize;
            piece.Add(place, place / GrainSize, GetTone(place));
        }
        _mainRenderers.Add(Make("land", piece, -398));
    }

    private void AddSea()
    {
        var piece = new Piece(2, 2);
        var middle = new Vector2(_map.MapSize * _map.ChunkSize / 2f);
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)])
            piece.Add(middle + corner * SeaSize, (middle + corner * SeaSize) / WaveSize, Sea);
        _outsideRenderers.Add(Make("sea", piece, -400));
    }

    // The land goes a little beyond the map, with bays and capes. The water lies above the rivers, which end in it.
    private void AddCoast()
    {
        var points = GetRim().ToList();
        var (land, beach, water) = (new Piece(2, points.Count), new Piece(3, points.Count), new Piece(4, points.Count));
        var (near, far) = (new List<Vector2>(points.Count), new List<Vector2>(points.Count));
        foreach (var (place, outwards, way) in points)
        {
            var coast = place + outwards * (38 + 18 * MathF.Sin(31 * way) + 10 * MathF.Sin(67 * way + 1) + 4 * MathF.Sin(149 * way + 2));
            near.Add(coast + outwards * 24);
            far.Add(coast + outwards * 46);
            var tone = GetTone(place);
            land.Add(place, place / GrainSize, tone);
            land.Add(coast, coast / GrainSize, tone);
            beach.Add(coast - outwards * 14, default, Beach.WithAlpha(0));
            beach.Add(coast, default, Beach);
            beach.Add(coast + outwards * 20, default, Beach);
            foreach (var (distance, colour) in (ReadOnlySpan<(float, Color)>)[(12, Shallows), (16, Shallows), (80, Sea), (600, Sea)])
                water.Add(coast + outwards * distance, (coast + outwards * distance) / WaveSize, colour);
        }
        _mainRenderers.Add(Make("rim", land, -398));
        Make("beach", beach, -397);
        _shimmer.Add([.. near], 18, -179);
        _shimmer.Add([.. far], 26, -179);
        _outsideRenderers.Add(Make("shallows", water, -180));
    }

    // Once around the map, with the direction to the sea and the way so far, of which a corner takes none.
    private IEnumerable<(Vector2 Place, Vector2 Outwards, float Way)> GetRim()
    {
        var side = (float)_map.MapSize * _map.ChunkSize;
        ReadOnlyMemory<Vector2> corners = new[] { new Vector2(0, 0), new Vector2(side, 0), new Vector2(side, side), new Vector2(0, side) };
        for (var edge = 0; edge < 4; edge++)
        {
            var (from, to) = (corners.Span[edge], corners.Span[(edge + 1) % 4]);
            var turn = (edge - 1) * MathF.PI / 2;
            for (var i = 0; i < SidePoints; i++)
                yield return (Vector2.Lerp(from, to, i / (float)SidePoints), Towards(turn), (edge + i / (float)SidePoints) * MathF.PI / 2);
            for (var i = 0; i < CornerPoints; i++)
                yield return (to, Towards(turn + i * MathF.PI / 2 / CornerPoints), (edge + 1) * MathF.PI / 2);
        }
        yield return (Vector2.Zero, Towards(-MathF.PI / 2), MathF.Tau);

        static Vector2 Towards(float angle) => new(MathF.Cos(angle), MathF.Sin(angle));
    }

    // That of the chunks around, the nearer the more, with wavy borders, and a little lighter or darker here and there.
    private Color GetTone(Vector2 place)
    {
        var at = place / _map.ChunkSize - new Vector2(0.5f);
        at += 0.3f * new Vector2(MathF.Sin(at.Y * 2.7f + at.X), MathF.Sin(at.X * 2.9f - at.Y));
        var (x, y) = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y));
        var lower = Color.Mix(GetTone(x, y), GetTone(x + 1, y), at.X - x);
        var upper = Color.Mix(GetTone(x, y + 1), GetTone(x + 1, y + 1), at.X - x);
        var shade = 1 + 0.035f * MathF.Sin(at.X * 1.9f + 2 * MathF.Sin(at.Y * 0.8f)) * MathF.Sin(at.Y * 1.7f + 2 * MathF.Sin(at.X * 0.7f));
        return Color.Mix(lower, upper, at.Y - y) * new Color(shade, shade, shade);
    }

    private Color GetTone(int x, int y) =>
        TerrainManager.Instance.GetLand(Math.Clamp(x, 0, _map.MapSize - 1), Math.Clamp(y, 0, _map.MapSize - 1))?.Tone ?? Color.White;

    private WorldMesh Make(string name, Piece piece, int order)
    {
        var mesh = SceneObject.Detached(name).Add(new WorldMesh { SortingOrder = order });
        piece.Fill(mesh, Owner.Position);
        mesh.Owner.Place(Owner);
        return mesh;
    }

    /// <summary>A grid of corners, row by row, each joined to its neighbours.</summary>
    private sealed class Piece(int columns, int rows)
    {
        private readonly List<Vector3> _places = new(columns * rows);
        private readonly List<Vector2> _uvs = new(columns * rows);
        private readonly List<Color> _colors = new(columns * rows);

        public void Add(Vector2 place, Vector2 uv, Color color)
        {
            _places.Add(new Vector3(place, 0));
            // Pictures count from above.
            _uvs.Add(uv with { Y = -uv.Y });
            _colors.Add(color);
        }

        public void Fill(WorldMesh mesh, Vector3 origin)
        {
            var indices = new List<int>();
            for (var y = 0; y < rows - 1; y++)
            for (var x = 0; x < columns - 1; x++)
            {
                var corner = x + y * columns;
                indices.AddRange([corner, corner + columns, corner + columns + 1, corner, corner + columns + 1, corner + 1]);
            }
            mesh.Set([.. _places.ConvertAll(place => place - origin)], [.. indices], [.. _uvs], [.. _colors]);
        }
    }
}
