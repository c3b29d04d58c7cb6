using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>A house body: walls with their work, openings and a roof.</summary>
public sealed class House : Solid
{
    public required Style Style { get; init; }
    public required SKColor RoofColour { get; init; }
    public RoofShape Roof { get; init; } = RoofShape.Hip;
    public float Rise { get; init; } = 20;
    public float Over { get; init; } = 0.09f;
    public bool? AlongX { get; init; }
    public int Floors { get; init; } = 1;

    /// <summary>left, right, both or none</summary>
    public string Door { get; init; } = "left";
    public float DoorWidth { get; init; } = 8;
    public bool Windows { get; init; } = true;
    public SKColor? Wall { get; init; }

    /// <summary>The parapet of a flat roof.</summary>
    public SKColor? Rim { get; init; }

    private readonly float _height;

    public House(Vector3 low, float width, float depth, float height, float rise)
    {
        _height = height;
        Low = low;
        High = low + new Vector3(width, depth, height + rise);
    }

    private float Width => High.X - Low.X;
    private float Depth => High.Y - Low.Y;
    private SKColor WallColour => Wall ?? Style.Wall;

    public override IEnumerable<Vector3[]> Shadow => BoxShadow(Low, High with { Z = Low.Z + _height + Rise * 0.45f });

    public override void Draw(Brush brush)
    {
        brush.Solid(Box.Faces(Low, High with { Z = Low.Z + _height }, WallColour, WallColour));
        DrawWall(brush, left: true, Depth * Grid.HalfWidth, Door is "left" or "both");
        DrawWall(brush, left: false, Width * Grid.HalfWidth, Door is "right" or "both");
        if (Roof == RoofShape.Flat)
            DrawFlatRoof(brush);
        else if (Roof != RoofShape.None)
            DrawRoof(brush);
    }

    private void DrawWall(Brush brush, bool left, float wide, bool door)
    {
        var tone = left ? Tones.Left : Tones.Right;
        var style = Style;
        brush.OnWall(
            left,
            Low,
            wall =>
            {
                var bays = Math.Max(1, (int)MathF.Round(wide / 15));
                var bay = wide / bays;
                var floor = _height / Floors;
                var seam = Tones.Outline.WithAlpha(70);
                switch (style.Work)
                {
                    case "logs":
                        for (var v = 4f; v < _height - 1; v += 4)
                            wall.Line(new SKPoint(0.8f, v), new SKPoint(wide - 0.8f, v), seam, 0.8f);
                        break;
                    case "frame":
                        var beam = style.Beam.Times(tone);
                        for (var i = 0; i <= bays; i++)
                            wall.Rect(Math.Clamp(i * bay - 0.9f, 0.3f, wide - 2.1f), 0, 1.8f, _height, beam);
                        for (var i = 1; i <= Floors; i++)
                            wall.Rect(0.3f, i * floor - 2.4f, wide - 0.6f, 1.8f, beam);
                        break;
                    case "stones":
                        for (var i = 0; i < wide * _height / 70; i++)
                        {
                            // A fixed scatter of short joints hints at the courses.
                            var (u, v) = ((i * 47 + 11) % 97 / 97f * (wide - 8) + 2, (i * 31 + 7) % 61 / 61f * (_height - 9) + 6);
                            wall.Line(new SKPoint(u, v), new SKPoint(u + 4, v), Tones.Outline.WithAlpha(45), 0.8f);
                        }
                        break;
                    case "columns":
                        for (var i = 0; i <= bays; i++)
                        {
                            var u = Math.Clamp(i * bay - 1.5f, 0.4f, wide - 3.4f);
                            wall.Rect(u, 2, 3, _height - 3, style.Beam.Times(tone * 1.06f));
                            wall.Line(new SKPoint(u + 3, 2), new SKPoint(u + 3, _height - 1), seam, 0.7f);
                            wall.Line(new SKPoint(u, 2), new SKPoint(u, _height - 1), seam, 0.7f);
                        }
                        break;
                }
                if (style.Foot != style.Wall)
                {
                    wall.Rect(0.4f, 0.4f, wide - 0.8f, 3.2f, style.Foot.Times(tone));
                    wall.Line(new SKPoint(0.4f, 3.6f), new SKPoint(wide - 0.4f, 3.6f), seam, 0.7f);
                }
                if (style.Band.Alpha > 0)
                    wall.Rect(0.4f, _height - 3.2f, wide - 0.8f, 2.6f, style.Band.Times(tone));
                var frame = (style.Work == "logs" ? style.Beam : style.Foot.Mix(SKColors.White, 0.25f)).Times(tone);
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
                    var (w, h) = (4.6f, MathF.Min(7, floor - 7));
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

    private void DrawFlatRoof(Brush brush)
    {
        const float edge = 0.1f,
            height = 3.5f;
        var low = Low with { Z = Low.Z + _height };
        Vector3 from = new(low.X - edge * 0.5f, low.Y - edge * 0.5f, low.Z),
            to = new(High.X + edge * 0.5f, High.Y + edge * 0.5f, low.Z + height);
        // Without slopes the rim has to tell the building's kind.
        var rim = Rim ?? Style.Foot;
        brush.Solid(Box.Faces(from, to, rim, rim));
        float x0 = from.X + edge,
            y0 = from.Y + edge,
            x1 = to.X - edge,
            y1 = to.Y - edge;
        using var inner = Brush.PathOf([new(x0, y0, to.Z), new(x1, y0, to.Z), new(x1, y1, to.Z), new(x0, y1, to.Z)]);
        brush.Fill(inner, RoofColour.Times(1.02f));
        brush.Stroke(inner, Tones.Outline.WithAlpha(150), Brush.Inner);
        // The parapet's own shadow keeps the floor lower than its rim.
        using var shade = Brush.PathOf([new(x0, y1, to.Z), new(x1, y1, to.Z), new(x1 - 0.06f, y1 - 0.1f, to.Z), new(x0, y1 - 0.1f, to.Z)]);
        brush.Fill(shade, Tones.Outline.WithAlpha(50));
    }

    private void DrawRoof(Brush brush)
    {
        var plan = new RoofPlan(Roof, Low with { Z = Low.Z + _height }, Width, Depth, Rise, Over, Style.Sweep, AlongX);
        DrawRoof(brush, plan, RoofColour, WallColour, Style);
    }

    public static void DrawRoof(Brush brush, RoofPlan plan, SKColor kind, SKColor wall, Style style)
    {
        var colour = style.Roof(kind);
        var thick = style.Cover == Cover.Thatch ? 3.6f : 2.2f;
        var edge = style.Cover == Cover.Thatch ? colour.Times(0.86f) : style.Ridge;
        var faces = new List<Face>();
        var seen = plan.Slopes.Where(slope => Grid.Faces(slope.Outline())).ToList();
        foreach (var gable in plan.Gables)
            faces.Add(new Face(gable, wall));
        foreach (var slope in seen)
        {
            var eave = slope.Line(0);
            var under = eave.Reverse().Select(point => point with { Z = point.Z - thick }).ToArray();
            var front = slope.EaveStart.X == slope.EaveEnd.X ? Tones.Left : Tones.Right;
            if (slope.EaveStart.Y < slope.EaveEnd.Y && front == Tones.Left || slope.EaveStart.X > slope.EaveEnd.X && front == Tones.Right)
                continue;
            faces.Add(new Face([.. eave, .. under], edge) { BothSides = true, Tone = front });
        }
        foreach (var slope in seen)
            faces.Add(new Face(slope.Outline(), colour) { Tone = slope.Tone });
        brush.Solid(faces);
        foreach (var slope in seen)
        {
            var rows = style.Cover switch
            {
                Cover.Thatch => 2,
                Cover.Shingle => 3,
                _ => 4,
            };
            for (var i = 1; i < rows; i++)
                Trace(
                    brush,
                    slope.Line(i / (float)rows, 0.02f, 0.98f),
                    Tones.Outline.WithAlpha(style.Cover == Cover.Thatch ? (byte)40 : (byte)34),
                    0.9f
                );
        }
        if (style.Cover == Cover.Thatch)
        {
            foreach (var slope in seen)
                Straw(brush, slope);
            // Straw looks the same on every house: a coloured cap tells what it is.
            foreach (var slope in seen)
            {
                using var cap = Brush.PathOf([slope.At(0, 0.66f), slope.At(1, 0.66f), slope.At(1, 1), slope.At(0, 1)]);
                brush.Fill(cap, kind.Times(slope.Tone));
                brush.Stroke(cap, Tones.Outline, Brush.Inner);
            }
            return;
        }
        foreach (var slope in seen)
        {
            Trace(brush, slope.Hip(0), Tones.Outline, 3);
            Trace(brush, slope.Hip(1), Tones.Outline, 3);
            if (slope.RidgeStart != slope.RidgeEnd)
                Trace(brush, slope.Line(1), Tones.Outline, 3);
        }
        foreach (var slope in seen)
        {
            Trace(brush, slope.Hip(0), style.Ridge, 1.4f);
            Trace(brush, slope.Hip(1), style.Ridge, 1.4f);
            if (slope.RidgeStart != slope.RidgeEnd)
                Trace(brush, slope.Line(1), style.Ridge, 1.4f);
        }
    }

    /// <summary>Short stalks that hang from the ridge to the eaves.</summary>
    private static void Straw(Brush brush, Slope slope)
    {
        var stalks = (int)(Vector3.Distance(slope.EaveStart with { Z = 0 }, slope.EaveEnd with { Z = 0 }) * 9);
        for (var i = 1; i < stalks; i++)
        {
            var (u, t) = (i / (float)stalks, i * 37 % 11 / 11f * 0.5f);
            Trace(brush, [slope.At(u, t), slope.At(u, t + 0.16f)], Tones.Outline.WithAlpha(42), 0.9f);
        }
    }

    private static void Trace(Brush brush, Vector3[] line, SKColor colour, float width)
    {
        using var path = Brush.Polygon(Array.ConvertAll(line, Grid.Project), close: false);
        brush.Stroke(path, colour, width);
    }
}
