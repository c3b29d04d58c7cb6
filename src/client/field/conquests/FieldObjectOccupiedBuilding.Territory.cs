/*
 * Ties the building to the map's territory. Every change of occupation is passed on to
 * `AllianceBoundaryManager`, which keeps the territory until the building is cleared for a reason
 * other than `ChunkSync`. `TerrainManager` has the building registered only while its component is
 * spawned. While something is being placed, `ActivateOffLimitArea` comes first, `CheckSettleable`
 * then tests the chosen cells and updates the square, and `DeactivateOffLimitArea` ends it.
 */
namespace Verdanth;

// The territory around the building, and the square in which no city or alliance building may be placed.
public abstract partial class FieldObjectOccupiedBuilding : IFieldObjectTerritory
{
    /// <summary>
    /// Held from `ActivateOffLimitArea` to `DeactivateOffLimitArea`; null when the mode has no
    /// off-limit size.
    /// </summary>
    private SceneObject? _offLimitSquare;

    public OccupationFlags OccupationFlags { get; private set; }

    public TerritoryIndex CenterIndex =>
        new(OccupationFlags.baseIndex.x + OccupationFlags.size / 2, OccupationFlags.baseIndex.y + OccupationFlags.size / 2);

    /// <summary>
    /// -1 if no alliance holds the building or the alliance has no symbol; the territory is then
    /// white.
    /// </summary>
    private int ColorIndex => this.IsOccupiedAlliance() ? AllianceSymbol?.mainColorTId ?? -1 : -1;

    public Color GetTerritoryColor() => ColorIndex < 0 ? Color.White : AllianceUtil.GetSymbolMainColor(ColorIndex);

    /// <summary>
    /// Highlights the building's territory on the map until `HideHighlightTerritory` is called. Does nothing while no alliance holds the
    /// building.
    /// </summary>
    public void ShowHighlightTerritory()
    {
        if (OccupiedBuildingNode is { } row && this.IsOccupiedAlliance())
            TerrainManager.Instance.ShowArea(
                CenterIndex,
                row.TerritorySize,
                AllianceId,
                ObjectId,
                GetTerritoryColor(),
                TerritoryState,
                EConstructState.Complete
            );
    }

    public static void HideHighlightTerritory() => TerrainManager.Instance.HideArea();

    /// <summary>
    /// Returns true if no cell lies in the off-limit square; an empty list passes. Pass the same
    /// mode as to `ActivateOffLimitArea`, since the size is worked out anew here.
    /// </summary>
    public bool CheckSettleable(IReadOnlyList<Territory> territories, EConstructionModeType mode)
    {
        var (centre, reach) = (CenterIndex, GetOffLimitSize(mode) / 2);
        var isClear = true;
        // A cell is clear if it is beyond the reach on at least one axis. With size 5 the reach is
        // 2, so a cell 3 to the right is clear, but one 2 across and 2 up is not. Even with size 0
        // the centre cell stays blocked.
        foreach (var cell in territories)
            isClear &= Math.Abs(cell.Index.x - centre.x) > reach || Math.Abs(cell.Index.y - centre.y) > reach;
        TerrainManager.Instance.SetConstructionState(_offLimitSquare, isClear);
        return isClear;
    }

    public void ActivateOffLimitArea(EConstructionModeType mode)
    {
        // Hands back an earlier square first, as its reference is overwritten below.
        DeactivateOffLimitArea();
        var size = GetOffLimitSize(mode);
        _offLimitSquare = size > 0 ? TerrainManager.Instance.GetInnerSquareForConstruction(size) : null;
        if (_offLimitSquare is not null)
            _offLimitSquare.Position = Territory.GetWorldCoordFromIndex(CenterIndex.x, CenterIndex.y);
    }

    public void DeactivateOffLimitArea()
    {
        TerrainManager.Instance.KeepInnerSquare(_offLimitSquare);
        _offLimitSquare = null;
    }

    public override bool SpawnComponent(EObjectSpawnReason reason)
    {
        if (!base.SpawnComponent(reason))
            return false;
        TerrainManager.Instance.RegiterTerritory(this);
        return true;
    }

    public override void DespawnComponent(EObjectDespawnReason reason)
    {
        // Undoes the registration made in `SpawnComponent`, so it is skipped if the component
        // isn't spawned.
        if (IsComponentSpawned)
            TerrainManager.Instance.UnregisterTerritory(this);
        base.DespawnComponent(reason);
    }

    public override void Clear(EDestroyReason reason)
    {
        // With `ChunkSync` the building still exists, but is too far from the camera to stay loaded. Its territory stays on the map, since
        // territory is seen from farther away than buildings.
        if (reason != EDestroyReason.ChunkSync)
            AllianceBoundaryManager.Instance.RemoveOccupationFlags(ObjectId);
        base.Clear(reason);
    }

    /// <summary>
    /// 0 if the building has no row in the table or the row has no size for this mode.
    /// </summary>
    private int GetOffLimitSize(EConstructionModeType mode) =>
        (
            mode == EConstructionModeType.CityMove
                ? OccupiedBuildingNode?.TeleportOffLimitAreaSize
                : OccupiedBuildingNode?.AllianceOffLimitAreaSize
        ) ?? 0;

    /// <summary>
    /// Call this only after `OccupationFlags`, `_occupation` and the alliance's id are set, since
    /// it reads all of them.
    /// </summary>
    private void RefreshTerritoryInfo() =>
        AllianceBoundaryManager.Instance.AddTerritory(
            OccupationFlags,
            AllianceId,
            ObjectId,
            TerritoryState,
            EConstructState.Complete,
            GetTerritoryColor(),
            ColorIndex,
            ServerId
        );
}
