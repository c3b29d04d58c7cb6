using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// A thick wall from one place to another, in any direction. On top is a walk between two toothed parapets. The wall may have a gate. When
/// it is open, the road behind the wall is seen through it.
/// </summary>
public sealed class Bulwark : Solid
{
    // Widths and `ToothStep` are in cells, heights in units.
    private const float ParapetWidth = 0.1f;
    private const float ParapetHeight = 2.6f;
    private const float ToothHeight = 4.6f;
    private const float ToothWidth = 0.2f;
    private const float ToothStep = 0.37f;

    // The least brightness of the wall's front. If it were as dark as a house's shaded side, a long wall would look dull.
    private const float LeastTone = 0.72f;

    // The height, in units, that looks as long as a cell on the ground.
    private const float CellHeight = 39;

    private readonly Vector3 _from,
        _along,
        _ahead;
    private readonly float _length,
        _width,
        _height;

    public required SKColor Wall { get; init; }
    public required SKColor Walk { get; init; }
    public required SKColor Road { get; init; }

    /// <summary>The gate's width in units; 0 for none.</summary>
    public float Gate { get; init; }
    public bool IsOpen { get; init; }

    public Bulwark(Vector3 from, Vector2 way, float width, float height)
    {
        _length = way.Length();
        _along = new Vector3(way / _length, 0);
        // `_ahead` must point away from the viewer, so that the wall's front is the side that is seen.
        _ahead = new Vector3(-_along.Y, _along.X, 0);
        _from = from;
        if (_ahead.X + _ahead.Y < 0)
        {
            _from = from + new Vector3(way, 0);
            _along = -_along;
            _ahead = -_ahead;
        }
        (_width, _height) = (width, height);
        var foot = Foot(0, _length, 0, width, 0);
        Low = foot.Aggregate(Vector3.Min);
        High = foot.Aggregate(Vector3.Max) + new Vector3(0, 0, height + ParapetHeight);
    }

    public override IEnumerable<Vector3[]> Shadow => Prism.Shadow(Foot(0, _length, 0, _width, 0), _height + ParapetHeight);

    public override void Draw(Brush brush)
    {
        brush.Solid(Faces(0, _length, 0, _width, 0, _height, Walk));
        DrawStones(brush);
        if (Gate > 0)
            OnFront(brush, DrawGate);
        DrawWalk(brush);
        DrawParapet(brush, _width - ParapetWidth);
        DrawParapet(brush, 0);
    }

    private Vector3 At(float along, float ahead, float up) => _from + _along * along + _ahead * ahead + new Vector3(0, 0, up);

    private Vector3[] Foot(float from, float to, float near, float far, float up) =>
        [At(from, near, up), At(to, near, up), At(to, far, up), At(from, far, up)];

    private List<Face> Faces(float from, float to, float near, float far, float up, float height, SKColor? top = null)
    {
        var faces = Prism.Faces(Foot(from, to, near, far, up), height, Wall, top ?? Wall);
        faces[0] = faces[0] with { Tone = Tone };
        return faces;
    }

    // The brightness of the wall's front. It is nearly as light when it faces the viewer as when it faces the sun.
    private float Tone => MathF.Max(LeastTone, Tones.Of(-_ahead) + 0.5f * _ahead.X * _ahead.Y * (Tones.Left - Tones.Right));

    // Lets `draw` paint on the wall's front: x runs along the wall and y upwards, both in units (`CellHeight` a cell).
    private void OnFront(Brush brush, Action<Brush> draw)
    {
        var (origin, end) = (Grid.Project(_from), Grid.Project(_from + _along / CellHeight));
        brush.Canvas.Save();
        brush.Canvas.Concat(new SKMatrix(end.X - origin.X, 0, origin.X, end.Y - origin.Y, -1, origin.Y, 0, 0, 1));
        draw(brush);
        brush.Canvas.Restore();
    }

    private void DrawStones(Brush brush)
    {
        const float course = 5.2f;
        const float stone = 0.3f;
        var colour = Wall.Lit(Tone);
        for (var row = 0; row * course < _height - 1; row++)
        {
            var (low, high) = (row * course, MathF.Min((row + 1) * course, _height));
            for (var i = -1; i * stone < _length; i++)
            {
                var start = (i + row % 2 * 0.5f) * stone;
                var (from, to) = (MathF.Max(start, 0), MathF.Min(start + stone, _length));
                var luck = Scatter.At(i + 7, row + (int)(_height * 3));
                if (to - from < 0.05f || luck > 0.42f)
                    continue;
                using var face = Brush.PathOf([
                    At(from + 0.02f, 0, low + 0.7f),
                    At(to - 0.02f, 0, low + 0.7f),
                    At(to - 0.02f, 0, high - 0.5f),
                    At(from + 0.02f, 0, high - 0.5f),
                ]);
                brush.Fill(face, luck < 0.13f ? colour.Times(1.06f) : colour.Times(0.86f + luck * 0.2f));
            }
        }
        // The wall is darker at its foot and right below the parapet.
        using var foot = Brush.PathOf([At(0, 0, 0), At(_length, 0, 0), At(_length, 0, 4), At(0, 0, 4)]);
        brush.Fill(foot, colour.Times(0.6f).WithAlpha(90));
        using var brow = Brush.PathOf([At(0, 0, _height - 3), At(_length, 0, _height - 3), At(_length, 0, _height), At(0, 0, _height)]);
        brush.Fill(brow, colour.Times(0.6f).WithAlpha(80));
    }

    private void DrawWalk(Brush brush)
    {
        var seam = Walk.Times(0.7f).WithAlpha(120);
        for (var along = 0.24f; along < _length; along += 0.24f)
            brush.Line(At(along, ParapetWidth, _height), At(along, _width - ParapetWidth, _height), seam, 0.6f * brush.Lines);
        // The strip of the walk behind the near parapet lies in its shade.
        using var shade = Brush.PathOf(Foot(0, _length, ParapetWidth, ParapetWidth + 0.1f, _height));
        brush.Fill(shade, Walk.Times(0.5f).WithAlpha(110));
    }

    private void DrawParapet(Brush brush, float near)
    {
        brush.Solid(Faces(0, _length, near, near + ParapetWidth, _height, ParapetHeight));
        var teeth = Math.Max(1, (int)MathF.Round(_length / ToothStep));
        var step = _length / teeth;
        for (var i = 0; i < teeth; i++)
        {
            var from = (i + 0.5f) * step - ToothWidth / 2;
            brush.Solid(Faces(from, from + ToothWidth, near, near + ParapetWidth, _height + ParapetHeight, ToothHeight));
        }
    }

    private void DrawGate(Brush brush)
    {
        var left = (_length * CellHeight - Gate) / 2;
        var height = MathF.Min(Gate * 1.2f, _height - 4);
        using var mouth = Brush.Arch(left, 0, Gate, height, true);
        var frame = Wall.Times(0.8f);
        brush.Canvas.Save();
        brush.Canvas.ClipRect(new SKRect(left - 9, 0, left + Gate + 9, height + 9), antialias: true);
        brush.Stroke(mouth, frame.Edge(), 7.4f);
        brush.Stroke(mouth, frame.Lit(Tone), 5.6f);
        for (var i = 0; i < 9; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 8);
            var (x, y) = (left + Gate / 2 + cos * Gate * 0.5f, height - Gate * 0.5f + sin * Gate * 0.5f);
            brush.Line(new SKPoint(x, y), new SKPoint(x + cos * 2.8f, y + sin * 2.8f), frame.Edge().WithAlpha(130), 0.6f);
        }
        brush.Canvas.Restore();
        brush.Canvas.Save();
        brush.Canvas.ClipPath(mouth, antialias: true);
        if (IsOpen)
            DrawPassage(brush, left, height);
        else
            DrawDoors(brush, left, height);
        brush.Canvas.Restore();
    }

    private void DrawPassage(Brush brush, float left, float height)
    {
        // `right` and `up` are how far the passage's far end is moved in the picture, measured as in `OnFront`.
        var (near, far) = (Grid.Project(_from), Grid.Project(_from + _ahead * _width));
        var end = Grid.Project(_from + _along / CellHeight);
        var right = (far.X - near.X) / (end.X - near.X);
        var up = near.Y - far.Y + right * (end.Y - near.Y);
        var vault = Tones.Parse("#3a3438");
        brush.Rect(left - 1, -1, Gate + 2, height + 2, vault);
        // The passage has shaded paving. Behind its exit lies sunny ground with the road.
        using var floor = Brush.Polygon([new(left, 0), new(left + Gate, 0), new(left + Gate + right, up), new(left + right, up)]);
        brush.Shade(floor, new SKPoint(0, 0), new SKPoint(0, up), Road.Times(0.78f), Road.Times(0.46f));
        using var exit = Brush.Arch(left + right + 2.5f, up, Gate - 5, height - 2.5f, true);
        brush.Stroke(exit, vault.Times(0.7f), 1.6f);
        brush.Fill(exit, Tones.Parse("#a4c464"));
        brush.Canvas.Save();
        brush.Canvas.ClipPath(exit, antialias: true);
        var (from, to) = (left + Gate * 0.24f, left + Gate * 0.76f);
        using var road = Brush.Polygon([
            new(from + right, up),
            new(to + right, up),
            new(to + right * 2, up * 2),
            new(from + right * 2, up * 2),
        ]);
        brush.Fill(road, Road.Times(1.04f));
        brush.Canvas.Restore();
        using var way = Brush.Polygon([new(from, 0), new(to, 0), new(to + right, up), new(from + right, up)]);
        brush.Fill(way, Road.Times(0.9f).WithAlpha(110));
    }

    private void DrawDoors(Brush brush, float left, float height)
    {
        var wood = Tones.Parse("#96643a");
        brush.Rect(left - 1, -1, Gate + 2, height + 2, wood.Times(Tone));
        var plank = Gate / 8;
        for (var i = 0; i < 8; i++)
        {
            brush.Rect(left + i * plank, 0, plank - 0.7f, height, wood.Times(Tone * (0.96f + Scatter.At(i, 3) * 0.2f)));
            brush.Rect(left + i * plank + plank - 0.7f, 0, 0.7f, height, wood.Times(0.45f));
        }
        var iron = Tones.Parse("#4c4a54");
        foreach (var at in (ReadOnlySpan<float>)[0.2f, 0.6f])
        {
            brush.Rect(left, height * at, Gate, 2.2f, iron);
            for (var i = 0; i < 8; i++)
                brush.Disc(new SKPoint(left + (i + 0.45f) * plank, height * at + 1.1f), 0.6f, 0.6f, Tones.Parse("#a4a6b4"));
        }
        brush.Rect(left + Gate / 2 - 0.7f, 0, 1.4f, height, iron);
        // The doors stand deep in the arch, which shades their upper and left edges.
        brush.Rect(left, height - 3, Gate, 4, iron.WithAlpha(120));
        brush.Rect(left, 0, 2, height, iron.WithAlpha(110));
    }
}
