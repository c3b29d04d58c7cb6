using System.Numerics;
using Engine;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>Paints a relief from the front, column by column, in a few flat tones, with a line where one ridge stands before another.</summary>
public sealed class ReliefPainter(Relief relief, float fineness, float tallest)
{
    // A shadow sinks by this much with each unit to the right.
    private const float ShadowFall = 0.85f;

    // A ridge gets a line where it hides so many units of ground.
    private const float Hides = 4;

    private static readonly Vector3 ToSun = Vector3.Normalize(new Vector3(-0.78f, -0.2f, 0.6f));
    private static readonly SKColor SnowShade = Tones.Parse("#8fb0dc"),
        RockShade = Tones.Parse("#4c5a84");

    // From the darkest on: how much of the sun a face must have, and its tone then.
    private static readonly (float Light, float Tone)[] Steps =
    [
        (-1, 0.58f),
        (-0.02f, 0.68f),
        (0.3f, 0.84f),
        (0.58f, 1.02f),
        (0.83f, 1.16f),
    ];

    // The rock of a mesa bends without edges, and so do its tones: up to the first of these shares of the sun it is darkest, from the second on brightest.
    private const float TableShade = -0.1f,
        TableSun = 0.46f;

    // Samples to each side that tell how the rock falls: what is smaller has no plane of its own.
    private const int Plane = 4,
        TablePlane = 10;

    // The same for the way that a mesa's wall looks, and how steep a wall is at the least.
    private const int Face = 110;
    private const float Wall = 0.9f;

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
                    DrawEdge(x, top, relief[x, lastSeen]);
                // A cliff takes many rows, each at a height of its own.
                for (; top > row; top--)
                    pixels[x + (top - 1) * side] = ColourAt(x, y, MathF.Min((rows - top - y / 2f) / fineness, height), shadows[y] - height);
                lastSeen = y;
            }
            DrawEdge(x, top, relief[x, lastSeen]);
        }
        return new SKBitmap(side, rows, SKColorType.Rgba8888, SKAlphaType.Premul) { Pixels = pixels };

        void DrawEdge(int x, int top, float height)
        {
            var strength = Math.Clamp((height - SkirtLine * 0.5f) / 10, 0, 0.85f);
            for (var row = top; row < Math.Min(top + fineness * 0.75f, rows); row++)
                pixels[x + row * side] = pixels[x + row * side].Mix(Rock.Edge(), strength);
        }
    }

    private SKColor ColourAt(int x, int y, float height, float underShadow)
    {
        var top = relief[x, y];
        var place = relief.PlaceOf(x, y);
        var rough = Table is null ? Noise.At(place / 9, 1) + Noise.At(place / 3, 2) * 0.5f - 0.75f : Noise.At(place / 16, 1) - 0.5f;
        var shade = Math.Clamp(Table is null ? underShadow / 1.5f : (underShadow - 6) / 16, 0, 1);
        var solid = Math.Clamp(top / 1.6f, 0, 1);
        var onGround = Table is null
            ? Tones.Shadow.WithAlpha((byte)(Math.Clamp(underShadow / 5, 0, 1) * 70))
            : Rock.Lit(0.45f).WithAlpha((byte)(Math.Clamp(underShadow / 16, 0, 1) * 80));
        if (solid == 0)
            return onGround;

        var plane = Table is null ? Plane : TablePlane;
        var fall =
            new Vector2(relief[x - plane, y] - relief[x + plane, y], relief[x, y - plane] - relief[x, y + plane]) * fineness / 2 / plane;
        // Small shadows on a mesa's walls would look like holes.
        var isWall = Faces is not null && fall.Length() > Wall;
        var face = isWall ? FaceAt(Faces!, x, y) * fall.Length() : fall;
        var light = Vector3.Dot(Vector3.Normalize(new Vector3(face, 1)), ToSun);
        var tone = Table is null
            ? Array.FindLast(Steps, step => step.Light <= light).Tone
            : float.Lerp(0.78f, 1.04f, Math.Clamp((light - TableShade) / (TableSun - TableShade), 0, 1));
        tone = float.Lerp(tone, MathF.Min(tone, 0.76f), isWall ? 0 : shade);

        // Snow lies lower in gullies, and grass climbs higher there.
        var reach = (int)(4 * fineness);
        var hollow = Table is not null
            ? 0
            : (relief[x - reach, y] + relief[x + reach, y] + relief[x, y - reach] + relief[x, y + reach]) / 4 - top;
        SKColor colour;
        if (height + hollow * 5 + rough * 9 > SnowLine)
            colour = SnowShade.Mix(SKColors.White, Math.Clamp((tone - 0.56f) * 2.1f, 0, 1));
        else if (height - hollow * 5 + rough * 8 < SkirtLine)
            colour = Skirt.Lit(float.Lerp(tone, 1, 0.3f));
        else
            colour = Table?.ColourAt(x, y, height, fall, tone) ?? RockAt(height, tone);
        return onGround.Mix(colour, MathF.Max(solid, 1 - shade)).WithAlpha((byte)float.Lerp(onGround.Alpha, 255, solid));
    }

    private static Vector2 FaceAt(Relief faces, int x, int y)
    {
        var fall = new Vector2(faces[x - Face, y] - faces[x + Face, y], faces[x, y - Face] - faces[x, y + Face]);
        return fall == Vector2.Zero ? fall : Vector2.Normalize(fall);
    }

    // Out of the sun it is cooler.
    private SKColor RockAt(float height, float tone) =>
        Rock.Mix(Skirt, Math.Clamp(0.22f - height / tallest * 0.5f, 0, 1)).Lit(tone).Mix(RockShade, tone < 0.8f ? 0.2f : 0);
}
