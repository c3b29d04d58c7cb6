using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// A city that stands there in full, as a diamond around its middle: `Half` is the cells from there to each wall. Its people may have brought
/// ground of another kind.
/// </summary>
public sealed record Town(Component Ground, Vector2 Middle, float Half, GroundKind? Kind = null)
{
    /// <summary>In cells, below 0 within the walls.</summary>
    public float FromWall(Vector2 place)
    {
        var offset = (place - Middle) / WorldUtil.CellSize;
        var cell = Vector2.Abs(new Vector2(offset.X + offset.Y * 2, offset.Y * 2 - offset.X));
        var beyond = cell - new Vector2(Half);
        return MathF.Max(beyond.X, beyond.Y) < 0 ? MathF.Max(beyond.X, beyond.Y) : Vector2.Max(beyond, Vector2.Zero).Length();
    }
}
