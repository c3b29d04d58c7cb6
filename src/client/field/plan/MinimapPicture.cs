using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Paints the whole world small: the sea and its coast, lands, rivers and ridges, the alliances' land, and the fog over the land.</summary>
public sealed class MinimapPicture(MinimapShape shape) : IDisposable
{
    private const int Side = 224;
    private const float UnitsInPixel = WorldUtil.WorldSize / Side;

    // Units from the shore: where the shallows begin, where the beach ends, and over how many two colours run into one another.
    private const float Shallows = 150,
        Beach = 50,
        Blur = 60;

    private const float VeilStrength = 0.62f;

    private static readonly Color Water = Color.Parse("#4aa8e0"),
        Surf = Color.Parse("#62d4e4"),
        Sand = Color.Parse("#f4e4b0"),
        Rock = Color.Parse("#7c7468"),
        Crest = Color.Parse("#e4e0d4"),
        Woods = Color.Parse("#2f7848"),
        Veil = Color.Parse("#34435f");

    private readonly PixelTexture _pixels = new(Side, Side);
    private readonly Color[] _lands = new Color[Side * Side];

    // How much of each pixel is land.
    private readonly float[] _dry = new float[Side * Side];
    private MapInfo? _painted;

    public Sprite Sprite => _pixels.Sprite;

    public void Paint()
    {
        var terrain = TerrainManager.Instance;
        if (terrain.MapInfo is not { } map)
            return;
        if (_painted != map)
            PaintLands(map);
        for (var i = 0; i < _lands.Length; i++)
            PaintPixel(i, _lands[i]);
        foreach (var cell in FilterViewTerrainManager.Instance.Grid.Held)
            PaintPixel(PixelAt(new Vector2(cell.Index.x, cell.Index.y) * Territory.TerritoryCellSize), terrain.GetTerritoryColor(cell));
        _pixels.Upload();
    }

    private void PaintPixel(int i, Color colour)
    {
        var place = Vector2.Clamp(PlaceOf(i), Vector2.Zero, new(WorldUtil.WorldSize - 1));
        var isVeiled = _dry[i] > 0 && !FogManager.Instance.FogData.IsIndexVisible(FogData.IndexAt(place));
        _pixels[i % Side, i / Side] = isVeiled ? Color.Mix(colour, Veil, VeilStrength * _dry[i]) : colour;
    }

    public void Dispose() => _pixels.Dispose();

    private void PaintLands(MapInfo map)
    {
        _painted = map;
        var tones = new Dictionary<(int X, int Y), Color>();
        for (var i = 0; i < _lands.Length; i++)
        {
            var place = PlaceOf(i);
            var height = map.Coast.HeightAt(place);
            var shallow = Math.Clamp(1 + height / Shallows, 0, 1);
            _lands[i] = Color.Mix(SeaSheet.DeepColour, Surf, shallow * shallow);
            _dry[i] = Step(height);
            if (_dry[i] > 0)
                _lands[i] = Color.Mix(_lands[i], Color.Mix(Sand, ToneAt(place / map.ChunkSize, tones), Step(height - Beach)), _dry[i]);
        }
        foreach (var river in map.Rivers)
            PaintCourse(river, Water, 0.8f, 0);
        foreach (var ridge in map.Ridges.Concat(map.OuterRidges))
        {
            PaintCourse(ridge, Rock, 1.5f, 0);
            PaintCourse(ridge, Color.Mix(Crest, ridge.Ground, 0.4f), 0.6f, 0.7f);
        }
    }

    private static float Step(float height) => Math.Clamp(0.5f + height / Blur, 0, 1);

    // The tones of the four nearest chunks run into one another.
    private static Color ToneAt(Vector2 chunk, Dictionary<(int X, int Y), Color> known)
    {
        chunk -= new Vector2(0.5f);
        var (x, y) = ((int)MathF.Floor(chunk.X), (int)MathF.Floor(chunk.Y));
        var lower = Color.Mix(Tone(x, y), Tone(x + 1, y), chunk.X - x);
        var upper = Color.Mix(Tone(x, y + 1), Tone(x + 1, y + 1), chunk.X - x);
        return Color.Mix(lower, upper, chunk.Y - y);

        Color Tone(int column, int row)
        {
            if (known.TryGetValue((column, row), out var tone))
                return tone;
            var land = TerrainManager.Instance.GetLandAround(column, row);
            tone = Color.Mix(land.Tone, Woods, land.PlanCover * (0.65f - 0.4f * land.Bare));
            known[(column, row)] = tone;
            return tone;
        }
    }

    /// <summary>A soft line over the land; `radius` and `lift` are in pixels.</summary>
    private void PaintCourse(Course course, Color colour, float radius, float lift)
    {
        var last = new Vector2(float.MinValue);
        foreach (var point in course.Bed.Points)
        {
            var middle = shape.WorldToMinimapPos(point) / UnitsInPixel + new Vector2(0, lift);
            if (Vector2.Distance(middle, last) < 0.5f)
                continue;
            last = middle;
            var reach = radius * (1 + 0.4f * Noise.Swing(point, 400, 1)) + 0.5f;
            for (var y = Math.Max((int)(middle.Y - reach), 0); y < MathF.Min(middle.Y + reach, Side); y++)
            for (var x = Math.Max((int)(middle.X - reach), 0); x < MathF.Min(middle.X + reach, Side); x++)
            {
                var cover = Math.Clamp(reach - Vector2.Distance(middle, new Vector2(x + 0.5f, y + 0.5f)), 0, 1);
                var i = x + y * Side;
                _lands[i] = Color.Mix(_lands[i], colour, cover * _dry[i] * 0.7f);
            }
        }
    }

    private Vector2 PlaceOf(int pixel) => shape.MinimapToWorldPos(new Vector2(pixel % Side + 0.5f, pixel / Side + 0.5f) * UnitsInPixel);

    private int PixelAt(Vector2 place)
    {
        var point = shape.WorldToMinimapPos(place) / UnitsInPixel;
        return Math.Min((int)point.X, Side - 1) + Math.Min((int)point.Y, Side - 1) * Side;
    }
}
