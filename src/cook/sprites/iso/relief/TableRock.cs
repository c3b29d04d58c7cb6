using System.Numerics;
using Engine;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// The rock of a mesa. Its walls have many layers under a pale cap, and gullies that the rain has washed out. Sand lies on its tops, whose
/// rims are bright in the sun.
/// </summary>
public sealed class TableRock(Relief relief, float fineness, SKColor rock, SKColor sand, float ledge)
{
    // Rock that slopes down by less than this with each unit belongs to a top of the mesa, not to a wall.
    private const float LeastWallFall = 2;

    // The least height of a mesa's wall, in units. Lower rock is a hump on its top.
    private const float LeastWallHeight = 10;

    // The height of a wall is measured over this many units around a point.
    private const float WallHeightReach = 5;

    // How many units from the edge of a mesa's top are bright in the sun.
    private const float BrightRim = 1.1f;

    // How many units from the edge of a mesa's top are a little brighter.
    private const float PaleRim = 5;

    // The height of a layer, in units.
    private const float LayerHeight = 3.4f;

    // How far a layer sinks and rises along the wall, in units.
    private const float LayerSwing = 1.6f;

    // Units along the wall from one bend of a layer to the next.
    private const float LayerBend = 26;

    // Units from one gully in a wall to the next.
    private const float GullySpacing = 5.5f;

    // The brightness of a gully, as a fraction of the rock's.
    private const float GullyShade = 0.83f;

    /// <param name="tone">The brightness that follows from the sun and the shadows.</param>
    public SKColor ColourAt(int x, int y, float height, Vector2 fall, float tone)
    {
        var place = relief.PlaceOf(x, y);
        return IsWall(x, y, fall) ? WallAt(place, height, tone) : TopAt(x, y, place, tone);
    }

    public bool IsWall(int x, int y, Vector2 fall)
    {
        if (fall.Length() < LeastWallFall)
            return false;
        var reach = (int)(WallHeightReach * fineness);
        var (left, right, near, far) = (relief[x - reach, y], relief[x + reach, y], relief[x, y - reach], relief[x, y + reach]);
        return MathF.Max(MathF.Max(left, right), MathF.Max(near, far)) - MathF.Min(MathF.Min(left, right), MathF.Min(near, far))
            > LeastWallHeight;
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

    // Returns how much brighter a point on a mesa's top is near the left edge, which faces the sun.
    private float SunOnRim(int x, int y)
    {
        var top = relief[x, y];
        if (relief[x - (int)(BrightRim * fineness), y] < top - 3)
            return 1.3f;
        return relief[x - (int)(PaleRim * fineness), y] < top - 3 ? 1.12f : 1;
    }

    private SKColor WallAt(Vector2 place, float height, float tone)
    {
        // Each wall ends in a pale cap.
        if (height / ledge - MathF.Floor(height / ledge) > 0.86f)
            return rock.Mix(sand, 0.45f).Lit(tone);
        var layer = (int)MathF.Floor((height + LayerSwing * Noise.Swing(place, LayerBend, 25)) / LayerHeight);
        var colour = Noise.At(layer, 0, 24) switch
        {
            > 0.72f => rock.Mix(sand, 0.32f),
            > 0.4f => rock,
            _ => rock.Lit(0.86f),
        };
        var gully = Noise.At(new Vector2((place.X + place.Y / 2) / GullySpacing, height / 40), 26);
        return colour.Lit(tone * (gully > 0.64f ? GullyShade : 1));
    }
}
