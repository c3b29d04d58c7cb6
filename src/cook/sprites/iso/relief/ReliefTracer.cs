using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// Draws a painted mountain as plain shapes, whose edges are smooth and stay sharp at every size. There is one shape for each of a few
/// tones, drawn over those of all darker tones. Parts that are not opaque, such as the shadow on the ground, stay a picture.
/// </summary>
public sealed class ReliefTracer
{
    private const int ToneCount = 18;
    private const int FittingRounds = 7;
    private const int SmoothingRounds = 3;

    // A colour that differs from all tones by more than this gets a tone of its own, if there is enough of it.
    private const int LeastUnlikeness = 20;

    // How many tones may be added for colours that are unlike all others.
    private const int MoreTones = 6;

    // The fraction of the picture that colours must cover to get a tone added.
    private const float LeastPart = 0.003f;

    // A piece of one tone with fewer pixels is not drawn: several in a row would look like a seam.
    private const int LeastPixels = 40;

    // Transparent pixels around the picture, which let each outline close.
    private const int Margin = 2;

    private readonly SKPoint _corner;
    private readonly SKColor[] _pixels;
    private readonly int _width,
        _height;

    // The number of each pixel's tone, from the darkest to the brightest; -1 where the picture is not opaque.
    private readonly int[] _tones;
    private readonly SKColor[] _colours;

    public ReliefTracer(SKBitmap picture)
    {
        // The picture's empty edges are left out.
        var all = picture.Pixels;
        var (left, top, right, bottom) = (picture.Width, picture.Height, 0, 0);
        for (var i = 0; i < all.Length; i++)
            if (all[i].Alpha > 0)
            {
                var (x, y) = (i % picture.Width, i / picture.Width);
                (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x), Math.Max(bottom, y));
            }
        (_corner, _width, _height) = (
            new SKPoint(left - Margin, top - Margin),
            right - left + 1 + 2 * Margin,
            bottom - top + 1 + 2 * Margin
        );
        _pixels = new SKColor[_width * _height];
        for (var y = top; y <= bottom; y++)
            all.AsSpan(left + y * picture.Width, right - left + 1).CopyTo(_pixels.AsSpan(Margin + (y - top + Margin) * _width));
        _colours = FindTones();
        _tones = Array.ConvertAll(_pixels, one => one.Alpha == byte.MaxValue ? Nearest(_colours, one) : -1);
        RemoveSmallPieces();
    }

    /// <summary>Draws the mountain with the picture's upper left corner at the canvas's origin. One pixel becomes one unit.</summary>
    public void Draw(SKCanvas canvas)
    {
        canvas.Translate(_corner);
        using (var soft = PaintSoft())
        using (var image = SKImage.FromBitmap(soft))
            canvas.DrawImage(image, 0, 0, new SKSamplingOptions(SKFilterMode.Linear));
        using var paint = new SKPaint { IsAntialias = true };
        for (var tone = 0; tone < _colours.Length; tone++)
        {
            using var shape = Trace(tone);
            paint.Color = _colours[tone];
            canvas.DrawPath(shape, paint);
        }
    }

    private static int Brightness(SKColor one) => one.Red * 30 + one.Green * 59 + one.Blue * 11;

    private static int Nearest(SKColor[] colours, SKColor one)
    {
        var (nearest, least) = (0, int.MaxValue);
        for (var i = 0; i < colours.Length; i++)
        {
            var distance = Unlikeness(colours[i], one);
            if (distance < least)
                (nearest, least) = (i, distance);
        }
        return nearest;
    }

    // Returns the squared distance between two colours.
    private static int Unlikeness(SKColor one, SKColor other)
    {
        var (red, green, blue) = (one.Red - other.Red, one.Green - other.Green, one.Blue - other.Blue);
        return red * red + green * green + blue * blue;
    }

    // Returns the few colours that are most like those of the whole picture.
    private SKColor[] FindTones()
    {
        var solid = Array.FindAll(_pixels, static one => one.Alpha == byte.MaxValue);
        if (solid.Length == 0)
            return [];
        var some = solid.Where((_, i) => i % 7 == 0).OrderBy(Brightness).ToArray();
        var tones = new SKColor[ToneCount];
        for (var i = 0; i < ToneCount; i++)
            tones[i] = some[(int)((i + 0.5f) / ToneCount * some.Length)];
        FitTones(tones, some);
        // Adds tones for colours that are unlike all others. Without them, a little snow on a summit would be one flat patch.
        while (tones.Length < ToneCount + MoreTones)
        {
            var strays = Array.FindAll(some, one => Unlikeness(tones[Nearest(tones, one)], one) > LeastUnlikeness * LeastUnlikeness);
            if (strays.Length <= some.Length * LeastPart)
                break;
            tones = [.. tones, strays[strays.Length / 2]];
            FitTones(tones, some);
        }
        return [.. tones.Distinct().OrderBy(Brightness)];
    }

    // Moves each tone to the average of the colours that are most like it.
    private static void FitTones(SKColor[] tones, SKColor[] some)
    {
        for (var round = 0; round < FittingRounds; round++)
        {
            var sums = new (long Red, long Green, long Blue, int Count)[tones.Length];
            foreach (var one in some)
            {
                ref var sum = ref sums[Nearest(tones, one)];
                sum = (sum.Red + one.Red, sum.Green + one.Green, sum.Blue + one.Blue, sum.Count + 1);
            }
            for (var i = 0; i < tones.Length; i++)
                if (sums[i] is { Count: > 0 and var count } sum)
                    tones[i] = new SKColor((byte)(sum.Red / count), (byte)(sum.Green / count), (byte)(sum.Blue / count));
        }
    }

    // Gives each piece that is too small the tone of a piece beside it.
    private void RemoveSmallPieces()
    {
        var isKnown = new bool[_tones.Length];
        var piece = new List<int>();
        for (var start = 0; start < _tones.Length; start++)
        {
            if (isKnown[start] || _tones[start] < 0)
                continue;
            isKnown[start] = true;
            piece.Clear();
            piece.Add(start);
            var (tone, other) = (_tones[start], _tones[start]);
            for (var next = 0; next < piece.Count; next++)
                foreach (var way in (ReadOnlySpan<int>)[-1, 1, -_width, _width])
                {
                    var beside = piece[next] + way;
                    if (_tones[beside] >= 0 && _tones[beside] != tone)
                        other = _tones[beside];
                    if (_tones[beside] != tone || isKnown[beside])
                        continue;
                    isKnown[beside] = true;
                    piece.Add(beside);
                }
            if (piece.Count < LeastPixels)
                foreach (var i in piece)
                    _tones[i] = other;
        }
    }

    // Returns the parts of the picture that are not opaque. They reach a little underneath the opaque ones, or a light seam would be left
    // between the two.
    private SKBitmap PaintSoft()
    {
        var soft = Array.ConvertAll(_pixels, static one => one.Alpha == byte.MaxValue ? SKColors.Transparent : one);
        for (var round = 0; round < 3; round++)
        {
            var before = (SKColor[])soft.Clone();
            for (var y = 1; y < _height - 1; y++)
            for (var x = 1; x < _width - 1; x++)
            {
                var i = x + y * _width;
                if (_pixels[i].Alpha < byte.MaxValue || before[i].Alpha > 0)
                    continue;
                foreach (var beside in (ReadOnlySpan<int>)[i - 1, i + 1, i - _width, i + _width])
                    if (before[beside].Alpha > soft[i].Alpha)
                        soft[i] = before[beside];
            }
        }
        return new SKBitmap(_width, _height, SKColorType.Rgba8888, SKAlphaType.Premul) { Pixels = soft };
    }

    // Returns the outline of everything that is at least as bright as `tone`.
    private SKPath Trace(int tone)
    {
        var cover = Cover(tone);
        // The outline crosses squares whose corners are the middles of four pixels. `next` leads from the square's edge on which it enters
        // to the one on which it leaves.
        var next = new Dictionary<int, int>();
        for (var y = 0; y < _height - 1; y++)
        for (var x = 0; x < _width - 1; x++)
        {
            var i = x + y * _width;
            var corners = (IsIn(i) ? 1 : 0) | (IsIn(i + 1) ? 2 : 0) | (IsIn(i + 1 + _width) ? 4 : 0) | (IsIn(i + _width) ? 8 : 0);
            var (up, right, down, left) = (i * 2, (i + 1) * 2 + 1, (i + _width) * 2, i * 2 + 1);
            ReadOnlySpan<(int From, int To)> ways = corners switch
            {
                1 => [(up, left)],
                2 => [(right, up)],
                3 => [(right, left)],
                4 => [(down, right)],
                5 => [(up, left), (down, right)],
                6 => [(down, up)],
                7 => [(down, left)],
                8 => [(left, down)],
                9 => [(up, down)],
                10 => [(right, up), (left, down)],
                11 => [(right, down)],
                12 => [(left, right)],
                13 => [(up, right)],
                14 => [(left, up)],
                _ => [],
            };
            foreach (var (from, to) in ways)
                next[from] = to;
        }
        using var builder = new SKPathBuilder();
        while (next.Count > 0)
        {
            var loop = new List<SKPoint>();
            for (var edge = next.First().Key; next.Remove(edge, out var after); edge = after)
                loop.Add(PlaceOf(edge));
            for (var round = 0; round < SmoothingRounds; round++)
                loop = Smooth(loop);
            if (loop.Count > 4)
                builder.AddPoly([.. loop], true);
        }
        var path = builder.Detach();
        path.FillType = SKPathFillType.EvenOdd;
        return path;

        bool IsIn(int i) => cover[i] >= 0.5f;

        // Returns the point at which the outline crosses an edge. An edge with an even number runs from its pixel to the right, one with an
        // odd number down.
        SKPoint PlaceOf(int edge)
        {
            var (i, isDown) = (edge / 2, edge % 2 == 1);
            var (from, to) = (cover[i], cover[isDown ? i + _width : i + 1]);
            var part = (0.5f - from) / (to - from);
            return new SKPoint(i % _width + 0.5f + (isDown ? 0 : part), i / _width + 0.5f + (isDown ? part : 0));
        }
    }

    private static List<SKPoint> Smooth(List<SKPoint> loop)
    {
        var smooth = new List<SKPoint>(loop.Count);
        for (var i = 0; i < loop.Count; i++)
        {
            var (before, here, after) = (loop[(i + loop.Count - 1) % loop.Count], loop[i], loop[(i + 1) % loop.Count]);
            smooth.Add(new SKPoint((before.X + here.X * 2 + after.X) / 4, (before.Y + here.Y * 2 + after.Y) / 4));
        }
        return smooth;
    }

    // Returns how much of each pixel is at least as bright as `tone`, from 0 to 1, slightly blurred. The outline then does not follow the
    // pixels' corners.
    private float[] Cover(int tone)
    {
        var cover = new float[_tones.Length];
        for (var y = 1; y < _height - 1; y++)
        for (var x = 1; x < _width - 1; x++)
        {
            var i = x + y * _width;
            var sum = 0;
            for (var dy = -1; dy <= 1; dy++)
            for (var dx = -1; dx <= 1; dx++)
                if (_tones[i + dx + dy * _width] >= tone)
                    sum += (2 - dx * dx) * (2 - dy * dy);
            cover[i] = sum / 16f;
        }
        return cover;
    }
}
