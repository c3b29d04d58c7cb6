using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A dotted square of cells around its own place: the land of a chosen building, or the ground that one keeps free.</summary>
public sealed class TerritoryAreaTile : Component
{
    // Above the land, below ways and rings.
    private const int SortingOrder = -22;
    private const float Wash = 0.5f;

    private BorderMesh _mesh = null!;

    public Color Color
    {
        set => _mesh.Tint = value;
    }

    /// <summary>`size` counts the cells of a side.</summary>
    public static TerritoryAreaTile Make(SceneObject parent, int size, Color color)
    {
        var tile = SceneObject.Detached("square").Add(new TerritoryAreaTile());
        tile.Owner.Place(parent);
        var corner = new SceneObject("corner", tile.Owner);
        corner.LocalPosition = new Vector3(new Vector2(-size * Territory.TerritoryCellSize / 2), 0);
        var square = new OccupationFlags { flags = -1, size = (byte)size };
        var grid = new TerritoryGrid();
        grid.Preview(square.GetIndexes().Select(static index => new Territory(index) { OwnAllianceBuildingId = 1 }));
        tile._mesh = new BorderMesh(corner, SortingOrder);
        tile._mesh.Build(grid, default, size, Wash, static _ => Color.White);
        tile.Color = color;
        tile.Widen();
        return tile;
    }

    protected override void OnFrame() => Widen();

    private void Widen() => _mesh.SetWidth(TerritoryResource.Instance.BorderWidth.At(CameraManager.Instance.DistanceFromViewPoint));
}
