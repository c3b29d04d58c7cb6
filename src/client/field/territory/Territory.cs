using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>How a cell is held, as the player sees it.</summary>
public enum EClientTerritoryMainState
{
    Active,
    Deactive,
    Constructing,

    /// <summary>The land of a conquered building that no alliance holds.</summary>
    Neutral,
    None,
}

public enum ETerritoryOccupiedType
{
    None,
    Neutral,
    Allianced,
}

/// <summary>One cell of the world's grid, and who holds it. Nobody holds a cell that has nothing but its index.</summary>
public readonly record struct Territory(TerritoryIndex Index)
{
    public const float TerritoryCellSize = 20;
    public const int CellCountWorldEdge = 400;

    /// <summary>Whose colours land is drawn in.</summary>
    public enum TerrainRenderMode
    {
        Aliiance,
        Kingdom,
    }

    /// <summary>It belongs to the preview of a building.</summary>
    public bool IsTemporal { get; init; }
    public ETerritoryState State { get; init; }
    public EConstructState ConstructState { get; init; }

    /// <summary>0 for none.</summary>
    public long OwnAllianceId { get; init; }

    /// <summary>The building whose land it is; 0 for none.</summary>
    public long OwnAllianceBuildingId { get; init; }
    public Color OwnAllianceColor { get; init; } = Color.White;

    /// <summary>-1 for none.</summary>
    public int OwnAllianceColorIndex { get; init; } = -1;

    /// <summary>The holder's kingdom; -1 for none.</summary>
    public int OwnKingdomServerId { get; init; } = -1;

    public bool IsAllianced => OwnAllianceId != 0;
    public bool IsNeutral => OwnAllianceId == 0 && OwnAllianceBuildingId != 0;

    public EClientTerritoryMainState TerritoryMainState =>
        GetClientTerritoryMainState(OwnAllianceId, OwnAllianceBuildingId, ConstructState, State);

    /// <summary>Land that is switched off counts as neutral.</summary>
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

    /// <summary>May lie outside the grid, as it does for "NaN".</summary>
    public static TerritoryIndex IndexAt(Vector2 position) =>
        float.IsFinite(position.X + position.Y)
            ? new((int)(position.X / TerritoryCellSize), (int)(position.Y / TerritoryCellSize))
            : new(-1, -1);

    /// <summary>The middle of a cell.</summary>
    public static Vector3 GetWorldCoordFromIndex(int x, int y) => new Vector3(x + 0.5f, y + 0.5f, 0) * TerritoryCellSize;

    /// <summary>A border runs between the two.</summary>
    public static bool IsOutLined(in Territory one, in Territory other) =>
        one.OwnAllianceId != other.OwnAllianceId
        || one.TerritoryMainState != other.TerritoryMainState
        || one.IsTemporal != other.IsTemporal;

    /// <summary>Where kingdoms fight one another, land is drawn in the colours of the kingdoms.</summary>
    public static void ChangeRenderMode(SC_SERVER_INFO message) =>
        TerrainManager.Instance.RenderMode = message.worldType == EWorldType.SvS ? TerrainRenderMode.Kingdom : TerrainRenderMode.Aliiance;
}
