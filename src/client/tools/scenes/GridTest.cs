using System.Numerics;

namespace Verdanth;

/// <summary>
/// A grid of diamond-shaped cells around its object. `WorldPositionToGridPosition` expects a cell's lower corner: for a cell's middle, it
/// returns a cell beside it.
/// </summary>
public sealed class GridTest : Component
{
    public float GridScaleWidth = 2,
        GridScaleHeight = 1;

    public Vector3 GridCenterPositionToWorldPosition(int x, int y) =>
        new(Owner.Position.X + GridScaleWidth / 2 * (x - y), Owner.Position.Y + GridScaleHeight / 2 * (x + y), 0);

    /// <summary>Returns the cell's lower corner.</summary>
    public Vector3 GridPositionToWorldPosition(int x, int y) =>
        GridCenterPositionToWorldPosition(x, y) - new Vector3(0, GridScaleHeight / 2, 0);

    public (int X, int Y) WorldPositionToGridPosition(Vector3 position)
    {
        var way = position - GridPositionToWorldPosition(0, 0);
        var (u, v) = (way.X / (GridScaleWidth / 2), way.Y / (GridScaleHeight / 2));
        return ((int)MathF.Floor((u + v) / 2 + 0.5f), (int)MathF.Floor((v - u) / 2 + 0.5f));
    }
}
