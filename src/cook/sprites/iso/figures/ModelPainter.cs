using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>Paints a model's surfaces in flat tones, with a firm line around the whole and fine ones where its parts meet.</summary>
public sealed class ModelPainter
{
    // Pixels per unit while the figure is painted. The finished picture has half as many.
    private const float PaintedPixels = 6.4f;

    // Pixels per unit in a finished picture that is not enlarged.
    public const float UsualPoints = PaintedPixels / 2;

    // The width of the line around the figure, in units to each side.
    private const float Outer = 0.85f;

    // The width of the lines within the figure, in units to each side.
    private const float Inner = 0.3f;

    // How far one surface must stand in front of another of the same part, in units, for a line between them.
    private const float LeastStep = 2.6f;

    // How far to the upper left of a point something may be to throw its shadow on the point, in units.
    private const float ShadeReach = 1.9f;

    // The least distance in depth between a point and what throws a shadow on it, in units.
    private const float LeastGap = 1.1f;

    // The greatest distance in depth between a point and what throws a shadow on it, in units.
    private const float LargestGap = 9;

    // The tone of a shaded side, as a factor of its colour.
    public const float Dark = 0.72f;

    // The tone of a side that faces the sun, as a factor of its colour.
    private const float Light = 1.13f;

    private static readonly Vector3 Sun = Vector3.Normalize(new Vector3(-0.52f, 0.7f, -0.5f));

    private readonly List<Surface> _surfaces,
        _below;
    private readonly float _scale,
        _outer,
        _inner;
    private readonly int _wide,
        _high;
    private readonly Vector2 _corner;
    private readonly int[] _parts,
        _around;
    private readonly float[] _depths;
    private readonly Vector3[] _normals;
    private readonly SKColor[] _colours;
    private readonly float[] _shades;

    // True where other pieces lie below the one that is drawn. The line around the drawn piece is a fine one there.
    private readonly bool[] _isOverOthers;

    /// <summary>
    /// Prepares a picture of `surfaces`. When only one of the figure's pieces is drawn, `below` are the surfaces of the pieces that it lies
    /// over. These are not drawn, but the drawn piece is left out where they are nearer to the viewer.
    /// </summary>
    public ModelPainter(List<Surface> surfaces, List<Surface> below, float zoom, float lines, float bold)
    {
        (_surfaces, _below, _scale) = (surfaces, below, PaintedPixels * zoom);
        (_outer, _inner) = (Outer * lines * bold, Inner * lines);
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var surface in surfaces)
            (low, high) = (Vector2.Min(low, surface.Low), Vector2.Max(high, surface.High));
        _corner = new Vector2(low.X, high.Y) + new Vector2(-_outer - 1, _outer + 1);
        _wide = ((int)((high.X - low.X + 2 * _outer + 2) * _scale) + 2) & ~1;
        _high = ((int)((high.Y - low.Y + 2 * _outer + 2) * _scale) + 2) & ~1;
        _around = FindAround((int)(_scale * 0.7f), _wide);
        _parts = new int[_wide * _high];
        _depths = new float[_wide * _high];
        _normals = new Vector3[_wide * _high];
        _colours = new SKColor[_wide * _high];
        _shades = new float[_wide * _high];
        _isOverOthers = new bool[_wide * _high];
        Array.Fill(_parts, -1);
        Array.Fill(_depths, float.MaxValue);
    }

    public void Draw(SKCanvas canvas)
    {
        foreach (var surface in _surfaces)
            Meet(surface, isBelow: false);
        foreach (var surface in _below)
            Meet(surface, isBelow: true);
        using var image = ToImage();
        var place = SKRect.Create(_corner.X, -_corner.Y, _wide / _scale, _high / _scale);
        canvas.DrawImage(image, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    private void Meet(Surface surface, bool isBelow)
    {
        var left = Math.Max(0, (int)((surface.Low.X - _corner.X) * _scale));
        var right = Math.Min(_wide - 1, (int)((surface.High.X - _corner.X) * _scale) + 1);
        var top = Math.Max(0, (int)((_corner.Y - surface.High.Y) * _scale));
        var bottom = Math.Min(_high - 1, (int)((_corner.Y - surface.Low.Y) * _scale) + 1);
        for (var row = top; row <= bottom; row++)
        for (var column = left; column <= right; column++)
        {
            var (x, y) = (_corner.X + (column + 0.5f) / _scale, _corner.Y - (row + 0.5f) / _scale);
            var at = row * _wide + column;
            if (!surface.Meet(x, y, out var depth, out var normal, out var own))
                continue;
            _isOverOthers[at] |= isBelow;
            if (depth >= _depths[at])
                continue;
            if (isBelow)
            {
                _parts[at] = -1;
                continue;
            }
            (_depths[at], _normals[at], _parts[at]) = (depth, normal, surface.Part);
            (_colours[at], _shades[at]) = (surface.Colour(own), surface.Shade);
        }
    }

    // Returns the picture at half its size. Each of its pixels is the average of four.
    private SKImage ToImage()
    {
        var (inner, outer) = (new float[_parts.Length], new float[_parts.Length]);
        DrawLines(inner, outer);
        var (wide, high) = (_wide / 2, _high / 2);
        var pixels = new byte[wide * high * 4];
        for (var row = 0; row < _high; row += 2)
        for (var column = 0; column < _wide; column += 2)
        {
            var sum = (Shown(row, column) + Shown(row, column + 1) + Shown(row + 1, column) + Shown(row + 1, column + 1)) / 4;
            var to = (row / 2 * wide + column / 2) * 4;
            for (var i = 0; i < 4; i++)
                pixels[to + i] = (byte)MathF.Round(sum[i]);
        }
        return SKImage.FromPixelCopy(new SKImageInfo(wide, high, SKColorType.Rgba8888, SKAlphaType.Premul), pixels);

        Vector4 Shown(int row, int column)
        {
            var at = row * _wide + column;
            if (_parts[at] < 0)
                return Premultiplied(Tones.Outline, _isOverOthers[at] ? inner[at] : outer[at]);
            var colour = _colours[at].Lit(ToneOf(row, column));
            return Premultiplied(inner[at] > 0 ? colour.Mix(colour.Edge(), inner[at]) : colour, 1);
        }
    }

    private static Vector4 Premultiplied(SKColor colour, float alpha) =>
        new Vector4(colour.Red * alpha, colour.Green * alpha, colour.Blue * alpha, 255 * alpha);

    private float ToneOf(int row, int column)
    {
        var at = row * _wide + column;
        var light = Vector3.Dot(SmoothNormal(at), Sun);
        if (light > 0.05f && IsShaded(row, column))
            light = 0;
        return light > 0.8f ? Light
            : light > 0.12f ? 1
            : _shades[at];
    }

    // Returns the direction of a surface, averaged with those around it in the same part, so that the light runs evenly from limb to limb.
    // The picture has a margin, so that no place around a part is missing.
    private Vector3 SmoothNormal(int at)
    {
        var sum = _normals[at] * 2;
        var (part, depth) = (_parts[at], _depths[at]);
        foreach (var way in _around)
        {
            var other = at + way;
            if (_parts[other] == part && MathF.Abs(_depths[other] - depth) < LeastStep)
                sum += _normals[other];
        }
        return Vector3.Normalize(sum);
    }

    // Returns the steps from a pixel to those around it, in two rings.
    private static int[] FindAround(int reach, int wide)
    {
        (int X, int Y)[] sides = [(1, 0), (1, 1), (0, 1), (-1, 1), (-1, 0), (-1, -1), (0, -1), (1, -1)];
        return [.. from ring in new[] { 1, 2 } from side in sides select side.Y * reach * ring / 2 * wide + side.X * reach * ring / 2];
    }

    private bool IsShaded(int row, int column)
    {
        var at = row * _wide + column;
        for (var i = 1; i < 4; i++)
        {
            var reach = (int)(_scale * ShadeReach * i / 3);
            var (y, x) = (row - reach, column - reach * 2 / 3);
            if (x < 0 || y < 0)
                return false;
            var other = y * _wide + x;
            var gap = _depths[at] - _depths[other];
            if (_parts[other] >= 0 && _parts[other] != _parts[at] && gap > LeastGap && gap < LargestGap)
                return true;
        }
        return false;
    }

    private void DrawLines(float[] inner, float[] outer)
    {
        var (fine, firm) = (Pen(_inner * _scale), Pen(_outer * _scale));
        for (var row = 1; row < _high - 1; row++)
        for (var column = 1; column < _wide - 1; column++)
        {
            var at = row * _wide + column;
            if (_parts[at] < 0)
                continue;
            var isRim = _parts[at - 1] < 0 || _parts[at + 1] < 0 || _parts[at - _wide] < 0 || _parts[at + _wide] < 0;
            if (isRim)
                Stamp(outer, firm, row, column);
            if (isRim || IsEdge(at, at + 1) || IsEdge(at, at + _wide))
                Stamp(inner, fine, row, column);
        }
    }

    private bool IsEdge(int one, int other) =>
        _parts[other] >= 0 && (_parts[one] != _parts[other] || MathF.Abs(_depths[one] - _depths[other]) > LeastStep);

    private static (int X, int Y, float Strength)[] Pen(float radius)
    {
        var spots = new List<(int, int, float)>();
        var reach = (int)MathF.Ceiling(radius);
        for (var y = -reach; y <= reach; y++)
        for (var x = -reach; x <= reach; x++)
            if (Math.Clamp(radius + 0.5f - MathF.Sqrt(x * x + y * y), 0, 1) is > 0 and var strength)
                spots.Add((x, y, strength));
        return [.. spots];
    }

    private void Stamp(float[] lines, (int X, int Y, float Strength)[] pen, int row, int column)
    {
        foreach (var (x, y, strength) in pen)
        {
            var (toRow, toColumn) = (row + y, column + x);
            if (toRow < 0 || toColumn < 0 || toRow >= _high || toColumn >= _wide)
                continue;
            ref var spot = ref lines[toRow * _wide + toColumn];
            spot = MathF.Max(spot, strength);
        }
    }
}
