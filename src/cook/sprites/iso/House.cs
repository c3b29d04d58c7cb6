/*
 * Draws a house as a box with two visible walls and, depending on its shape, a roof on top, and
 * supplies the outlines of its shadow. The constructor fixes the box; the looks come from the init
 * properties. `Draw` paints the plain box first, then the details of each wall in flat wall
 * coordinates, then the roof, so that later steps cover earlier ones. `Plan` builds a sloped roof
 * from the same numbers for `Draw` and `Shadow`, so the two agree.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>The body of a house: its walls, doors, windows and roof.</summary>
public sealed class House : Solid
{
    public required Style Style { get; init; }
    public required SKColor RoofColour { get; init; }
    public RoofShape Roof { get; init; } = RoofShape.Hip;

    /// <summary>The height of the roof, in units.</summary>
    public float Rise { get; init; } = 20;

    /// <summary>How far the roof hangs out beyond the walls, in cells.</summary>
    public float Over { get; init; } = 0.09f;
    public bool? AlongX { get; init; }
    /// <summary>
    /// At least 1, as the walls' height is divided by it. Walls of 30 units have floors of 15 with
    /// 2, and of 10 with 3, which is too low for windows.
    /// </summary>
    public int Floors { get; init; } = 1;

    /// <summary>Which of the two visible walls has a door: left, right, both or none.</summary>
    public string Door { get; init; } = "left";
    /// <summary>
    /// In units. The door is 1.45 times as high, so 8 gives 11.6, but its height is at most that of
    /// the wall less 3.
    /// </summary>
    public float DoorWidth { get; init; } = 8;
    public bool Windows { get; init; } = true;
    public SKColor? Wall { get; init; }

    /// <summary>The emblem that is laid in white tiles on the roof's largest side; null for none.</summary>
    public string? Emblem { get; init; }

    /// <summary>The colour of the parapet around a flat roof; null for that of the walls' foot.</summary>
    public SKColor? Rim { get; init; }

    // The height of the dark strip right below the eaves, in units.
    private const float EavesShade = 4.6f;

    private readonly float _height;

    /// <summary>
    /// `High` includes the rise, so the height of the walls alone is kept in `_height`. The roof
    /// itself takes its rise from the property `Rise`, which a caller sets as well.
    /// </summary>
    public House(Vector3 low, float width, float depth, float height, float rise)
    {
        _height = height;
        Low = low;
        High = low + new Vector3(width, depth, height + rise);
    }

    private float Width => High.X - Low.X;
    private float Depth => High.Y - Low.Y;
    private SKColor WallColour => Wall ?? Style.Wall;

    /// <summary>
    /// The walls' shadow reaches only up to the eaves, and a sloped roof adds its own. The outlines
    /// may overlap, since `IsoPicture` fills them as one path.
    /// </summary>
    public override IEnumerable<Vector3[]> Shadow
    {
        get
        {
            var walls = BoxShadow(Low, High with { Z = Low.Z + _height });
            return Roof is RoofShape.None or RoofShape.Flat ? walls : walls.Concat(Plan().Shadow);
        }
    }

    public override void Draw(Brush brush)
    {
        brush.Solid(Box.Faces(Low, High with { Z = Low.Z + _height }, WallColour, WallColour));
        // The left wall runs along y and the right one along x, so their widths come from the
        // depth and the width: 1.5 cells are 48 units.
        DrawWall(brush, left: true, Depth * Grid.HalfWidth, Door is "left" or "both");
        DrawWall(brush, left: false, Width * Grid.HalfWidth, Door is "right" or "both");
        if (Roof == RoofShape.Flat)
            DrawFlatRoof(brush);
        else if (Roof != RoofShape.None)
            DrawRoof(brush);
    }

    /// <summary>
    /// Paints one wall in layers: its logs, beams, stones or columns, the foot and the band, the
    /// shade of the eaves, then door and windows, which thus stay unshaded. Points are (u, v) in
    /// units, with v counted up from the wall's foot.
    /// </summary>
    private void DrawWall(Brush brush, bool left, float wide, bool door)
    {
        var tone = left ? Tones.Left : Tones.Right;
        var style = Style;
        brush.OnWall(
            left,
            Low,
            wall =>
            {
                // Bays are about 17 units wide: a wall of 48 gets 3 of 16. The minimum of 1 keeps
                // a narrow wall from dividing by zero.
                var bays = Math.Max(1, (int)MathF.Round(wide / 17));
                var bay = wide / bays;
                var floor = _height / Floors;
                var seam = Tones.Outline.WithAlpha(70);
                switch (style.Work)
                {
                    case "logs":
                        for (var v = 4f; v < _height - 1; v += 4)
                        {
                            wall.Line(new SKPoint(0.8f, v), new SKPoint(wide - 0.8f, v), seam, 0.8f);
                            wall.Rect(0.8f, v - 1.6f, wide - 1.6f, 0.9f, WallColour.Lit(tone * 1.12f));
                        }
                        foreach (var u in (ReadOnlySpan<float>)[0.2f, wide - 2.6f])
                            wall.Rect(u, 0, 2.4f, _height, style.Beam.Lit(tone));
                        break;
                    case "frame":
                        var beam = style.Beam.Times(tone);
                        // One post more than there are bays. The clamp keeps the outer two on the
                        // wall: at 48 units the last would start at 47.1 and is moved to 45.9.
                        for (var i = 0; i <= bays; i++)
                            wall.Rect(Math.Clamp(i * bay - 0.9f, 0.3f, wide - 2.1f), 0, 1.8f, _height, beam);
                        for (var i = 1; i <= Floors; i++)
                            wall.Rect(0.3f, i * floor - 2.4f, wide - 0.6f, 1.8f, beam);
                        break;
                    case "stones":
                        // One stone for every 48 square units, so 24 on a wall of 48 by 24. The
                        // remainders spread them: stone 0 lies at u = 11 / 97 * 40 + 2, about 6.5.
                        // The 6 added to v keeps them above the foot strip.
                        for (var i = 0; i < wide * _height / 48; i++)
                        {
                            // Single lighter and darker stones hint at the masonry. They look scattered, but are the same on all walls of
                            // one size.
                            var (u, v) = ((i * 47 + 11) % 97 / 97f * (wide - 8) + 2, (i * 31 + 7) % 61 / 61f * (_height - 9) + 6);
                            wall.Rect(u, v - 1.4f, 5, 2.6f, WallColour.Lit(tone * (i % 3 == 0 ? 1.07f : 0.9f)));
                        }
                        break;
                    case "columns":
                        for (var i = 0; i <= bays; i++)
                        {
                            var u = Math.Clamp(i * bay - 1.5f, 0.4f, wide - 3.4f);
                            wall.Rect(u, 2, 3, _height - 3, style.Beam.Lit(tone * 1.06f));
                            wall.Line(new SKPoint(u + 3, 2), new SKPoint(u + 3, _height - 1), seam, 0.7f);
                            wall.Line(new SKPoint(u, 2), new SKPoint(u, _height - 1), seam, 0.7f);
                        }
                        break;
                }
                if (style.Foot != style.Wall)
                {
                    wall.Rect(0.4f, 0.4f, wide - 0.8f, 3.2f, style.Foot.Lit(tone));
                    wall.Line(new SKPoint(0.4f, 3.6f), new SKPoint(wide - 0.4f, 3.6f), seam, 0.7f);
                }
                if (style.Band.Alpha > 0)
                    wall.Rect(0.4f, _height - 3.2f, wide - 0.8f, 2.6f, style.Band.Times(tone));
                ShadeUnderEaves(wall, wide);
                var frame = (style.Work == "logs" ? style.Beam : style.Foot.Mix(SKColors.White, 0.25f)).Times(tone);
                // Integer division: 3 bays put the door into the middle one, 4 into the third.
                var doorBay = bays / 2;
                var doorHeight = MathF.Min(DoorWidth * 1.45f, _height - 3);
                if (door)
                    wall.Opening(
                        doorBay * bay + (bay - DoorWidth) / 2,
                        0.6f,
                        DoorWidth,
                        doorHeight,
                        style.Arched,
                        style.Door.Times(tone),
                        frame
                    );
                if (!Windows || floor < 11)
                    return;
                for (var level = 0; level < Floors; level++)
                for (var i = 0; i < bays; i++)
                {
                    if (level == 0 && door && i == doorBay)
                        continue;
                    // On the top floor the windows sit 1.2 lower, clear of the dark strip under
                    // the eaves: with 2 floors of 15 they end at 25.05, and the strip starts at
                    // 25.4.
                    var (w, h) = (5f, MathF.Min(7.5f, floor - 7));
                    wall.Opening(
                        i * bay + (bay - w) / 2,
                        level * floor + (floor - h) / 2 - (level == Floors - 1 ? 1.2f : 0),
                        w,
                        h,
                        style.Arched,
                        style.Pane.Times(left ? 1 : 0.8f),
                        frame,
                        0.8f
                    );
                }
            }
        );
    }

    private void ShadeUnderEaves(Brush wall, float wide)
    {
        if (Roof is RoofShape.None or RoofShape.Flat)
            return;
        // Walls lower than 12 units are shaded from the ground up, as the gradient must not start
        // below it.
        var lowest = MathF.Max(_height - 12, 0);
        using var strip = Brush.Polygon([new(0, lowest), new(wide, lowest), new(wide, _height), new(0, _height)]);
        wall.Shade(strip, new(0, lowest), new(0, _height), Tones.Shadow.WithAlpha(0), Tones.Shadow.WithAlpha(120));
        // The shadow right below the eaves ends in a sharp line.
        wall.Rect(0.3f, _height - EavesShade, wide - 0.6f, EavesShade, Tones.Shadow.WithAlpha(95));
    }

    private void DrawFlatRoof(Brush brush)
    {
        const float edge = 0.1f;
        const float height = 3.5f;
        var low = Low with { Z = Low.Z + _height };
        Vector3 from = new(low.X - edge * 0.5f, low.Y - edge * 0.5f, low.Z),
            to = new(High.X + edge * 0.5f, High.Y + edge * 0.5f, low.Z + height);
        // A flat roof has no slopes whose colour shows the kind of building, so its rim does.
        var rim = Rim ?? Style.Foot;
        brush.Solid(Box.Faces(from, to, rim, rim));
        float x0 = from.X + edge,
            y0 = from.Y + edge,
            x1 = to.X - edge,
            y1 = to.Y - edge;
        // The roof's floor is painted level with the parapet's top, 3.5 units above the walls, and
        // inset by 0.1 cells so that the rim stays visible.
        using var inner = Brush.PathOf([new(x0, y0, to.Z), new(x1, y0, to.Z), new(x1, y1, to.Z), new(x0, y1, to.Z)]);
        brush.Fill(inner, RoofColour.Times(1.02f));
        brush.Stroke(inner, Tones.Outline.WithAlpha(150), Brush.Inner);
        // The parapet's shadow makes the roof's floor look lower than its rim.
        using var shade = Brush.PathOf([new(x0, y1, to.Z), new(x1, y1, to.Z), new(x1 - 0.06f, y1 - 0.1f, to.Z), new(x0, y1 - 0.1f, to.Z)]);
        brush.Fill(shade, Tones.Outline.WithAlpha(50));
        if (Emblem is { } emblem)
            Roofing.DrawEmblem(brush, new Vector3((x0 + x1) / 2, (y0 + y1) / 2, to.Z), MathF.Min(Width, Depth) * 15, emblem);
    }

    /// <summary>
    /// Starts at the top of the walls. `Draw` and `Shadow` need it only for roofs with slopes.
    /// </summary>
    private RoofPlan Plan() => new(Roof, Low with { Z = Low.Z + _height }, Width, Depth, Rise, Over, Style.Sweep, AlongX);

    private void DrawRoof(Brush brush)
    {
        var plan = Plan();
        Roofing.Draw(brush, plan, RoofColour, WallColour, Style);
        if (Emblem is { } emblem)
            Roofing.DrawEmblem(brush, plan, emblem);
    }
}
