using System.Numerics;

namespace Verdanth;

/// <summary>
/// Converts between positions in the world and points of the minimap. The minimap is a trapezoid: its lowest row has the full width, and
/// the rows above are narrower. Its points run from 0 to the world's size in both directions.
/// </summary>
/// <param name="Tangent">The tangent of the angle of the trapezoid's sides. It must be above 2, or the upper edge has no width left.</param>
/// <param name="Margin">Map units of land and sea that are shown beyond each edge of the map.</param>
public readonly record struct MinimapShape(float Tangent, Vector2 Margin = default)
{
    private const float Middle = WorldUtil.WorldSize / 2;

    // The size of the shown part of the world, as a multiple of the map's size.
    private Vector2 Reach => Vector2.One + Margin / Middle;

    public static Vector2 GetCheckedLimitPos(Vector2 pos) => Vector2.Clamp(pos, Vector2.Zero, new Vector2(WorldUtil.WorldSize));

    /// <summary>Returns the minimap's point for a position. A position outside the picture gets a point on its edge.</summary>
    public Vector2 WorldToMinimapPos(Vector2 pos)
    {
        pos = (pos + Margin) / Reach;
        var width = WidthAt(GetCheckedLimitPos(pos).Y);
        return GetCheckedLimitPos(pos with { X = Middle + (pos.X - Middle) * width });
    }

    /// <summary>
    /// Returns the position in the world that a point of the minimap shows. The minimap is narrower at the top: a point beside its slanted
    /// left or right side gives a position outside the world.
    /// </summary>
    public Vector2 MinimapToWorldPos(Vector2 point) =>
        new Vector2(Middle + (point.X - Middle) / WidthAt(point.Y), point.Y) * Reach - Margin;

    private float WidthAt(float y) => 1 - y / Tangent / Middle;
}
