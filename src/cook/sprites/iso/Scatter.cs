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
}
