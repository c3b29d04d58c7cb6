using System.Numerics;

namespace Verdanth;

/// <summary>Remembers which land belongs to each building on the map, and writes it into the terrain's grid of cells.</summary>
public sealed class AllianceBoundaryManager : VanillaSingleton<AllianceBoundaryManager>
{
    private readonly Dictionary<long, AllianceBuildingBoundary> _buildings = [];

    /// <summary>The land of one building: its square of cells, and the `Territory` that each of them gets.</summary>
    private sealed record AllianceBuildingBoundary(OccupationFlags Flags, Territory Hold)
    {
        public Area Square => new(Flags.baseIndex.x, Flags.baseIndex.y, Flags.size, Flags.size);

        /// <summary>The middle of the square, where the building stands.</summary>
        public Vector2 Middle =>
            MathUtil.SwizzleXY(Territory.GetWorldCoordFromIndex(Flags.baseIndex.x + Flags.size / 2, Flags.baseIndex.y + Flags.size / 2));
    }

    /// <summary>
    /// Gives a building its land. If the building had other land before, that land is removed first. For neutral land, the alliance's id is
    /// 0.
    /// </summary>
    public void AddTerritory(
        OccupationFlags flags,
        long allianceId,
        long objectId,
        ETerritoryState state,
        EConstructState constructState,
        Color color,
        int colorIndex,
        int kingdomId
    )
    {
        var hold = new Territory(flags.baseIndex)
        {
            OwnAllianceId = allianceId,
            OwnAllianceBuildingId = objectId,
            State = state,
            ConstructState = constructState,
            OwnAllianceColor = color,
            OwnAllianceColorIndex = colorIndex,
            OwnKingdomServerId = kingdomId,
        };
        var building = new AllianceBuildingBoundary(flags, hold);
        if (_buildings.GetValueOrDefault(objectId) == building)
            return;
        RemoveOccupationFlags(objectId);
        _buildings[objectId] = building;
        Write(building, onlyFree: false);
    }

    /// <summary>
    /// Removes a building's land. Cells that another building has taken meanwhile are not changed. If another building also claims one of
    /// the removed cells, the cell goes to that building.
    /// </summary>
    public void RemoveOccupationFlags(long objectId)
    {
        if (!_buildings.Remove(objectId, out var gone))
            return;
        var terrain = TerrainManager.Instance;
        foreach (var index in gone.Flags.GetIndexes())
            if (terrain.GetOriginTerritory(index)?.OwnAllianceBuildingId == objectId)
                terrain.UpdateTerritory(new Territory(index));
        foreach (var other in _buildings.Values)
            if (other.Square.Overlaps(gone.Square))
                Write(other, onlyFree: true);
    }

    /// <summary>
    /// Removes the land of every building for which `isGone` returns true. `isGone` is called with the building's id and position.
    /// </summary>
    public void RemoveLandOf(Func<long, Vector2, bool> isGone)
    {
        foreach (var (id, building) in _buildings.ToArray())
            if (isGone(id, building.Middle))
                RemoveOccupationFlags(id);
    }

    /// <summary>Writes the land of all buildings into the terrain's grid. Called when the terrain has made a new, empty grid.</summary>
    public void UpdateTerritoryInfos()
    {
        foreach (var building in _buildings.Values)
            Write(building, onlyFree: false);
    }

    // Writes a building's cells into the grid; with `onlyFree` only those that no building holds.
    private static void Write(AllianceBuildingBoundary building, bool onlyFree)
    {
        var terrain = TerrainManager.Instance;
        foreach (var index in building.Flags.GetIndexes())
        {
            var isHeld = terrain.GetOriginTerritory(index) is { IsTemporal: false, OwnAllianceBuildingId: not 0 };
            if (!(onlyFree && isHeld))
                terrain.UpdateTerritory(building.Hold with { Index = index });
        }
    }
}
