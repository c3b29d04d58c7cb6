using System.Numerics;
using Engine;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// Paints a relief from the front, column by column, with a dark line around it and a finer one where one ridge stands before another. It ends
/// in a firm foot: what lies lower is the land's own ground, on which there is no more than its shadow.
/// </summary>
public sealed class ReliefPainter(Relief relief, float fineness, float tallest)
{
    // A shadow sinks by this much with each unit to the right.
    private const float ShadowFall = 0.85f;

    // A ridge gets a line where it hides so many units of ground.
    private const float Hides = 4;

    // Units that the lines are thick: around all, along the foot, and within. The first becomes the second over so many units of height.
    private const float Outline = 1.2f,
        FootLine = 0.75f,
        InnerLine = 0.75f,
        LineFade = 14;

    private static readonly Vector3 ToSun = Vector3.Normalize(new Vector3(-0.78f, -0.2f, 0.6f));
    private static readonly SKColor SnowShade = Tones.Parse("#b4c8e4"),
        RockShade = Tones.Parse("#54508c");

    // A mountain's faces are parted in two by this much of the sun: there its edges are sharp. Among the bright ones, and among the dark
    // ones, the tone passes softly from face to face.
    private const float SunnySide = 0.3f;

    // How much of the rock's own colour gives way to the shade's: on dark faces, and where large faces have a cooler stroke.
    private const float ShadeOnDark = 0.3f,
        ShadeInStrokes = 0.17f;

    // The rock of a mesa bends without edges, and so do its tones: up to the first of these shares of the sun it is darkest, from the second on brightest.
    private const float TableShade = -0.1f,
        TableSun = 0.46f;

    // Samples to each side that tell how the rock falls: what is smaller has no plane of its own. Soft tones go by that of more ground.
    private const int Plane = 4,
        SoftPlane = 15,
        TablePlane = 10;

    // The same for the way that a mesa's wall looks, and how steep a wall is at the least.
    private const int Face = 110;
    private const float Wall = 0.9f;

    // Units of height that pale rubble covers on a mountain's foot, and their part of a low hill's height.
    private const float Scree = 15,
        MostScree = 0.26f;

    // How high the land reaches up a mountain, in parts of its skirt: it has tongues and bays. A mesa's walls begin above their rubble.
    private const float LowestFoot = 0.35f,
        Tongues = 0.4f,
        TableFoot = 0.9f;

    public required SKColor Rock { get; init; }

    /// <summary>What grows or lies on the foot, up to the height `SkirtLine`.</summary>
    public required SKColor Skirt { get; init; }
    public required float SkirtLine { get; init; }
    public required float SnowLine { get; init; }

    /// <summary>The same without ledges: which way a mesa's wall looks, however it bends from step to step. Null for a mountain.</summary>
    public Relief? Faces { get; init; }

    /// <summary>Null for the rock of a mountain, which has one colour.</summary>
    public TableRock? Table { get; init; }

    /// <summary>The picture's row of the relief's middle.</summary>
    public int PivotRow => (int)(relief.Side / 4f + tallest * fineness);

    public SKBitmap Paint()
    {
        var (side, rows) = (relief.Side, PivotRow + relief.Side / 4 + 1);
        var pixels = new SKColor[side * rows];
        var shadows = new float[side];
        for (var x = 0; x < side; x++)
        {
            var (top, lastSeen) = (rows, 0);
            for (var y = 0; y < side; y++)
            {
                var height = relief[x, y];
                shadows[y] = MathF.Max(shadows[y] - ShadowFall / fineness, height);
                var row = Math.Max((int)(rows - 1 - y / 2f - height * fineness), 0);
                if (row >= top)
                    continue;
                if (y - lastSeen > Hides * fineness)
                    DrawEdge(x, top, lastSeen, InnerLine);
                // A cliff takes many rows, each at a height of its own.
                for (; top > row; top--)
                    pixels[x + (top - 1) * side] = ColourAt(x, y, MathF.Min((rows - top - y / 2f) / fineness, height), shadows[y] - height);
                lastSeen = y;
            }
        }
        DropCrumbs(pixels, side);
        DrawOutline(pixels, side);
        return new SKBitmap(side, rows, SKColorType.Rgba8888, SKAlphaType.Premul) { Pixels = pixels };

        void DrawEdge(int x, int top, int y, float width)
        {
            var strength = Math.Clamp((relief[x, y] - SkirtLine * (Table is null ? 1.2f : 0.5f)) / 10, 0, 0.85f);
            for (var row = top; row < Math.Min(top + fineness * width, rows); row++)
                if (pixels[x + row * side].Alpha == byte.MaxValue)
                    pixels[x + row * side] = pixels[x + row * side].Mix(Rock.Edge(), strength);
        }
    }

    /// <summary>The lowest row of rock in a column of the picture, or -1.</summary>
    public static int FootOf(ReadOnlySpan<SKColor> pixels, int side, int x)
    {
        var row = pixels.Length / side - 1;
        while (row >= 0 && pixels[x + row * side].Alpha < byte.MaxValue)
            row--;
        return row;
    }

    // Rock beside the mountain that hangs together with its peak nowhere.
    private static void DropCrumbs(SKColor[] pixels, int side)
    {
        var isMountain = new bool[pixels.Length];
        var next = new Stack<int>([Array.FindIndex(pixels, static pixel => pixel.Alpha == byte.MaxValue)]);
        while (next.TryPop(out var i))
        {
            if ((uint)i >= pixels.Length || isMountain[i] || pixels[i].Alpha < byte.MaxValue)
                continue;
            isMountain[i] = true;
            foreach (var neighbour in (ReadOnlySpan<int>)[i - 1, i + 1, i - side, i + side])
                next.Push(neighbour);
        }
        for (var i = 0; i < pixels.Length; i++)
            if (!isMountain[i] && pixels[i].Alpha == byte.MaxValue)
                pixels[i] = SKColors.Transparent;
    }

    // As thick along a steep flank as along a flat back.
    private void DrawOutline(SKColor[] pixels, int side)
    {
        var rows = pixels.Length / side;
        var isLine = new bool[pixels.Length];
        for (var x = 1; x < side - 1; x++)
        {
            var foot = FootOf(pixels, side, x);
            for (var row = 0; row <= foot; row++)
                if (IsRock(x, row) && !(IsRock(x - 1, row) && IsRock(x + 1, row) && IsRock(x, row - 1) && IsRock(x, row + 1)))
                    Mark(x, row, fineness * float.Lerp(FootLine, Outline, Math.Clamp((foot - row) / fineness / LineFade, 0, 1)));
        }
        for (var i = 0; i < pixels.Length; i++)
            if (isLine[i])
                pixels[i] = pixels[i].Mix(Rock.Edge(), 0.8f);

        bool IsRock(int x, int row) => (uint)row < rows && (uint)x < side && pixels[x + row * side].Alpha == byte.MaxValue;
        void Mark(int x, int row, float width)
        {
            var reach = (int)width;
            for (var down = -reach; down <= reach; down++)
            for (var aside = -reach; aside <= reach; aside++)
                if (down * down + aside * aside <= width * width && IsRock(x + aside, row + down))
                    isLine[x + aside + (row + down) * side] = true;
        }
    }

    private SKColor ColourAt(int x, int y, float height, float underShadow)
    {
        var top = relief[x, y];
        var place = relief.PlaceOf(x, y);
        var rough = Table is null ? Noise.At(place / 9, 1) + Noise.At(place / 3, 2) * 0.5f - 0.75f : Noise.At(place / 16, 1) - 0.5f;
        var shade = Math.Clamp(Table is null ? underShadow / 1.5f : (underShadow - 6) / 16, 0, 1);
        var foot = FootAt(place);
        if (top < foot)
            return ShadeOf(Skirt).WithAlpha((byte)(Math.Clamp(underShadow / 5, 0, 1) * 80));

        var fall = FallAt(x, y, Table is null ? Plane : TablePlane);
        // Small shadows on a mesa's walls would look like holes.
        var isWall = Faces is not null && fall.Length() > Wall;
        var face = isWall ? FaceAt(Faces!, x, y) * fall.Length() : fall;
        var light = SunOn(face);
        var tone = Table is null
            ? ToneOf(light, SunOn(FallAt(x, y, SoftPlane)))
            : float.Lerp(0.78f, 1.04f, Math.Clamp((light - TableShade) / (TableSun - TableShade), 0, 1));
        tone = float.Lerp(tone, MathF.Min(tone, 0.76f), isWall ? 0 : shade);

        // Snow lies lower in gullies.
        var reach = (int)(4 * fineness);
        var hollow = Table is not null
            ? 0
            : (relief[x - reach, y] + relief[x + reach, y] + relief[x, y - reach] + relief[x, y + reach]) / 4 - top;
        if (height + hollow * 5 + rough * 9 > SnowLine)
            return SnowShade.Mix(SKColors.White, Math.Clamp((tone - 0.56f) * 2.1f, 0, 1));
        if (Table is not null)
            return Table.ColourAt(x, y, height, fall, tone);
        var scree = MathF.Min(Scree, tallest * MostScree) * (0.35f + Noise.At(place / 7, 4));
        return height - foot < scree ? ScreeAt((height - foot) / scree, tone) : RockAt(place, height, tone);
    }

    private float FootAt(Vector2 place) => SkirtLine * (Table is null ? LowestFoot + Tongues * Noise.At(place / 9, 5) : TableFoot);

    // On the land around: deep green on grass, and blue on snow.
    private static SKColor ShadeOf(SKColor ground)
    {
        static byte Part(byte ground, byte shade) => (byte)(ground * shade / 255);
        return new SKColor(Part(ground.Red, RockShade.Red), Part(ground.Green, RockShade.Green), Part(ground.Blue, RockShade.Blue));
    }

    private Vector2 FallAt(int x, int y, int plane) =>
        new Vector2(relief[x - plane, y] - relief[x + plane, y], relief[x, y - plane] - relief[x, y + plane]) * fineness / 2 / plane;

    private static float SunOn(Vector2 fall) => Vector3.Dot(Vector3.Normalize(new Vector3(fall, 1)), ToSun);

    // By the sun on the face itself, and on the faces around it.
    private static float ToneOf(float light, float around) =>
        light < SunnySide
            ? float.Lerp(0.55f, 0.74f, Math.Clamp((around + 0.3f) / 0.6f, 0, 1))
            : float.Lerp(0.88f, 1.14f, Math.Clamp((around - 0.2f) / 0.7f, 0, 1));

    private static Vector2 FaceAt(Relief faces, int x, int y)
    {
        var fall = new Vector2(faces[x - Face, y] - faces[x + Face, y], faces[x, y - Face] - faces[x, y + Face]);
        return fall == Vector2.Zero ? fall : Vector2.Normalize(fall);
    }

    // Pale rubble in two tones; the lower one has some of the ground's colour.
    private SKColor ScreeAt(float part, float tone) => Rock.Mix(Skirt, part < 0.45f ? 0.3f : 0.12f).Lit(float.Lerp(tone, 1, 0.35f) * 1.05f);

    // Out of the sun it is cooler, and so it is in broad strokes that run down the large faces.
    private SKColor RockAt(Vector2 place, float height, float tone)
    {
        var isStroke = Noise.At(new Vector2(place.X / 8, (place.Y / 2 + height) / 34), 3) > 0.58f;
        var shade = (tone < 0.8f ? ShadeOnDark : 0) + (isStroke ? ShadeInStrokes : 0);
        return Rock.Mix(Skirt, Math.Clamp(0.22f - height / tallest * 0.5f, 0, 1)).Lit(tone).Mix(RockShade, shade);
    }
}
