using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// <summary>A commander of a stationed troop.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class StationCommanderData
{
    public int templateId;
    public int level;
}

/// <summary>A troop that is stationed at an object, or marches there to be stationed.</summary>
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
    /// <summary>The alliance credit that the troop has earned by constructing the building.</summary>
    public int constructCredit;
    public SharedList<StationCommanderData> commanderData;
    public SharedList<SoldierData> soldierData;
    public FieldObjectMoveData moveData;
}

/// <summary>The troops that are stationed at an object, or that take part in a rally.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class StationData
{
    public long leaderObjectId;
    public SharedList<StationTroopData> stayTroops;
    /// <summary>The troops that are still marching to the object.</summary>
    public SharedList<StationTroopData> followTroops;
}

/// <summary>The troops that construct or defend an alliance building.</summary>
[Record(Tagged = true)]
public partial class AllianceBuildingStationData : StationData
{
    public int templateId;
    public EConstructState constructState;
    public ConstructData constructData;
}

/// <summary>A rally, as the alliance's list shows it.</summary>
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
    /// <summary>Seconds after the start in which members can join.</summary>
    public int readyTimeSec;
    /// <summary>The rally's members; for players of the attacked alliance, the troops that defend the target.</summary>
    public StationData memberData;
    public FieldObjectMoveData moveData;
}
