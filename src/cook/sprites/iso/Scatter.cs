namespace Cook.Sprites.Iso;

/// <summary>Random numbers that are the same in every run of the tool.</summary>
public static class Scatter
{
    /// <summary>Returns a number from 0 to 1. Neighbouring arguments give unrelated numbers.</summary>
    public static float At(int first, int second = 0)
    {
        var bits = (uint)(first * 374761393 + second * 668265263 + 1274126177);
        bits = (bits ^ bits >> 13) * 1274126177;
        return ((bits ^ bits >> 16) & 0xFFFF) / 65536f;
    }
}
