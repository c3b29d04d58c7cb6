using System.Numerics;
using Engine;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// The rock of a mesa. Its walls lie in a few soft layers, which dark streaks and clefts break from above; on its tops there is blown sand,
/// cracks run through them, and their rims catch the sun.
/// </summary>
public sealed class TableRock(Relief relief, float fineness, SKColor rock, SKColor sand, float layers)
{
    // What falls by less than this with each unit is a top.
    private const float Flat = 0.9f;

    // Units from a top's edge that the sun makes bright, and that it makes a little brighter.
    private const float Rim = 1.1f,
        Slope = 5;

    // A cleft's part of the land, how far it draws a wall in, and units from one to the next.
    private const float CleftWidth = 0.075f,
        CleftDepth = 13,
        CleftSpacing = 15;

    /// <summary>How much lower the ground is in a cleft.</summary>
    public static float CleftAt(Vector2 place, int seed)
    {
        var away = MathF.Abs(Noise.At(place / CleftSpacing, seed + 2) - 0.5f) / CleftWidth;
        return CleftDepth * Math.Clamp(1.4f - away, 0, 1);
    }

    /// <param name="tone">By the sun and by what throws a shadow on it.</param>
    public SKColor ColourAt(int x, int y, float height, Vector2 fall, float tone)
    {
        var place = relief.PlaceOf(x, y);
        return fall.Length() < Flat && height > relief[x, y] - 1 ? TopAt(x, y, place, tone) : WallAt(place, height, tone);
    }

    private SKColor TopAt(int x, int y, Vector2 place, float tone)
    {
        var crack = MathF.Abs(Noise.At(place / 9, 21) - 0.5f) + MathF.Abs(Noise.At(place / 2.5f, 22) - 0.5f) * 0.08f;
        if (crack < 0.022f)
            return rock.Lit(tone * 0.72f);
        var drift = Noise.At(place / new Vector2(14, 7), 23) + Noise.At(place / 4, 24) * 0.25f;
        var colour = rock.Mix(
            sand,
            drift > 0.72f ? 0.85f
                : drift > 0.52f ? 0.5f
                : 0.24f
        );
        return colour.Lit(tone * SunOnRim(x, y));
    }

    // The sun stands on the left.
    private float SunOnRim(int x, int y)
    {
        var top = relief[x, y];
        if (relief[x - (int)(Rim * fineness), y] < top - 3)
            return 1.3f;
        return relief[x - (int)(Slope * fineness), y] < top - 3 ? 1.12f : 1;
    }

    private SKColor WallAt(Vector2 place, float height, float tone)
    {
        var layer = (height + Noise.Swing(place, 24, 25) * layers * 0.4f) / layers;
        var colour = rock.Mix(sand, Scatter.At((int)layer, 4) * 0.26f);
        // Streaks run down from the rim above, in groups.
        var streak = Noise.At(new Vector2(place.X / 1.7f, height / 34), 26) * 0.7f + Noise.At(new Vector2(place.X / 6, 0), 27) * 0.5f;
        return colour.Lit(
            tone
                * (
                    streak > 0.72f ? 0.8f
                    : streak < 0.4f ? 1.08f
                    : 1
                )
        );
    }
}
