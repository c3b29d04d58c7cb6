using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The state of a cell's land, as the map shows it.</summary>
public enum EClientTerritoryMainState
{
    Active,
    Deactive,
    Constructing,

    /// <summary>Land of a building that alliances fight for, while no alliance holds the building.</summary>
    Neutral,
    None,
}

public enum ETerritoryOccupiedType
{
    None,
    Neutral,
    Allianced,
}

/// <summary>One cell of the world's grid, and who holds it. A cell with only an index belongs to nobody.</summary>
public readonly record struct Territory(TerritoryIndex Index)
{
    /// <summary>The length of a cell's side, in map units.</summary>
    public const float TerritoryCellSize = MapMeasures.TerritoryCellSide;

    /// <summary>Cells along each side of the world.</summary>
    public const int CellCountWorldEdge = MapMeasures.Side / MapMeasures.TerritoryCellSide;

    /// <summary>Whether land is drawn in the colours of alliances or of kingdoms.</summary>
    public enum TerrainRenderMode
    {
        Aliiance,
        Kingdom,
    }

    /// <summary>Whether the cell belongs to the preview of a building that is being placed.</summary>
    public bool IsTemporal { get; init; }
    public ETerritoryState State { get; init; }
    public EConstructState ConstructState { get; init; }

    /// <summary>The alliance that holds the cell; 0 for none.</summary>
    public long OwnAllianceId { get; init; }

    /// <summary>The building to whose land the cell belongs; 0 for none.</summary>
    public long OwnAllianceBuildingId { get; init; }
    public Color OwnAllianceColor { get; init; } = Color.White;

    /// <summary>The index of the alliance's colour; -1 for none.</summary>
    public int OwnAllianceColorIndex { get; init; } = -1;

    /// <summary>The kingdom of the alliance that holds the cell; -1 for none.</summary>
    public int OwnKingdomServerId { get; init; } = -1;

    public bool IsAllianced => OwnAllianceId != 0;
    public bool IsNeutral => OwnAllianceId == 0 && OwnAllianceBuildingId != 0;

    public EClientTerritoryMainState TerritoryMainState =>
        GetClientTerritoryMainState(OwnAllianceId, OwnAllianceBuildingId, ConstructState, State);

    /// <summary>Whether the cell belongs to an alliance. Deactivated land counts as neutral.</summary>
    [Listed]
    public ETerritoryOccupiedType TerritoryOccupiedType =>
        TerritoryMainState switch
        {
            EClientTerritoryMainState.None => ETerritoryOccupiedType.None,
            EClientTerritoryMainState.Neutral or EClientTerritoryMainState.Deactive => ETerritoryOccupiedType.Neutral,
            _ => ETerritoryOccupiedType.Allianced,
        };

    public static EClientTerritoryMainState GetClientTerritoryMainState(
        long allianceId,
        long buildingId,
        EConstructState constructState,
        ETerritoryState territoryState
    )
    {
        if (allianceId == 0)
            return buildingId == 0 ? EClientTerritoryMainState.None : EClientTerritoryMainState.Neutral;
        if (constructState is not (EConstructState.None or EConstructState.Complete))
            return EClientTerritoryMainState.Constructing;
        return territoryState == ETerritoryState.Deactivate ? EClientTerritoryMainState.Deactive : EClientTerritoryMainState.Active;
    }

    public static bool IsValidIndex(int x, int y) => x is >= 0 and < CellCountWorldEdge && y is >= 0 and < CellCountWorldEdge;

    /// <summary>
    /// Returns the index of the cell at a position, which may lie outside the grid; (-1, -1) if the position is no number.
    /// </summary>
    public static TerritoryIndex IndexAt(Vector2 position) =>
        float.IsFinite(position.X + position.Y)
            ? new((int)(position.X / TerritoryCellSize), (int)(position.Y / TerritoryCellSize))
            : new(-1, -1);

    /// <summary>Returns the middle of a cell, in map units.</summary>
    public static Vector3 GetWorldCoordFromIndex(int x, int y) => new Vector3(x + 0.5f, y + 0.5f, 0) * TerritoryCellSize;

    /// <summary>Whether a border runs between two cells.</summary>
    public static bool IsOutLined(in Territory one, in Territory other) =>
        one.OwnAllianceId != other.OwnAllianceId
        || one.TerritoryMainState != other.TerritoryMainState
        || one.IsTemporal != other.IsTemporal;

    /// <summary>
    /// Chooses the colours for a server's world: those of the kingdoms where kingdoms fight each other, otherwise those of the alliances.
    /// </summary>
    public static void ChangeRenderMode(SC_SERVER_INFO message) =>
        TerrainManager.Instance.RenderMode = message.worldType == EWorldType.SvS ? TerrainRenderMode.Kingdom : TerrainRenderMode.Aliiance;
}
