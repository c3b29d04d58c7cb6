using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// A commander at a station.
[Record(Copy = CopyKind.Clone)]
public partial class StationCommanderData
{
    public int templateId;
    public int level;
}

/// A troop that stays at an object or is on the way to stay there.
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
    /// What the troop has earned by building.
    public int constructCredit;
    public SharedList<StationCommanderData> commanderData;
    public SharedList<SoldierData> soldierData;
    public FieldObjectMoveData moveData;
}

/// The troops at an object.
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class StationData
{
    public long leaderObjectId;
    public SharedList<StationTroopData> stayTroops;
    /// Those that are still on the way.
    public SharedList<StationTroopData> followTroops;
}

/// The troops that build or guard an alliance building.
[Record(Tagged = true)]
public partial class AllianceBuildingStationData : StationData
{
    public int templateId;
    public EConstructState constructState;
    public ConstructData constructData;
}

/// A rally in the alliance's list.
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
    /// Seconds in which members can join.
    public int readyTimeSec;
    public StationData memberData;
    public FieldObjectMoveData moveData;
}
