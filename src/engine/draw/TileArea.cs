using System.Numerics;

namespace Engine;

/// <summary>
/// A rectangle of the screen's tiles, counted from the upper left corner. `Right` and `Bottom` are the first column and row beyond it.
/// </summary>
internal readonly record struct TileArea(int Left, int Top, int Right, int Bottom)
{
    /// <summary>Pixels to a tile's side. Renderers in software work in tiles of this size too.</summary>
    public const int Side = 64;

    public int Count => Math.Max(0, Right - Left) * Math.Max(0, Bottom - Top);

    public TileArea Intersect(TileArea other) =>
        new(Math.Max(Left, other.Left), Math.Max(Top, other.Top), Math.Min(Right, other.Right), Math.Min(Bottom, other.Bottom));

    public TileArea With(TileArea other) =>
        new(Math.Min(Left, other.Left), Math.Min(Top, other.Top), Math.Max(Right, other.Right), Math.Max(Bottom, other.Bottom));

    /// <summary>Returns the area in pixels, from the lower left of a screen of that size.</summary>
    public Area Pixels(Vector2 screen) => new(Left * Side, screen.Y - Bottom * Side, (Right - Left) * Side, (Bottom - Top) * Side);
}
