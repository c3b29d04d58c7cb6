using System.Numerics;

namespace Verdanth;

/// <summary>
/// Shows a square of cells around its object: the land of a building that is selected or being placed, or the ground around a building
/// where nothing else may be placed.
/// </summary>
public sealed class TerritoryAreaTile : Component
{
    // The square is drawn above the alliances' land, and below the rings around objects.
    private const int SortingOrder = -22;

    // The opacity of the ground inside the square, as a fraction of the border's opacity.
    private const float GroundOpacity = 0.22f;

    private WorldMesh _ground = null!;
    private WorldLine _border = null!;

    public Color Color
    {
        set
        {
            _ground.Color = value.WithAlpha(value.A * GroundOpacity);
            _border.Color = value;
        }
    }

    /// <summary>`size` is the number of cells on each side.</summary>
    public static TerritoryAreaTile Make(SceneObject parent, int size, Color color)
    {
        var half = size * Territory.TerritoryCellSize / 2;
        ReadOnlySpan<Vector3> corners = [new(-half, -half, 0), new(half, -half, 0), new(half, half, 0), new(-half, half, 0)];
        var tile = SceneObject.Detached("square").Add(new TerritoryAreaTile());
        tile._ground = tile.Owner.Add(new WorldMesh { SortingOrder = SortingOrder });
        tile._ground.Set(corners, [0, 1, 2, 0, 2, 3]);
        tile._border = tile.Owner.Add(new WorldLine { SortingOrder = SortingOrder, IsClosed = true });
        tile._border.SetPoints(corners);
        tile.Owner.Place(parent);
        tile.Color = color;
        tile.Widen();
        return tile;
    }

    protected override void OnFrame() => Widen();

    private void Widen() => _border.Width = TerritoryResource.Instance.BorderWidth.At(CameraManager.Instance.DistanceFromViewPoint);
}
