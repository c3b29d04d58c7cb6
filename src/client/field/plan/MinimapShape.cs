using System.Numerics;

namespace Verdanth;

/// <summary>
/// The world as the minimap shows it, in units of the world: the lowest row has its full width, and the rows above grow narrower.
/// </summary>
/// <param name="Tangent">Of the angle of its sides. It must be above 2, or the upper edge turns inside out.</param>
public readonly record struct MinimapShape(float Tangent)
{
    private const float Middle = WorldUtil.WorldSize / 2;

    public static Vector2 GetCheckedLimitPos(Vector2 pos) => Vector2.Clamp(pos, Vector2.Zero, new Vector2(WorldUtil.WorldSize));

    /// <summary>A place outside the world is shown on its edge.</summary>
    public Vector2 WorldToMinimapPos(Vector2 pos)
    {
        pos = GetCheckedLimitPos(pos);
        return pos with { X = Middle + (pos.X - Middle) * WidthAt(pos.Y) };
    }

    /// <summary>A point beside the trapezoid gives a place outside the world.</summary>
    public Vector2 MinimapToWorldPos(Vector2 point) => point with { X = Middle + (point.X - Middle) / WidthAt(point.Y) };

    private float WidthAt(float y) => 1 - y / Tangent / Middle;
}
