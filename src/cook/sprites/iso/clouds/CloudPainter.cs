using System.Numerics;
using Engine;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// Paints heaps of cumulus cloud as billows upon billows, lit from the upper left. What lies lower in the picture stands in front, and
/// throws a soft shade on what is behind it. What leaves one edge comes in at the other. The alpha is meant for `DrawEffect.Clouds`.
/// </summary>
/// <param name="fineness">Pixels of the picture to a unit.</param>
public sealed class CloudPainter(int width, int height, float fineness, int seed)
{
    // How much of a billow's shade comes from itself, from the one that it grows on, and from that one's own.
    private static readonly float[] Shares = [0.4f, 0.34f, 0.26f];

    // How many billows grow on another, how large they are against it at least and at most, and how far from its middle they sit.
    private const int Most = 11;
    private const float Smallest = 0.3f;
    private const float Largest = 0.52f;
    private const float Sitting = 0.74f;

    // So many more sit on its face, each of so much of its size.
    private const int OnFace = 2;
    private const float SmallestOnFace = 0.2f;
    private const float LargestOnFace = 0.42f;

    // Units: smaller billows would look like grit.
    private const float Least = 6;

    // What stands lower by one unit is nearer by so much.
    private const float Nearness = 0.55f;

    // Creases between billows that grow into one another are smoothed over so many units, less in a cloud that is seen large; a step in depth larger
    // than this is an edge and stays.
    private const float Smoothing = 5;
    private const float SmoothingAlone = 3;
    private const float Edge = 1.6f;

    // How much less light falls on a heap for each unit that it lies deeper.
    private const float Gloom = 0.0045f;

    private static readonly Vector3 ToSun = Vector3.Normalize(new Vector3(-0.5f, -0.78f, 0.42f));

    // From the darkest on, blue-grey below and warm above: how much of the sun there must be, and the colour then.
    private static readonly (float Light, SKColor Colour)[] Tones =
    [
        (-0.45f, Iso.Tones.Parse("#94a6ca")),
        (-0.1f, Iso.Tones.Parse("#b4c2de")),
        (0.2f, Iso.Tones.Parse("#d4dcf0")),
        (0.48f, Iso.Tones.Parse("#efeffd")),
        (0.74f, Iso.Tones.Parse("#fffdf6")),
    ];

    // The width of a step from one tone to the next, in parts of the light.
    private const float Softness = 0.14f;

    // Where clouds end, light tops stay longest. They do so in round shapes: most of it is the light within so many units.
    private const float Rounding = 8;
    private const float Roundness = 0.6f;

    // The least and the most green that the tones have.
    private const float Hollow = 0.65f;
    private const float Top = 1;

    /// <summary>There is nothing around a cloud on its own, and it is as solid as it is drawn.</summary>
    public bool IsAlone { get; init; }

    private readonly Random _chance = new(seed);
    private readonly float[] _depths = NewDepths(width * height);
    private float[] _lights = new float[width * height];
    private float _sunk;

    private readonly record struct Billow(Vector3 Centre, float Radius);

    /// <summary>Adds a heap whose foot has its middle there. One that is `sunk` lies so many units deeper than the others, in their shade.</summary>
    public void AddHeap(Vector2 foot, float across, float tall, float sunk = 0)
    {
        _sunk = sunk;
        var count = 5 + _chance.Next(3);
        for (var i = 0; i < count; i++)
        {
            // High in the middle, low at both ends.
            var side = (i + 0.5f) / count * 2 - 1 + Swing(0.12f);
            var dome = MathF.Sqrt(MathF.Max(1 - side * side, 0.12f));
            var radius = across * (0.13f + 0.12f * dome) * (1 + Swing(0.18f));
            var rise = tall * dome * (0.35f + 0.65f * _chance.NextSingle());
            var centre = foot + new Vector2(side * (across / 2 - radius), -rise - radius * 0.4f);
            Add(new Billow(new(centre, (foot.Y - centre.Y) * -0.2f), radius), [], foot.Y);
        }
    }

    public SKBitmap Paint()
    {
        _lights = Smooth(across: 1, down: 0);
        _lights = Smooth(across: 0, down: 1);
        var pixels = new SKColor[width * height];
        Parallel.For(
            0,
            height,
            y =>
            {
                for (var x = 0; x < width; x++)
                    pixels[x + y * width] = ColourAt(x, y);
            }
        );
        if (!IsAlone)
            MarkWhatStays(pixels);
        return new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul) { Pixels = pixels };
    }

    private void MarkWhatStays(SKColor[] pixels)
    {
        var stays = Array.ConvertAll(pixels, static pixel => Math.Clamp((pixel.Green / 255f - Hollow) / (Top - Hollow), 0, 1));
        var round = Blur(Blur(stays, across: 1, down: 0), across: 0, down: 1);
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = pixels[i].WithAlpha((byte)(127.5f + 127.5f * float.Lerp(stays[i], round[i], Roundness)));
    }

    private static float[] NewDepths(int count)
    {
        var depths = new float[count];
        Array.Fill(depths, float.MinValue);
        return depths;
    }

    private float Swing(float most) => (_chance.NextSingle() * 2 - 1) * most;

    // Smaller ones grow on its upper side, and a few on its face.
    private void Add(Billow billow, Billow[] below, float foot)
    {
        Billow[] all = [billow, .. below];
        Splat(all, foot);
        if (all.Length == Shares.Length)
            return;
        var turn = Swing(0.3f);
        for (var i = 0; i < Most; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) / Most * MathF.Tau * 0.78f + MathF.PI * 0.86f + turn + Swing(0.15f));
            var size = billow.Radius * float.Lerp(Smallest, Largest, _chance.NextSingle());
            if (size < Least)
                continue;
            var sits = Sitting + Swing(0.14f);
            var centre = billow.Centre + new Vector3(cos * sits, sin * sits, 0.35f + Swing(0.2f)) * billow.Radius;
            Add(new Billow(centre, size), all, foot);
        }
        for (var i = 0; i < OnFace; i++)
        {
            var (sin, cos) = MathF.SinCos(_chance.NextSingle() * MathF.Tau);
            var part = float.Lerp(SmallestOnFace, LargestOnFace, _chance.NextSingle());
            if (billow.Radius * part < Least)
                continue;
            var sits = 0.25f + 0.4f * _chance.NextSingle();
            var rise = MathF.Sqrt(1 - sits * sits) - part * 0.35f;
            Add(new Billow(billow.Centre + new Vector3(cos * sits, sin * sits, rise) * billow.Radius, billow.Radius * part), all, foot);
        }
    }

    private void Splat(Billow[] all, float foot)
    {
        var (centre, radius) = (all[0].Centre, all[0].Radius);
        var (low, high) = ((centre.AsVector2() - new Vector2(radius)) * fineness, (centre.AsVector2() + new Vector2(radius)) * fineness);
        for (var y = (int)MathF.Floor(low.Y); y <= high.Y; y++)
        for (var x = (int)MathF.Floor(low.X); x <= high.X; x++)
        {
            var at = new Vector2(x + 0.5f, y + 0.5f) / fineness;
            var rise = 1 - Vector2.DistanceSquared(at, centre.AsVector2()) / (radius * radius);
            var place = PlaceOf(x, y);
            if (rise <= 0)
                continue;
            // Against the pixel's own row, so that a picture that repeats has no first row.
            var depth = centre.Z + radius * MathF.Sqrt(rise) + (foot - at.Y) * Nearness - _sunk;
            if (depth <= _depths[place])
                continue;
            _depths[place] = depth;
            _lights[place] = LightAt(all, at) - _sunk * Gloom;
        }
    }

    private static float LightAt(Billow[] all, Vector2 place)
    {
        var (light, whole) = (0f, 0f);
        for (var i = 0; i < all.Length; i++)
        {
            var lean = (place - all[i].Centre.AsVector2()) / all[i].Radius;
            if (lean.Length() > 0.98f)
                lean *= 0.98f / lean.Length();
            var normal = new Vector3(lean, MathF.Sqrt(1 - lean.LengthSquared()));
            light += Shares[i] * Vector3.Dot(normal, ToSun);
            whole += Shares[i];
        }
        return light / whole;
    }

    private float[] Smooth(int across, int down)
    {
        var smooth = new float[_lights.Length];
        var reach = (int)((IsAlone ? SmoothingAlone : Smoothing) * fineness);
        Parallel.For(
            0,
            height,
            y =>
            {
                for (var x = 0; x < width; x++)
                {
                    var place = x + y * width;
                    var (sum, count) = (0f, 0);
                    for (var step = -reach; step <= reach; step++)
                    {
                        var other = PlaceOf(x + step * across, y + step * down);
                        var away = step / fineness;
                        if (MathF.Abs(_depths[other] - _depths[place] + away * down * Nearness) > Edge + MathF.Abs(away) * 0.45f)
                            continue;
                        sum += _lights[other];
                        count++;
                    }
                    smooth[place] = count > 0 ? sum / count : 0;
                }
            }
        );
        return smooth;
    }

    private float[] Blur(float[] values, int across, int down)
    {
        var blurred = new float[values.Length];
        var reach = (int)(Rounding * fineness);
        Parallel.For(
            0,
            height,
            y =>
            {
                for (var x = 0; x < width; x++)
                for (var step = -reach; step <= reach; step++)
                {
                    var weight = (reach + 1 - Math.Abs(step)) / ((reach + 1f) * (reach + 1));
                    blurred[x + y * width] += values[PlaceOf(x + step * across, y + step * down)] * weight;
                }
            }
        );
        return blurred;
    }

    private int PlaceOf(int x, int y) => (x % width + width) % width + (y % height + height) % height * width;

    private SKColor ColourAt(int x, int y)
    {
        var place = x + y * width;
        if (_depths[place] == float.MinValue)
            return IsAlone ? SKColors.Transparent : Tones[0].Colour;
        // What stands in front throws its shade up the picture.
        var hidden = 0f;
        foreach (var (right, down) in (ReadOnlySpan<(int, int)>)[(0, 5), (-4, 9), (3, 14), (-2, 22), (6, 30)])
        {
            var other = PlaceOf(x + (int)(right * fineness), y + (int)(down * fineness));
            hidden += Math.Clamp((_depths[other] - _depths[place] - down * 0.4f) / 26, 0, 1) / 5;
        }
        return Tone(_lights[place] - hidden * 0.75f);
    }

    private static SKColor Tone(float light)
    {
        var colour = Tones[0].Colour;
        for (var i = 1; i < Tones.Length; i++)
            colour = colour.Mix(Tones[i].Colour, Math.Clamp((light - Tones[i].Light) / Softness + 0.5f, 0, 1));
        return colour;
    }
}
