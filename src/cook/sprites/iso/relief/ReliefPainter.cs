using System.Numerics;
using Engine;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// Paints a relief from the front, column by column, with a dark line around it and a finer one where one ridge stands before another. The line
/// fades towards the foot, up which the land runs in tongues: what lies lower is its own ground, on which there is no more than a shadow.
/// </summary>
public sealed class ReliefPainter(Relief relief, float fineness, float tallest)
{
    // A shadow sinks by this much with each unit to the right, and comes nearer by that much.
    private const float ShadowFall = 0.72f;
    private const float ShadowNearing = 0.55f;

    // How dark the ground is below it.
    private const byte GroundShade = 96;

    // A ridge gets a line where it hides so many units of ground.
    private const float Hides = 4;
    private const float RuggedHides = 9;

    // Units that the lines are thick: around all and within. Towards the foot the first one becomes finer and fades, over so many units of height.
    private const float Outline = 1.1f;
    private const float InnerLine = 0.75f;
    private const float LineFade = 16;
    private const float LineStrength = 0.8f;

    // Units that the land runs up the foot: at the least, and in its tongues and their blades of grass.
    private const float LeastCover = 0.8f;
    private const float Tongue = 5;
    private const float Blade = 2.4f;

    // Units from one of them to the next. Sand lies in long drifts.
    private const float TongueWidth = 7;
    private const float BladeWidth = 2.4f;
    private const float DriftWidth = 19;

    // Above them so many units of rock are covered thinly, and this much of it is seen.
    private const float ThinCover = 1.3f;
    private const byte SeenRock = 150;

    // How far from the foot a shadow may begin that belongs to it.
    private const float ShadowGap = 7;

    // Units before a foot's right end in which it comes to lie in the sun.
    private const float ShadowEnd = 14;

    private static readonly Vector3 ToSun = Vector3.Normalize(new Vector3(-0.78f, -0.2f, 0.6f));
    private static readonly SKColor SnowShade = Tones.Parse("#b4c8e4");
    private static readonly SKColor RockShade = Tones.Parse("#54508c");

    // A mountain's faces are parted in two by this much of the sun: there its edges are sharp. Among the bright ones, and among the dark
    // ones, the tone passes softly from face to face.
    private const float SunnySide = 0.3f;

    // How much of the rock's own colour gives way to the shade's: on dark faces, and where large faces have a cooler stroke.
    private const float ShadeOnDark = 0.3f;
    private const float ShadeInStrokes = 0.17f;

    // The rock of a mesa bends without edges, and so do its tones: up to the first of these shares of the sun it is darkest, from the second on brightest.
    private const float TableShade = -0.1f;
    private const float TableSun = 0.46f;

    // Samples to each side that tell how the rock falls: what is smaller has no plane of its own. Soft tones go by that of more ground.
    private const int Plane = 4;
    private const int RuggedPlane = 2;
    private const int SoftPlane = 15;
    private const int TablePlane = 10;

    // The same for the way that a mesa's wall looks.
    private const int Face = 26;

    // Units of height that pale rubble covers on a mountain's foot unless it is rugged, and their part of a low hill's height.
    private const float Scree = 15;
    private const float MostScree = 0.26f;

    // How high the land reaches up a mountain, in parts of its skirt: it has tongues and bays. A mesa's walls begin above their rubble.
    private const float LowestFoot = 0.35f;
    private const float Tongues = 0.4f;
    private const float TableFoot = 0.9f;

    public required SKColor Rock { get; init; }

    /// <summary>How thick lines are beside the usual ones.</summary>
    public float Lines { get; init; } = 1;

    /// <summary>Each face of such a mountain has one tone of its own, also where another one throws its shadow on it.</summary>
    public bool IsRugged { get; init; }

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
        var hides = (IsRugged ? RuggedHides : Hides) * fineness;
        for (var x = 0; x < side; x++)
        {
            var (top, lastSeen) = (rows, 0);
            var nearing = (int)((x + 1) * ShadowNearing) - (int)(x * ShadowNearing);
            for (var y = 0; y < side; y++)
            {
                var height = relief[x, y];
                shadows[y] = MathF.Max(shadows[Math.Min(y + nearing, side - 1)] - ShadowFall / fineness, height);
                var row = Math.Max((int)(rows - 1 - y / 2f - height * fineness), 0);
                if (row >= top)
                    continue;
                if (y - lastSeen > hides)
                    DrawEdge(x, top, lastSeen, InnerLine * Lines);
                // A cliff takes many rows, each at a height of its own.
                for (; top > row; top--)
                    pixels[x + (top - 1) * side] = ColourAt(x, y, MathF.Min((rows - top - y / 2f) / fineness, height), shadows[y] - height);
                lastSeen = y;
            }
        }
        DropCrumbs(pixels, side);
        DrawOutline(pixels, side);
        CoverFoot(pixels, side);
        return new SKBitmap(side, rows, SKColorType.Rgba8888, SKAlphaType.Premul) { Pixels = pixels };

        void DrawEdge(int x, int top, int y, float width)
        {
            var strength = Math.Clamp((relief[x, y] - SkirtLine * (Table is null ? 1.2f : 0.5f)) / 10, 0, 0.85f);
            for (var row = top; row < Math.Min(top + fineness * width, rows); row++)
                if (pixels[x + row * side].Alpha == byte.MaxValue)
                    pixels[x + row * side] = pixels[x + row * side].Mix(Ink, strength);
        }
    }

    /// <summary>Where plants find a hold on a mesa: places of the picture, each on a top that is seen.</summary>
    public IEnumerable<SKPointI> FindLedges(float spacing)
    {
        var step = (int)(spacing * fineness);
        for (var place = 0; place < relief.Side / step * (relief.Side / step); place++)
        {
            var (column, line) = (place % (relief.Side / step), place / (relief.Side / step));
            var (x, y) = ((int)((column + Noise.At(column, line, 51)) * step), (int)((line + Noise.At(column, line, 52)) * step));
            var row = RowOf(x, y);
            if (relief[x, y] > SkirtLine * 2 && !Enumerable.Range(0, y).Any(nearer => RowOf(x, nearer) < row) && IsLevel(x, y))
                yield return new SKPointI(x, row);
        }

        int RowOf(int x, int y) => (int)(PivotRow + relief.Side / 4 - y / 2f - relief[x, y] * fineness);
        bool IsLevel(int x, int y) => FallAt(x, y, Face).Length() < 0.3f;
    }

    /// <summary>The lowest row of rock in a column of the picture, or -1.</summary>
    public static int FootOf(ReadOnlySpan<SKColor> pixels, int side, int x)
    {
        var row = pixels.Length / side - 1;
        while (row >= 0 && pixels[x + row * side].Alpha < byte.MaxValue)
            row--;
        return row;
    }

    // On a mesa's warm rock black lines would look burnt.
    private SKColor Ink => Table is null ? Rock.Edge() : Rock.Lit(0.5f);

    // Rock that does not hang together with the largest piece.
    private static void DropCrumbs(SKColor[] pixels, int side)
    {
        var pieceOf = new int[pixels.Length];
        var (pieces, largest, most) = (0, 0, 0);
        var next = new Stack<int>();
        for (var start = 0; start < pixels.Length; start++)
        {
            if (pieceOf[start] > 0 || pixels[start].Alpha < byte.MaxValue)
                continue;
            pieces++;
            var size = 0;
            next.Push(start);
            while (next.TryPop(out var i))
            {
                if ((uint)i >= pixels.Length || pieceOf[i] > 0 || pixels[i].Alpha < byte.MaxValue)
                    continue;
                pieceOf[i] = pieces;
                size++;
                foreach (var neighbour in (ReadOnlySpan<int>)[i - 1, i + 1, i - side, i + side])
                    next.Push(neighbour);
            }
            if (size > most)
                (largest, most) = (pieces, size);
        }
        for (var i = 0; i < pixels.Length; i++)
            if (pieceOf[i] > 0 && pieceOf[i] != largest)
                pixels[i] = SKColors.Transparent;
    }

    // As thick along a steep flank as along a flat back.
    private void DrawOutline(SKColor[] pixels, int side)
    {
        var rows = pixels.Length / side;
        var lines = new float[pixels.Length];
        for (var x = 1; x < side - 1; x++)
        {
            var foot = FootOf(pixels, side, x);
            for (var row = 0; row <= foot; row++)
                if (IsRock(x, row) && !(IsRock(x - 1, row) && IsRock(x + 1, row) && IsRock(x, row - 1) && IsRock(x, row + 1)))
                    Mark(x, row, Math.Clamp((foot - row) / fineness / LineFade, 0, 1));
        }
        for (var i = 0; i < pixels.Length; i++)
            if (lines[i] > 0)
                pixels[i] = pixels[i].Mix(Ink, lines[i] * LineStrength);

        bool IsRock(int x, int row) => (uint)row < rows && (uint)x < side && pixels[x + row * side].Alpha == byte.MaxValue;
        void Mark(int x, int row, float strength)
        {
            var width = fineness * Outline * Lines * (0.5f + strength / 2);
            var reach = (int)width;
            for (var down = -reach; down <= reach; down++)
            for (var aside = -reach; aside <= reach; aside++)
                if (down * down + aside * aside <= width * width && IsRock(x + aside, row + down))
                {
                    ref var line = ref lines[x + aside + (row + down) * side];
                    line = MathF.Max(line, strength);
                }
        }
    }

    // With the ground below it, shaded or not.
    private void CoverFoot(SKColor[] pixels, int side)
    {
        var end = side - 1;
        while (end > 0 && FootOf(pixels, side, end) < 0)
            end--;
        for (var x = 0; x < side; x++)
        {
            var foot = FootOf(pixels, side, x);
            if (foot < 0)
                continue;
            var ground = JoinShadow(pixels, side, x, foot, Math.Min((end - x) / fineness / ShadowEnd, 1));
            var at = x / fineness;
            var cover = LeastCover + Tongue * Noise.At(new Vector2(at / (Table is null ? TongueWidth : DriftWidth), 0), 41);
            if (Table is null)
                cover += Blade * Noise.At(new Vector2(at / BladeWidth, 0), 42);
            for (var row = foot; row >= 0 && pixels[x + row * side].Alpha == byte.MaxValue; row--)
            {
                var height = (foot - row) / fineness;
                if (height > cover + ThinCover)
                    break;
                pixels[x + row * side] = height < cover ? ground : pixels[x + row * side].WithAlpha(SeenRock);
            }
        }
    }

    // Lets the shadow begin at the foot, also where a little rubble lies in the sun between them, and returns its colour.
    private SKColor JoinShadow(SKColor[] pixels, int side, int x, int foot, float strength)
    {
        var (colour, from) = (SKColors.Transparent, foot);
        var last = Math.Min(foot + (int)(ShadowGap * fineness), pixels.Length / side - 1);
        for (var row = foot + 1; row <= last; row++)
            if (pixels[x + row * side].Alpha > colour.Alpha)
                (colour, from) = (pixels[x + row * side], row);
        colour = colour.WithAlpha((byte)(colour.Alpha * strength));
        for (var row = foot + 1; row < from; row++)
            if (pixels[x + row * side].Alpha < colour.Alpha)
                pixels[x + row * side] = colour;
        return colour;
    }

    private SKColor ColourAt(int x, int y, float height, float underShadow)
    {
        var top = relief[x, y];
        var place = relief.PlaceOf(x, y);
        var rough = Table is null ? Noise.At(place / 9, 1) + Noise.At(place / 3, 2) * 0.5f - 0.75f : Noise.At(place / 16, 1) - 0.5f;
        var shade = Math.Clamp(Table is null ? underShadow / 1.5f : (underShadow - 6) / 16, 0, 1);
        var foot = FootAt(place);
        if (top < foot)
            return (Table is null ? ShadeOf(Skirt) : Rock.Lit(0.45f)).WithAlpha((byte)(Math.Clamp(underShadow / 5, 0, 1) * GroundShade));

        var rockPlane = IsRugged ? RuggedPlane : Plane;
        var fall = FallAt(x, y, Table is null ? rockPlane : TablePlane);
        // Small shadows on a mesa's walls would look like holes.
        var isWall = Table?.IsWall(x, y, fall) == true;
        var face = isWall ? FaceAt(Faces!, x, y) * fall.Length() : fall;
        var light = SunOn(face);
        float tone;
        if (IsRugged)
            tone = RuggedToneOf(light, isShaded: shade > 0.5f);
        else
        {
            tone = Table is null
                ? ToneOf(light, SunOn(FallAt(x, y, SoftPlane)))
                : float.Lerp(0.78f, 1.04f, Math.Clamp((light - TableShade) / (TableSun - TableShade), 0, 1));
            tone = float.Lerp(tone, MathF.Min(tone, 0.76f), isWall ? 0 : shade);
        }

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
        // On sharp faces its edge would look like that of a patch laid over them.
        var isScree = !IsRugged && height - foot < scree;
        return isScree ? ScreeAt((height - foot) / scree, tone) : RockAt(place, height, tone);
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

    private static float RuggedToneOf(float light, bool isShaded) =>
        light switch
        {
            < -0.35f => isShaded ? 0.48f : 0.54f,
            < 0 => isShaded ? 0.53f : 0.62f,
            < SunnySide => isShaded ? 0.6f : 0.72f,
            < 0.55f => isShaded ? 0.69f : 0.9f,
            < 0.8f => isShaded ? 0.74f : 1.02f,
            _ => isShaded ? 0.79f : 1.14f,
        };

    private static Vector2 FaceAt(Relief faces, int x, int y)
    {
        var fall = new Vector2(faces[x - Face, y] - faces[x + Face, y], faces[x, y - Face] - faces[x, y + Face]);
        return fall == Vector2.Zero ? fall : Vector2.Normalize(fall);
    }

    // Pale rubble in two tones; the lower one has some of the ground's colour.
    private SKColor ScreeAt(float part, float tone) => Rock.Mix(Skirt, part < 0.45f ? 0.3f : 0.12f).Lit(float.Lerp(tone, 1, 0.35f) * 1.05f);

    // Out of the sun it is cooler, and so it is, unless it is rugged, in broad strokes that run down the large faces.
    private SKColor RockAt(Vector2 place, float height, float tone)
    {
        var isStroke = !IsRugged && Noise.At(new Vector2(place.X / 8, (place.Y / 2 + height) / 34), 3) > 0.58f;
        var shade = (tone < 0.8f ? ShadeOnDark : 0) + (isStroke ? ShadeInStrokes : 0);
        return Rock.Mix(Skirt, Math.Clamp(0.22f - height / tallest * 0.5f, 0, 1)).Lit(tone).Mix(RockShade, shade);
    }
}
