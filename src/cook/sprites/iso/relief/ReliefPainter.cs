using System.Numerics;
using Engine;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>Paints a relief from the front, column by column, with a dark line around it and a finer one where one ridge stands before another.</summary>
public sealed class ReliefPainter(Relief relief, float fineness, float tallest)
{
    // A shadow sinks by this much with each unit to the right.
    private const float ShadowFall = 0.85f;

    // A ridge gets a line where it hides so many units of ground.
    private const float Hides = 4;

    // Units that the two lines are thick, measured across them, and how many times as many they may take up and down where they are steep.
    private const float Outline = 1.6f,
        InnerLine = 0.75f,
        SteepestLine = 2.6f;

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

    // Units of height: rubble between a mountain's rock and its grass, the deeper green below that, and the grass that runs out into the land.
    private const float Scree = 12,
        DeepGrass = 5,
        Fringe = 7;

    // On a low hill the rubble takes no more than this part of its height.
    private const float MostScree = 0.15f;

    // How large a stone in the rubble is.
    private const float Stone = 2.8f;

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
            DrawEdge(x, top, lastSeen, Table is null ? Outline : InnerLine);
        }
        return new SKBitmap(side, rows, SKColorType.Rgba8888, SKAlphaType.Premul) { Pixels = pixels };

        void DrawEdge(int x, int top, int y, float width)
        {
            var strength = Math.Clamp((relief[x, y] - SkirtLine * (Table is null ? 1.2f : 0.5f)) / 10, 0, 0.85f);
            var rise = (relief[x + 2, y] - relief[x - 2, y]) * fineness / 4;
            var steepness = Table is null ? MathF.Min(MathF.Sqrt(1 + rise * rise), SteepestLine) : 1;
            for (var row = top; row < Math.Min(top + fineness * width * steepness, rows); row++)
                pixels[x + row * side] = pixels[x + row * side].Mix(Rock.Edge(), strength);
        }
    }

    private SKColor ColourAt(int x, int y, float height, float underShadow)
    {
        var top = relief[x, y];
        var place = relief.PlaceOf(x, y);
        var rough = Table is null ? Noise.At(place / 9, 1) + Noise.At(place / 3, 2) * 0.5f - 0.75f : Noise.At(place / 16, 1) - 0.5f;
        var shade = Math.Clamp(Table is null ? underShadow / 1.5f : (underShadow - 6) / 16, 0, 1);
        var solid = Math.Clamp(top / (Table is null ? Fringe : 1.6f), 0, 1);
        var onGround = Table is null
            ? ShadeOf(Skirt).WithAlpha((byte)(Math.Clamp(underShadow / 5, 0, 1) * 70))
            : Rock.Lit(0.45f).WithAlpha((byte)(Math.Clamp(underShadow / 16, 0, 1) * 80));
        if (solid == 0)
            return onGround;

        var fall = FallAt(x, y, Table is null ? Plane : TablePlane);
        // Small shadows on a mesa's walls would look like holes.
        var isWall = Faces is not null && fall.Length() > Wall;
        var face = isWall ? FaceAt(Faces!, x, y) * fall.Length() : fall;
        var light = SunOn(face);
        var tone = Table is null
            ? ToneOf(light, SunOn(FallAt(x, y, SoftPlane)))
            : float.Lerp(0.78f, 1.04f, Math.Clamp((light - TableShade) / (TableSun - TableShade), 0, 1));
        tone = float.Lerp(tone, MathF.Min(tone, 0.76f), isWall ? 0 : shade);

        // Snow lies lower in gullies, and so does rubble; grass climbs up the spurs.
        var reach = (int)(4 * fineness);
        var hollow = Table is not null
            ? 0
            : (relief[x - reach, y] + relief[x + reach, y] + relief[x, y - reach] + relief[x, y + reach]) / 4 - top;
        var overGrass = height + hollow * 1.6f + rough * 4 - SkirtLine;
        SKColor colour;
        if (height + hollow * 5 + rough * 9 > SnowLine)
            colour = SnowShade.Mix(SKColors.White, Math.Clamp((tone - 0.56f) * 2.1f, 0, 1));
        else if (Table is not null)
            colour = overGrass < 0 ? Skirt.Lit(float.Lerp(tone, 1, 0.3f)) : Table.ColourAt(x, y, height, fall, tone);
        else
            colour =
                overGrass < MathF.Min(Scree, tallest * MostScree) ? FootAt(place, height, overGrass, tone) : RockAt(place, height, tone);
        return onGround.Mix(colour, MathF.Max(solid, 1 - shade)).WithAlpha((byte)float.Lerp(onGround.Alpha, 255, solid));
    }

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

    // Pale rubble in stones of two tones, the last of which lie in the grass.
    private SKColor FootAt(Vector2 place, float height, float overGrass, float tone)
    {
        var stone = Noise.At(new Vector2(place.X, place.Y / 2 + height) / Stone, 4);
        var soft = float.Lerp(tone, 1, 0.35f);
        if (overGrass < 0 && stone < 0.8f - overGrass * 0.04f)
            return Skirt.Lit(soft * float.Lerp(0.8f, 1, Math.Clamp(-overGrass / DeepGrass - 0.5f, 0, 1)));
        // Its upper edge is lost in the rock.
        var rubble = Rock.Mix(Skirt, 0.08f).Lit(float.Lerp(soft * 1.05f, tone, Math.Clamp(overGrass / Scree, 0, 1)));
        return stone switch
        {
            > 0.76f => rubble.Lit(1.09f),
            < 0.2f => rubble.Lit(0.9f),
            _ => rubble,
        };
    }

    // Out of the sun it is cooler, and so it is in broad strokes that run down the large faces.
    private SKColor RockAt(Vector2 place, float height, float tone)
    {
        var isStroke = Noise.At(new Vector2(place.X / 8, (place.Y / 2 + height) / 34), 3) > 0.58f;
        var shade = (tone < 0.8f ? ShadeOnDark : 0) + (isStroke ? ShadeInStrokes : 0);
        return Rock.Mix(Skirt, Math.Clamp(0.22f - height / tallest * 0.5f, 0, 1)).Lit(tone).Mix(RockShade, shade);
    }
}
