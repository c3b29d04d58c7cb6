using System.Numerics;

namespace Engine;

/// <summary>
/// Smooth random values that depend only on position and seed, so that every player's game draws the same coasts, woods and rock.
/// </summary>
public static class Noise
{
    /// <summary>
    /// Returns a value from 0 to 1 that changes smoothly with the position. Two positions that are two units apart have unrelated values,
    /// and so have two seeds.
    /// </summary>
    public static float At(Vector2 place, int seed)
    {
        var (x, y) = ((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y));
        var part = place - new Vector2(x, y);
        part *= part * (new Vector2(3) - 2 * part);
        var lower = float.Lerp(At(x, y, seed), At(x + 1, y, seed), part.X);
        var upper = float.Lerp(At(x, y + 1, seed), At(x + 1, y + 1, seed), part.X);
        return float.Lerp(lower, upper, part.Y);
    }

    /// <summary>Like `At`, but from -1 to 1, and with `wave` units in place of one.</summary>
    public static float Swing(Vector2 place, float wave, int seed) => At(place / wave, seed) * 2 - 1;

    /// <summary>Returns the value of one grid point, from 0 to 1. Values between the points are mixed from these.</summary>
    public static float At(int x, int y, int seed)
    {
        var bits = (uint)(x * 374761393 + y * 668265263 + seed * 1442695041);
        bits = (bits ^ bits >> 13) * 1274126177;
        return ((bits ^ bits >> 16) & 0xFFFF) / 65536f;
    }
}
