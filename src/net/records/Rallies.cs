using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// <summary>A commander at a station.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class StationCommanderData
{
    public int templateId;
    public int level;
}

/// <summary>A troop that stays at an object or is on the way to stay there.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class StationTroopData
{
    public long objectId;
    public long characterId;
    public string characterName;
    public byte characterImage;
    public DateTime stayStartTime;
    public Vector2 position;
    public int constructTimeSeconds;
    /// <summary>What the troop has earned by building.</summary>
    public int constructCredit;
    public SharedList<StationCommanderData> commanderData;
    public SharedList<SoldierData> soldierData;
    public FieldObjectMoveData moveData;
}

/// <summary>The troops at an object.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class StationData
{
    public long leaderObjectId;
    public SharedList<StationTroopData> stayTroops;
    /// <summary>Those that are still on the way.</summary>
    public SharedList<StationTroopData> followTroops;
}

/// <summary>The troops that build or guard an alliance building.</summary>
[Record(Tagged = true)]
public partial class AllianceBuildingStationData : StationData
{
    public int templateId;
    public EConstructState constructState;
    public ConstructData constructData;
}

/// <summary>A rally in the alliance's list.</summary>
[Record]
public partial class RallyInfo
{
    public long rallyObjectId;
    public FieldObjectSummaryData leaderSummaryData;
    public FieldObjectSummaryData targetSummaryData;
    public ERallyStateType stateType;
    public DateTime lastStateUpdateTime;
    public ERallyUnitRecommendFlag unitRecommendFlag;
    public long maxSoldierAmount;
    public long curSoldierAmount;
    public DateTime startTime;
    /// <summary>Seconds in which members can join.</summary>
    public int readyTimeSec;
    public StationData memberData;
    public FieldObjectMoveData moveData;
}
