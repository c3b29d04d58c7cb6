using System.Numerics;

namespace Verdanth;

/// <summary>Paints the unchanging part of the minimap: sea, coast, land, rivers and ridges. It can run on any thread.</summary>
internal sealed class MinimapLands
{
    /// <summary>The picture's width and height in pixels.</summary>
    public const int Side = 224;

    private const float UnitsInPixel = WorldUtil.WorldSize / Side;

    // The width of the shallow water along the shore, in map units.
    private const float ShallowsWidth = 150;

    // The width of the beach along the shore, in map units.
    private const float BeachWidth = 50;

    // Map units over which neighbouring colours blend.
    private const float BlendWidth = 60;

    // Opacity of the fog over land, from 0 to 255.
    private const uint FogOpacity = 158;

    private static readonly Color Water = Color.Parse("#4aa8e0");
    private static readonly Color Surf = Color.Parse("#62d4e4");
    private static readonly Color Sand = Color.Parse("#f4e4b0");
    private static readonly Color Rock = Color.Parse("#7c7468");
    private static readonly Color Crest = Color.Parse("#e4e0d4");
    private static readonly Color Woods = Color.Parse("#2f7848");

    private static readonly uint Fog = Color.Parse("#34435f").Packed;

    private readonly MinimapShape _shape;
    private readonly BareGround _ground;

    private readonly uint[] _colours = new uint[Side * Side];

    // How much of each pixel is land, from 0 to 255.
    private readonly byte[] _dry = new byte[Side * Side];

    public MinimapLands(MinimapShape shape, MapInfo map, IChunkResource? chunkKinds)
    {
        (_shape, _ground) = (shape, new BareGround(map, chunkKinds));
        var (colours, dry) = (new Color[Side * Side], new float[Side * Side]);
        var tones = new Dictionary<(int X, int Y), Color>();
        for (var i = 0; i < colours.Length; i++)
        {
            var place = PlaceOf(i % Side, i / Side);
            var height = map.Coast.HeightAt(place);
            var shallow = Math.Clamp(1 + height / ShallowsWidth, 0, 1);
            colours[i] = Color.Mix(SeaSheet.DeepColour, Surf, shallow * shallow);
            dry[i] = Step(height);
            if (dry[i] > 0)
                colours[i] = Color.Mix(
                    colours[i],
                    Color.Mix(Sand, ToneAt(place / map.ChunkSize, tones), Step(height - BeachWidth)),
                    dry[i]
                );
        }
        foreach (var river in map.Rivers)
            PaintCourse(river, Water, 0.8f, 0);
        foreach (var ridge in map.Ridges.Concat(map.OuterRidges))
        {
            PaintCourse(ridge, Rock, 1.5f, 0);
            PaintCourse(ridge, Color.Mix(Crest, ridge.Ground, 0.4f), 0.6f, 0.7f);
        }
        for (var i = 0; i < colours.Length; i++)
        {
            _dry[i] = (byte)MathF.Ceiling(dry[i] * 255);
            _colours[i] = colours[i].Packed;
        }

        // Paints a soft line along a river or a ridge, on land only. `radius` and `lift` (upwards) are in pixels.
        void PaintCourse(Course course, Color colour, float radius, float lift)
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
                    colours[i] = Color.Mix(colours[i], colour, cover * dry[i] * 0.7f);
                }
            }
        }
    }

    public bool IsLand(int x, int y) => _dry[x + y * Side] > 0;

    /// <summary>Returns a pixel's colour, packed into a number.</summary>
    public uint ColourAt(int x, int y) => _colours[x + y * Side];

    /// <summary>Returns how a packed colour looks on this pixel under the fog, which covers only land.</summary>
    public uint Veil(int x, int y, uint colour)
    {
        var strength = FogOpacity * _dry[x + y * Side] / 255;
        return Part(0) | Part(8) | Part(16) | Part(24);

        uint Part(int shift) => ((colour >> shift & 255) * (255 - strength) + (Fog >> shift & 255) * strength + 127) / 255 << shift;
    }

    /// <summary>Returns the position in the world of a pixel's middle, which may lie outside the map.</summary>
    public Vector2 PlaceOf(int x, int y) => _shape.MinimapToWorldPos(new Vector2(x + 0.5f, y + 0.5f) * UnitsInPixel);

    public (int X, int Y) PixelAt(Vector2 place)
    {
        var point = _shape.WorldToMinimapPos(place) / UnitsInPixel;
        return (Math.Min((int)point.X, Side - 1), Math.Min((int)point.Y, Side - 1));
    }

    // Returns 0 for sea and 1 for land. Near the shore, where the height is about 0, the value changes gradually.
    private static float Step(float height) => Math.Clamp(0.5f + height / BlendWidth, 0, 1);

    // Returns the land's colour at a point, which is given in chunks. It blends those of the four nearest chunks.
    private Color ToneAt(Vector2 chunk, Dictionary<(int X, int Y), Color> known)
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
            var land = _ground.LandAround(column, row);
            tone = Color.Mix(land.Tone, Woods, land.PlanCover * (0.65f - 0.4f * land.Bare));
            known[(column, row)] = tone;
            return tone;
        }
    }
}
