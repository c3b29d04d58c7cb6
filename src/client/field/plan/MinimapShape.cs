using System.Numerics;

namespace Verdanth;

/// <summary>
/// The world as the minimap shows it: the lowest row has its full width, and the rows above grow narrower. Points of the picture run from 0
/// to the world's size both ways.
/// </summary>
/// <param name="Tangent">Of the angle of its sides. It must be above 2, or the upper edge turns inside out.</param>
/// <param name="Margin">Units of capes and sea that are shown beyond each edge of the map.</param>
public readonly record struct MinimapShape(float Tangent, Vector2 Margin = default)
{
    private const float Middle = WorldUtil.WorldSize / 2;

    // How many times larger than the map all that is shown is.
    private Vector2 Reach => Vector2.One + Margin / Middle;

    public static Vector2 GetCheckedLimitPos(Vector2 pos) => Vector2.Clamp(pos, Vector2.Zero, new Vector2(WorldUtil.WorldSize));

    /// <summary>A place outside the picture is shown on its edge.</summary>
    public Vector2 WorldToMinimapPos(Vector2 pos)
    {
        pos = (pos + Margin) / Reach;
        var width = WidthAt(GetCheckedLimitPos(pos).Y);
        return GetCheckedLimitPos(pos with { X = Middle + (pos.X - Middle) * width });
    }

    /// <summary>A point beside the map's trapezoid gives a place outside the world.</summary>
    public Vector2 MinimapToWorldPos(Vector2 point) =>
        new Vector2(Middle + (point.X - Middle) / WidthAt(point.Y), point.Y) * Reach - Margin;

    private float WidthAt(float y) => 1 - y / Tangent / Middle;
}
