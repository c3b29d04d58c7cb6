using System.Numerics;
using Engine;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// Paints heaps of cumulus cloud, made of billows that grow on larger billows, with light from the upper left. Clouds lower in the picture
/// stand in front, and throw a soft shade on those behind. What leaves the picture at one edge comes in at the other.
/// </summary>
/// <param name="fineness">Pixels per unit in the picture.</param>
public sealed class CloudPainter(int width, int height, float fineness, int seed)
{
    // How much the light on a billow depends on its own shape, on that of the billow it grows on, and on that of the next larger one.
    private static readonly float[] LightShares = [0.4f, 0.34f, 0.26f];

    // How many smaller billows grow on the upper side of a billow.
    private const int BillowsOnTop = 11;

    // The least size of a billow on another one's upper side, as a fraction of the larger billow's size.
    private const float SmallestOnTop = 0.3f;

    // The greatest size of a billow on another one's upper side, as a fraction of the larger billow's size.
    private const float LargestOnTop = 0.52f;

    // How far the middle of a billow on the upper side is from the larger billow's middle, as a fraction of the larger billow's radius.
    private const float DistanceOnTop = 0.74f;

    // How many smaller billows grow on the side of a billow that faces the viewer.
    private const int BillowsOnFace = 2;

    // The least size of a billow on the side that faces the viewer, as a fraction of the larger billow's size.
    private const float SmallestOnFace = 0.2f;

    // The greatest size of a billow on the side that faces the viewer, as a fraction of the larger billow's size.
    private const float LargestOnFace = 0.42f;

    // The least radius of a billow, in units. Smaller ones would look like grit.
    private const float LeastRadius = 6;

    // How much nearer to the viewer a cloud is for each unit that it stands lower in the picture.
    private const float Nearness = 0.55f;

    // Creases between billows are smoothed over this many units.
    private const float SmoothingReach = 5;

    // In a single cloud, which is shown larger, creases are smoothed over this many units.
    private const float SmoothingReachAlone = 3;

    // A step in depth that is larger than this, in units, is the edge of a cloud and is not smoothed.
    private const float LeastDepthOfEdge = 1.6f;

    // How much less light falls on a heap of clouds for each unit that it lies behind the others.
    private const float ShadePerUnit = 0.0045f;

    private static readonly Vector3 ToSun = Vector3.Normalize(new Vector3(-0.5f, -0.78f, 0.42f));

    // The colours of the clouds, from a dark blue-grey to a warm white. `Light` is how much sunlight each needs.
    private static readonly (float Light, SKColor Colour)[] Tones =
    [
        (-0.45f, Iso.Tones.Parse("#94a6ca")),
        (-0.1f, Iso.Tones.Parse("#b4c2de")),
        (0.2f, Iso.Tones.Parse("#d4dcf0")),
        (0.48f, Iso.Tones.Parse("#efeffd")),
        (0.74f, Iso.Tones.Parse("#fffdf6")),
    ];

    // The range of sunlight over which one colour changes into the next.
    private const float ColourBlend = 0.14f;

    // When the clouds open, their light tops stay longest. The light is blurred over this many units, so that the tops are round.
    private const float BlurReach = 8;

    // How much the blurred light decides how long a cloud stays, from 0 to 1. The rest depends on the light itself.
    private const float BlurredShare = 0.6f;

    // The brightness of a cloud is the green in its colour, which runs from `LeastGreen` to `MostGreen`.
    private const float LeastGreen = 0.65f;
    private const float MostGreen = 1;

    /// <summary>
    /// True for a single cloud, around which the picture is transparent. In a sea of clouds, a pixel's alpha says how long its cloud stays
    /// while the sea opens (`DrawEffect.Clouds`).
    /// </summary>
    public bool IsAlone { get; init; }

    private readonly Random _chance = new(seed);
    private readonly float[] _depths = NewDepths(width * height);
    private float[] _lights = new float[width * height];
    private float _sunk;

    private readonly record struct Billow(Vector3 Centre, float Radius);

    /// <summary>
    /// Adds a heap of clouds. `foot` is the middle of its lower edge. The heap lies `sunk` units behind the others, in their shade.
    /// </summary>
    public void AddHeap(Vector2 foot, float across, float tall, float sunk = 0)
    {
        _sunk = sunk;
        var count = 5 + _chance.Next(3);
        for (var i = 0; i < count; i++)
        {
            // Billows rise high in the middle of the heap, and are low at both ends.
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
            SetAlpha(pixels);
        return new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul) { Pixels = pixels };
    }

    private void SetAlpha(SKColor[] pixels)
    {
        var stays = Array.ConvertAll(
            pixels,
            static pixel => Math.Clamp((pixel.Green / 255f - LeastGreen) / (MostGreen - LeastGreen), 0, 1)
        );
        var round = Blur(Blur(stays, across: 1, down: 0), across: 0, down: 1);
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = pixels[i].WithAlpha((byte)(127.5f + 127.5f * float.Lerp(stays[i], round[i], BlurredShare)));
    }

    private static float[] NewDepths(int count)
    {
        var depths = new float[count];
        Array.Fill(depths, float.MinValue);
        return depths;
    }

    private float Swing(float most) => (_chance.NextSingle() * 2 - 1) * most;

    // Adds a billow and smaller ones that grow on it. `below` are the larger billows on which this one grows.
    private void Add(Billow billow, Billow[] below, float foot)
    {
        Billow[] all = [billow, .. below];
        PaintBillow(all, foot);
        if (all.Length == LightShares.Length)
            return;
        var turn = Swing(0.3f);
        for (var i = 0; i < BillowsOnTop; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) / BillowsOnTop * MathF.Tau * 0.78f + MathF.PI * 0.86f + turn + Swing(0.15f));
            var size = billow.Radius * float.Lerp(SmallestOnTop, LargestOnTop, _chance.NextSingle());
            if (size < LeastRadius)
                continue;
            var sits = DistanceOnTop + Swing(0.14f);
            var centre = billow.Centre + new Vector3(cos * sits, sin * sits, 0.35f + Swing(0.2f)) * billow.Radius;
            Add(new Billow(centre, size), all, foot);
        }
        for (var i = 0; i < BillowsOnFace; i++)
        {
            var (sin, cos) = MathF.SinCos(_chance.NextSingle() * MathF.Tau);
            var part = float.Lerp(SmallestOnFace, LargestOnFace, _chance.NextSingle());
            if (billow.Radius * part < LeastRadius)
                continue;
            var sits = 0.25f + 0.4f * _chance.NextSingle();
            var rise = MathF.Sqrt(1 - sits * sits) - part * 0.35f;
            Add(new Billow(billow.Centre + new Vector3(cos * sits, sin * sits, rise) * billow.Radius, billow.Radius * part), all, foot);
        }
    }

    private void PaintBillow(Billow[] all, float foot)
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
            // A heap with a lower foot is nearer. Its foot is measured from the pixel's own row, since a picture that repeats has no first
            // row.
            var depth = centre.Z + radius * MathF.Sqrt(rise) + (foot - at.Y) * Nearness - _sunk;
            if (depth <= _depths[place])
                continue;
            _depths[place] = depth;
            _lights[place] = LightAt(all, at) - _sunk * ShadePerUnit;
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
            light += LightShares[i] * Vector3.Dot(normal, ToSun);
            whole += LightShares[i];
        }
        return light / whole;
    }

    private float[] Smooth(int across, int down)
    {
        var smooth = new float[_lights.Length];
        var reach = (int)((IsAlone ? SmoothingReachAlone : SmoothingReach) * fineness);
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
                        if (
                            MathF.Abs(_depths[other] - _depths[place] + away * down * Nearness)
                            > LeastDepthOfEdge + MathF.Abs(away) * 0.45f
                        )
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
        var reach = (int)(BlurReach * fineness);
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
        // Clouds in front, which are lower in the picture, throw their shade on this pixel.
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
            colour = colour.Mix(Tones[i].Colour, Math.Clamp((light - Tones[i].Light) / ColourBlend + 0.5f, 0, 1));
        return colour;
    }
}
