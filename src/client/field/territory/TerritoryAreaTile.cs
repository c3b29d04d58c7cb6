using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>A square of cells around its own place: the land of a chosen building, or the ground that one keeps free.</summary>
public sealed class TerritoryAreaTile : Component
{
    // Above the land, below ways and rings.
    private const int SortingOrder = -22;
    private const float Wash = 0.22f;

    private WorldMesh _ground = null!;
    private WorldLine _border = null!;

    public Color Color
    {
        set
        {
            _ground.Color = value.WithAlpha(value.A * Wash);
            _border.Color = value;
        }
    }

    /// <summary>`size` counts the cells of a side.</summary>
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
