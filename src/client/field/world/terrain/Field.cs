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

    // At this distance of the camera the land's patches would show that they repeat; they fade over so many doublings of it.
    private const float PatchesChange = 3200,
        PatchesFade = 1.9f;

    // Points of the coast in a piece, and corners from the map's edge to the shore.
    private const int CoastPiece = 50,
        CapeSteps = 3;

    // From this distance of the camera on the beach widens with a power of it.
    private const float BeachWidth = 34,
        BeachGrowsFrom = 4000,
        BeachGrowth = 0.4f;

    // The sea's colour by the distance from the shore.
    private static readonly (float Distance, Color Colour)[] Depths =
    [
        (-1, Color.Parse("#6cd6ea")),
        (24, Color.Parse("#66d2ea")),
        (110, Color.Parse("#48b0e4")),
        (380, Color.Parse("#3a92d8")),
        (1100, Color.Parse("#2a6cbc")),
        (30_000, Color.Parse("#2a6cbc")),
    ];

    [Required]
    private Shimmer _shimmer = null!;

    private readonly List<WorldMesh> _mainRenderers = [],
        _outsideRenderers = [];
    private MapInfo _map = null!;
    private GroundStrip _beach = null!;

    protected override void OnCreated()
    {
        if (TerrainManager.Instance.MapInfo is not { } map)
            return;
        _map = map;
        for (var x = 0; x < map.MapSize; x += PieceChunks)
        for (var y = 0; y < map.MapSize; y += PieceChunks)
            AddLand(x, y);
        AddCoast();
        Options.SubscribeGraphicQuality(UpdateGraphicQuality).EndWith(Life);
        CameraManager.Instance.DistanceFromViewPointReactive.Subscribe(Life, FollowZoom);
    }

    private void FollowZoom(float distance)
    {
        // Small patches fade away, and large ones come in their place.
        var strength = Math.Clamp(MathF.Abs(MathF.Log2(distance / PatchesChange)) / PatchesFade, 0, 1);
        var effect = distance < PatchesChange ? DrawEffect.Land : DrawEffect.FarLand;
        foreach (var mesh in _mainRenderers)
            (mesh.Effect, mesh.EffectAmount) = (mesh.Texture is null ? DrawEffect.None : effect, strength);
        _beach.Widen(MathF.Pow(MathF.Max(distance / BeachGrowsFrom, 1), BeachGrowth));
    }

    private void UpdateGraphicQuality(int level)
    {
        var quality = Options.GetGraphicQuality(level);
        foreach (var mesh in _mainRenderers)
            mesh.Texture = FieldSprites
                .Get(OptionsResource.Instance?.GetMapFieldMaterial(OptionsResource.FieldType.Main, quality))
                ?.Texture;
        FollowZoom(CameraManager.Instance.DistanceFromViewPoint);
        foreach (var mesh in _outsideRenderers)
            mesh.Texture = FieldSprites
                .Get(OptionsResource.Instance?.GetMapFieldMaterial(OptionsResource.FieldType.OutSide, quality))
                ?.Texture;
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

    // Capes, and around them the sea, which pales towards the shore. None of it lies below the map, where it would be drawn in vain.
    private void AddCoast()
    {
        var stations = new Coast(_map).Walk().ToArray();
        var reaches = Array.ConvertAll(stations[..^1], static station => Vector2.Distance(station.Edge, station.Shore));
        for (var first = 0; first < stations.Length - 1; first += CoastPiece)
        {
            var part = stations[first..Math.Min(first + CoastPiece + 1, stations.Length)];
            var (land, water) = (new Piece(CapeSteps + 1, part.Length), new Piece(Depths.Length, part.Length));
            foreach (var (index, (edge, outwards, shore)) in part.Index())
            {
                for (var step = 0; step <= CapeSteps; step++)
                {
                    var place = Vector2.Lerp(edge - outwards, shore, step / (float)CapeSteps);
                    land.Add(place, place / GrainSize, GetTone(place));
                }
                foreach (var (distance, colour) in Depths)
                {
                    // Deeper water follows the coast more loosely.
                    var window = (int)(Math.Clamp(distance, 0, 1200) / 30);
                    var reach = Enumerable
                        .Range(first + index - window, 2 * window + 1)
                        .Average(near => reaches[(near + reaches.Length) % reaches.Length]);
                    var place = edge + outwards * MathF.Max(reach + distance, reaches[(first + index) % reaches.Length] + distance * 0.4f);
                    water.Add(place, place / WaveSize, colour);
                }
            }
            _mainRenderers.Add(Make("cape", land, -398));
            _outsideRenderers.Add(Make("sea", water, -400));
        }
        var line = Array.ConvertAll(stations, static station => station.Shore);
        _beach = new GroundStrip(Owner, line, "ground/coast", BeachWidth, -197);
        _shimmer.Add(Array.ConvertAll(stations, static station => station.Shore + station.Outwards * BeachWidth * 0.7f), 10, -399);
    }

    // That of the chunks around, the nearer the more, with wavy borders, and a little lighter or darker here and there.
    private Color GetTone(Vector2 place)
    {
        var at = place / _map.ChunkSize - new Vector2(0.5f);
        at += 0.3f * new Vector2(MathF.Sin(at.Y * 2.7f + at.X), MathF.Sin(at.X * 2.9f - at.Y));
        var (x, y) = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y));
        var lower = Color.Mix(GetTone(x, y), GetTone(x + 1, y), at.X - x);
        var upper = Color.Mix(GetTone(x, y + 1), GetTone(x + 1, y + 1), at.X - x);
        var shade = 1 + 0.06f * MathF.Sin(at.X * 1.9f + 2 * MathF.Sin(at.Y * 0.8f)) * MathF.Sin(at.Y * 1.7f + 2 * MathF.Sin(at.X * 0.7f));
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
