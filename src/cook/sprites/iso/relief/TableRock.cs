using System.Numerics;
using Engine;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// The rock of a mesa. Its walls are large planes under a pale cap, which slanting cracks part; on its tops there is blown sand, and their rims
/// catch the sun.
/// </summary>
public sealed class TableRock(Relief relief, float fineness, SKColor rock, SKColor sand, float ledge)
{
    // What falls by less than this with each unit is a top.
    private const float Flat = 0.9f;

    // Units from a top's edge that the sun makes bright, and that it makes a little brighter.
    private const float Rim = 1.1f,
        Slope = 5;

    // How far a crack in a wall leans aside with each unit up, units from one to the next, and its part of the wall.
    private const float CrackLean = 0.55f,
        CrackSpacing = 17,
        CrackWidth = 0.03f;

    /// <param name="tone">By the sun and by what throws a shadow on it.</param>
    public SKColor ColourAt(int x, int y, float height, Vector2 fall, float tone)
    {
        var place = relief.PlaceOf(x, y);
        return fall.Length() < Flat && height > relief[x, y] - 1 ? TopAt(x, y, place, tone) : WallAt(place, height, tone);
    }

    private SKColor TopAt(int x, int y, Vector2 place, float tone)
    {
        var drift = Noise.At(place / new Vector2(14, 7), 23) + Noise.At(place / 4, 24) * 0.25f;
        var blown = drift switch
        {
            > 0.72f => 0.85f,
            > 0.52f => 0.5f,
            _ => 0.24f,
        };
        return rock.Mix(sand, blown).Lit(tone * SunOnRim(x, y));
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
        // A pale cap lies on each wall.
        var within = height / ledge - MathF.Floor(height / ledge) + 0.05f * Noise.Swing(place, 24, 25);
        return rock.Mix(sand, within > 0.84f ? 0.36f : 0).Lit(tone * CrackAt(place, height));
    }

    // Dark, with a sunlit edge beside it. Each leans the other way than its neighbour, and bends a little.
    private static float CrackAt(Vector2 place, float height)
    {
        var across = place.X + Noise.Swing(new Vector2(place.X, height * 3), 26, 26) * 4;
        var at = new Vector2((across + height * CrackLean) / CrackSpacing, height / 60);
        var away = Noise.At(at, 27) - 0.5f;
        return away switch
        {
            > 0 and < CrackWidth => 0.62f,
            < 0 and > -CrackWidth => 1.1f,
            _ => 1,
        };
    }
}
