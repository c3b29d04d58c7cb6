using System.Numerics;
using Engine;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// Paints a mountain from its heights as seen from the front, column by column. It has a dark line around it, and a finer one where one
/// ridge stands before another. Towards the foot the outline fades, and the land runs up the rock in tongues. The ground below is not
/// painted, except for the mountain's shadow on it.
/// </summary>
public sealed class ReliefPainter(Relief relief, float fineness, float tallest)
{
    // How much lower the upper limit of a shadow is for each unit to the right, in units.
    private const float ShadowFall = 0.72f;

    // How far a shadow comes towards the viewer with each unit that it reaches to the right, in units.
    private const float ShadowNearing = 0.55f;

    // The opacity of the mountain's shadow on the ground, up to 255.
    private const byte GroundShade = 96;

    // A ridge gets a line where it hides more than this many units of ground.
    private const float LeastHidden = 4;

    // A ridge of a rugged mountain gets a line where it hides more than this many units of ground.
    private const float LeastHiddenIfRugged = 9;

    // The width of the line around the mountain, in units.
    private const float OutlineWidth = 1.1f;

    // The width of the lines within the mountain, in units.
    private const float InnerLineWidth = 0.75f;

    // Towards the foot, the line around the mountain becomes finer and fades over this many units of height.
    private const float LineFade = 16;

    // The greatest opacity of the line around the mountain.
    private const float LineStrength = 0.8f;

    // How far up the land covers a mountain's foot at least, in units.
    private const float LeastCover = 0.8f;

    // The land runs up the rock in tongues, up to this many units above `LeastCover`.
    private const float TongueLength = 5;

    // Blades of grass reach up to this many units above the land on a mountain's foot.
    private const float BladeLength = 2.4f;

    // Units from one tongue of land on a mountain's foot to the next.
    private const float TongueWidth = 7;

    // Units from one blade of grass to the next.
    private const float BladeWidth = 2.4f;

    // Units from one tongue of sand to the next. Sand lies in long drifts.
    private const float DriftWidth = 19;

    // Above the land on a mountain's foot, grass or sand covers the rock thinly for this many units.
    private const float ThinCover = 1.3f;

    // The opacity of rock that is thinly covered with grass or sand.
    private const byte ThinlyCoveredRock = 150;

    // A shadow on the ground belongs to the mountain if it begins within this many units of the foot.
    private const float ShadowGap = 7;

    // Towards the right end of the foot, the shadow on the land that covers the rock fades over this many units.
    private const float ShadowEnd = 14;

    private static readonly Vector3 ToSun = Vector3.Normalize(new Vector3(-0.78f, -0.2f, 0.6f));
    private static readonly SKColor SnowShade = Tones.Parse("#b4c8e4");
    private static readonly SKColor RockShade = Tones.Parse("#54508c");

    // How much sun a bright face of a mountain gets at least. Between bright and dark faces the edges are sharp; among the bright ones, and
    // among the dark ones, the tone changes softly.
    private const float SunnySide = 0.3f;

    // How much of the shade's colour is mixed into dark faces.
    private const float ShadeOnDark = 0.3f;

    // How much of the shade's colour is mixed into the broad strokes on large faces.
    private const float ShadeInStrokes = 0.17f;

    // With this much sun or less, the rock of a mesa is darkest. It bends without edges, and so its tones change softly.
    private const float TableShade = -0.1f;

    // With this much sun or more, the rock of a mesa is brightest.
    private const float TableSun = 0.46f;

    // The rock's slope is measured over this many samples to each side, so that smaller details do not count.
    private const int SlopeReach = 4;

    // The slope of a rugged mountain is measured over this many samples to each side.
    private const int SlopeReachIfRugged = 2;

    // For soft changes in tone, the slope is measured over this many samples to each side.
    private const int SlopeReachForTone = 15;

    // The slope of a mesa is measured over this many samples to each side.
    private const int SlopeReachOnMesa = 10;

    // The direction that a mesa's wall faces is measured over this many samples to each side.
    private const int WallReach = 26;

    // The height of the pale rubble on a mountain's foot, in units. A rugged mountain has none.
    private const float ScreeHeight = 15;

    // The height of the rubble on a low mountain, as a fraction of the mountain's.
    private const float MostScreePart = 0.26f;

    // How high the land reaches up a mountain at least, as a fraction of `SkirtLine`.
    private const float LowestFoot = 0.35f;

    // How much higher than `LowestFoot` the land reaches in places, as a fraction of `SkirtLine`.
    private const float FootSwing = 0.4f;

    // How high the land reaches up a mesa, as a fraction of `SkirtLine`. The mesa's walls begin above their rubble.
    private const float TableFoot = 0.9f;

    public required SKColor Rock { get; init; }

    /// <summary>The width of lines, as a factor of the usual one.</summary>
    public float Lines { get; init; } = 1;

    /// <summary>
    /// True for a mountain with sharp faces. Each face has a single tone, and a darker one where another face throws its shadow on it.
    /// </summary>
    public bool IsRugged { get; init; }

    /// <summary>The colour of what grows or lies on the foot, up to the height `SkirtLine`.</summary>
    public required SKColor Skirt { get; init; }
    public required float SkirtLine { get; init; }
    public required float SnowLine { get; init; }

    /// <summary>The heights of a mesa without its ledges, which tell which way its walls face. Null for a mountain.</summary>
    public Relief? Faces { get; init; }

    /// <summary>The layered rock of a mesa; null for a mountain, whose rock has one colour.</summary>
    public TableRock? Table { get; init; }

    /// <summary>The picture's row in which the middle of the relief is.</summary>
    public int PivotRow => (int)(relief.Side / 4f + tallest * fineness);

    public SKBitmap Paint()
    {
        var (side, rows) = (relief.Side, PivotRow + relief.Side / 4 + 1);
        var pixels = new SKColor[side * rows];
        var shadows = new float[side];
        var hides = (IsRugged ? LeastHiddenIfRugged : LeastHidden) * fineness;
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
                    DrawEdge(x, top, lastSeen, InnerLineWidth * Lines);
                // A cliff takes many rows of the picture, each at a height of its own.
                for (; top > row; top--)
                    pixels[x + (top - 1) * side] = ColourAt(x, y, MathF.Min((rows - top - y / 2f) / fineness, height), shadows[y] - height);
                lastSeen = y;
            }
        }
        RemoveLooseRock(pixels, side);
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

    /// <summary>Returns points of the picture where plants can grow on a mesa: on flat tops that are seen.</summary>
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
        bool IsLevel(int x, int y) => FallAt(x, y, WallReach).Length() < 0.3f;
    }

    /// <summary>Returns the lowest row of rock in a column of the picture; -1 when there is none.</summary>
    public static int FootOf(ReadOnlySpan<SKColor> pixels, int side, int x)
    {
        var row = pixels.Length / side - 1;
        while (row >= 0 && pixels[x + row * side].Alpha < byte.MaxValue)
            row--;
        return row;
    }

    // The colour of lines. Black ones would look burnt on a mesa's warm rock.
    private SKColor Ink => Table is null ? Rock.Edge() : Rock.Lit(0.5f);

    // Removes rock that is not connected to the largest piece.
    private static void RemoveLooseRock(SKColor[] pixels, int side)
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

    // Draws the line around the mountain, which is equally wide along steep and flat edges.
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
            var width = fineness * OutlineWidth * Lines * (0.5f + strength / 2);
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

    // Makes the land seem to run up the rock. The lowest pixels of the rock get the colour of the mountain's shadow on the ground, or
    // become transparent where there is no shadow, so that the map's ground shows.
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
            var cover = LeastCover + TongueLength * Noise.At(new Vector2(at / (Table is null ? TongueWidth : DriftWidth), 0), 41);
            if (Table is null)
                cover += BladeLength * Noise.At(new Vector2(at / BladeWidth, 0), 42);
            for (var row = foot; row >= 0 && pixels[x + row * side].Alpha == byte.MaxValue; row--)
            {
                var height = (foot - row) / fineness;
                if (height > cover + ThinCover)
                    break;
                pixels[x + row * side] = height < cover ? ground : pixels[x + row * side].WithAlpha(ThinlyCoveredRock);
            }
        }
    }

    // Lets the mountain's shadow on the ground begin right at its foot, even where a little ground lies in the sun between them. Returns
    // the shadow's colour.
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

        var rockPlane = IsRugged ? SlopeReachIfRugged : SlopeReach;
        var fall = FallAt(x, y, Table is null ? rockPlane : SlopeReachOnMesa);
        // The light on a mesa's wall depends on the way that the whole wall faces. Small shadows on it would look like holes.
        var isWall = Table?.IsWall(x, y, fall) == true;
        var face = isWall ? FaceAt(Faces!, x, y) * fall.Length() : fall;
        var light = SunOn(face);
        float tone;
        if (IsRugged)
            tone = RuggedToneOf(light, isShaded: shade > 0.5f);
        else
        {
            tone = Table is null
                ? ToneOf(light, SunOn(FallAt(x, y, SlopeReachForTone)))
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
        var scree = MathF.Min(ScreeHeight, tallest * MostScreePart) * (0.35f + Noise.At(place / 7, 4));
        // A rugged mountain has no rubble: between sharp faces, its edge would look like that of a patch.
        var isScree = !IsRugged && height - foot < scree;
        return isScree ? ScreeAt((height - foot) / scree, tone) : RockAt(place, height, tone);
    }

    private float FootAt(Vector2 place) => SkirtLine * (Table is null ? LowestFoot + FootSwing * Noise.At(place / 9, 5) : TableFoot);

    // Returns the colour of the mountain's shadow on ground of the colour `ground`: deep green on grass, blue on snow.
    private static SKColor ShadeOf(SKColor ground)
    {
        static byte Part(byte ground, byte shade) => (byte)(ground * shade / 255);
        return new SKColor(Part(ground.Red, RockShade.Red), Part(ground.Green, RockShade.Green), Part(ground.Blue, RockShade.Blue));
    }

    private Vector2 FallAt(int x, int y, int plane) =>
        new Vector2(relief[x - plane, y] - relief[x + plane, y], relief[x, y - plane] - relief[x, y + plane]) * fineness / 2 / plane;

    private static float SunOn(Vector2 fall) => Vector3.Dot(Vector3.Normalize(new Vector3(fall, 1)), ToSun);

    // Returns the tone of a face. `light` is the sun on the face itself, and `around` that on the larger shape that it belongs to.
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
        var fall = new Vector2(faces[x - WallReach, y] - faces[x + WallReach, y], faces[x, y - WallReach] - faces[x, y + WallReach]);
        return fall == Vector2.Zero ? fall : Vector2.Normalize(fall);
    }

    // Returns the colour of pale rubble. It has two tones, and the lower one has more of the ground's colour.
    private SKColor ScreeAt(float part, float tone) => Rock.Mix(Skirt, part < 0.45f ? 0.3f : 0.12f).Lit(float.Lerp(tone, 1, 0.35f) * 1.05f);

    // Returns the colour of a mountain's rock. It is cooler on dark faces and, unless the mountain is rugged, in broad strokes that run
    // down the large faces.
    private SKColor RockAt(Vector2 place, float height, float tone)
    {
        var isStroke = !IsRugged && Noise.At(new Vector2(place.X / 8, (place.Y / 2 + height) / 34), 3) > 0.58f;
        var shade = (tone < 0.8f ? ShadeOnDark : 0) + (isStroke ? ShadeInStrokes : 0);
        return Rock.Mix(Skirt, Math.Clamp(0.22f - height / tallest * 0.5f, 0, 1)).Lit(tone).Mix(RockShade, shade);
    }
}
