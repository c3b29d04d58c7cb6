using System.Numerics;

namespace Verdanth;

/// <summary>
/// A city that is shown with all its buildings, not as a single picture. Its area is a diamond around `Middle`, and `Half` is the distance
/// from there to each wall in cells. `Kind` is the kind of ground within the city; null when that is the same as around it.
/// </summary>
public sealed record Town(Component Ground, Vector2 Middle, float Half, GroundKind? Kind = null)
{
    /// <summary>Returns the distance from a position to the city's wall in cells; below 0 within the walls.</summary>
    public float FromWall(Vector2 place)
    {
        var offset = (place - Middle) / WorldUtil.CellSize;
        var cell = Vector2.Abs(new Vector2(offset.X + offset.Y * 2, offset.Y * 2 - offset.X));
        var beyond = cell - new Vector2(Half);
        return MathF.Max(beyond.X, beyond.Y) < 0 ? MathF.Max(beyond.X, beyond.Y) : Vector2.Max(beyond, Vector2.Zero).Length();
    }
}
