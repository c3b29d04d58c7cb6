namespace Engine;

/// <summary>A rectangle of grid cells, given by its outermost columns and rows.</summary>
internal record struct CellRange(int Left, int Bottom, int Right, int Top)
{
    public bool IsLarge;

    public readonly long Count => (Right - Left + 1L) * (Top - Bottom + 1L);

    public readonly bool Holds(int x, int y) => x >= Left && x <= Right && y >= Bottom && y <= Top;

    public static CellRange Of(Area area, float cell) =>
        new(IndexOf(area.X / cell), IndexOf(area.Y / cell), IndexOf(area.Right / cell), IndexOf(area.Top / cell));

    /// <summary>Returns the column or row of a position (in cells), limited to a billion so that loops over a range always end.</summary>
    public static int IndexOf(float cells) => (int)Math.Clamp(MathF.Floor(cells), -1e9f, 1e9f);
}
