using System.Numerics;

namespace Cook.Sprites.Iso;

/// <summary>Chance that is the same in every cooking.</summary>
public static class Scatter
{
    /// <summary>From 0 to 1; neighbouring numbers have nothing in common.</summary>
    public static float At(int first, int second = 0)
    {
        var bits = (uint)(first * 374761393 + second * 668265263 + 1274126177);
        bits = (bits ^ bits >> 13) * 1274126177;
        return ((bits ^ bits >> 16) & 0xFFFF) / 65536f;
    }

    /// <summary>From 0 to 1, changing smoothly from one whole number of the place to the next.</summary>
    public static float Smooth(Vector2 place, int seed)
    {
        var (x, y) = ((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y));
        var part = place - new Vector2(x, y);
        var row = y + seed * 1000;
        var lower = float.Lerp(At(x, row), At(x + 1, row), part.X);
        var upper = float.Lerp(At(x, row + 1), At(x + 1, row + 1), part.X);
        return float.Lerp(lower, upper, part.Y);
    }
}
