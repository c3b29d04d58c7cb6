using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

[Record(Copy = CopyKind.Clone)]
public partial class StationCommanderData
{
    public int templateId;
    public int level;
}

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
    public int constructCredit;
    public SharedList<StationCommanderData> commanderData;
    public SharedList<SoldierData> soldierData;
    public FieldObjectMoveData moveData;
}

[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class StationData
{
    public long leaderObjectId;
    public SharedList<StationTroopData> stayTroops;
    public SharedList<StationTroopData> followTroops;
}

[Record(Tagged = true)]
public partial class AllianceBuildingStationData : StationData
{
    public int templateId;
    public EConstructState constructState;
    public ConstructData constructData;
}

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
    public int readyTimeSec;
    public StationData memberData;
    public FieldObjectMoveData moveData;
}
