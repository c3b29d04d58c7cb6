using System.Numerics;
using Engine;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// The rock of a mesa. Its walls are layers of many floods under a pale cap, with hollows that the rain has washed; sand lies on its tops, and
/// their rims catch the sun.
/// </summary>
public sealed class TableRock(Relief relief, float fineness, SKColor rock, SKColor sand, float ledge)
{
    // What falls by less than this with each unit is a top, and so is a hump that is lower than a wall.
    private const float Flat = 2;
    private const float LeastWall = 10;
    private const float Around = 5;

    // Units from a top's edge that the sun makes bright, and that it makes a little brighter.
    private const float Rim = 1.1f;
    private const float Slope = 5;

    // Units of height of a layer, how far it sinks and rises along the wall, and the units in which it does.
    private const float Layer = 3.4f;
    private const float LayerSwing = 1.6f;
    private const float LayerBend = 26;

    // Units from one hollow that the rain has washed into a wall to the next, and how deep the shade in it is.
    private const float Gully = 5.5f;
    private const float GullyShade = 0.83f;

    /// <param name="tone">By the sun and by what throws a shadow on it.</param>
    public SKColor ColourAt(int x, int y, float height, Vector2 fall, float tone)
    {
        var place = relief.PlaceOf(x, y);
        return IsWall(x, y, fall) ? WallAt(place, height, tone) : TopAt(x, y, place, tone);
    }

    public bool IsWall(int x, int y, Vector2 fall)
    {
        if (fall.Length() < Flat)
            return false;
        var reach = (int)(Around * fineness);
        var (left, right, near, far) = (relief[x - reach, y], relief[x + reach, y], relief[x, y - reach], relief[x, y + reach]);
        return MathF.Max(MathF.Max(left, right), MathF.Max(near, far)) - MathF.Min(MathF.Min(left, right), MathF.Min(near, far))
            > LeastWall;
    }

    private SKColor TopAt(int x, int y, Vector2 place, float tone)
    {
        var blown = Noise.At(place / new Vector2(17, 8), 23) switch
        {
            > 0.6f => 0.9f,
            > 0.4f => 0.74f,
            _ => 0.6f,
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
        if (height / ledge - MathF.Floor(height / ledge) > 0.86f)
            return rock.Mix(sand, 0.45f).Lit(tone);
        var layer = (int)MathF.Floor((height + LayerSwing * Noise.Swing(place, LayerBend, 25)) / Layer);
        var colour = Noise.At(layer, 0, 24) switch
        {
            > 0.72f => rock.Mix(sand, 0.32f),
            > 0.4f => rock,
            _ => rock.Lit(0.86f),
        };
        var gully = Noise.At(new Vector2((place.X + place.Y / 2) / Gully, height / 40), 26);
        return colour.Lit(tone * (gully > 0.64f ? GullyShade : 1));
    }
}
