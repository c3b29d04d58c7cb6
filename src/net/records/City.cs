using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

[Record(Copy = CopyKind.Clone)]
public partial class BuildingData
{
    public ObjectIdType objectId;
    public int templateId;
    public int level;
    public int x;
    public int y;
}

[Record(Copy = CopyKind.Clone)]
public partial class BuildingUpdateData
{
    public EBuildingUpdateReason reason;
    public BuildingData data;
}

[Record]
public partial class BuildingMoveData
{
    public ObjectIdType objectId;
    public int x;
    public int y;
}

[Record(Copy = CopyKind.Clone)]
public partial class TimeJobData
{
    public ObjectIdType jobObjectId;
    public ETimeJobType jobType;
    public ObjectIdType buildingObjectId;
    public int templateId;
    public int category;
    public int level;
    public int amount;
    public long param1;
    public long param2;
    public DateTime startTime;
    public int needTime;
    public int reduceTime;
    public int supportReduceTime;
    public bool supportRegistered;
}

[Record(Copy = CopyKind.Clone)]
public partial class CurrencyData
{
    public ECurrencyType type;
    public long amount;
}

[Record(Copy = CopyKind.Clone)]
public partial class PointData
{
    public EPointType type;
    public long amount;
    public DateTime lastChargeTime;
}

[Record(Copy = CopyKind.Clone)]
public partial class AllianceCurrencyData
{
    public EAllianceCurrencyType type;
    public long amount;
}

[Record(Copy = CopyKind.Clone)]
public partial class AllianceCurrencyMaxData
{
    public EAllianceCurrencyType type;
    public long maxAmount;
}

[Record(Copy = CopyKind.Clone)]
public partial class StuffData
{
    public EStuffType type;
    public int templateId;
    public long amount;
}

[Record]
public partial class ItemData
{
    public ObjectIdType itemObjectId;
    public int templateId;
    public long amount;
}

[Record(Copy = CopyKind.Clone)]
public partial class MaterialProductionData
{
    public ObjectIdType buildingObjectId;
    public EBuildingType type;
    public DateTime startTime;
    public DateTime endTime;
}

[Record(Copy = CopyKind.Clone)]
public partial class CommanderData
{
    public int templateId;
    public int grade;
    public int level;
    public long accumulatedLevelExp;
    public ECommanderStateType state;
    public int skillLevelUpTimes;
    public SharedList<CommanderSkillLevel> skillLevels;
    public int abilityUsedPoint;
    public SharedList<CommanderAbility> abilityList;
    public int awakenLevel;
    public int blessLevel;
    public EBuildingType deployBuilding;
}

[Record(Copy = CopyKind.Clone)]
public partial class CommanderSkillLevel
{
    public int index;
    public int level;
}

[Record(Copy = CopyKind.Clone)]
public partial class CommanderAbility
{
    public int templateId;
    public int level;
}

[Record]
public partial class HiredWorkerData
{
    public int count;
    public DateTime expiredTime;
}

[Record]
public partial class MoveTargetData
{
    public Vector2 targetPosition;
    public long targetObjectId;
}

[Record(Copy = CopyKind.Clone)]
public partial class SoldierData
{
    public int templateId;
    public ESoldierState state;
    public long amount;
}

[Record]
public partial class MaterialCollectData
{
    public ObjectIdType objectId;
    public ECurrencyType currencyType;
    public int amount;
}

[Record]
public partial class ResearchData
{
    public int templateId;
    public byte level;
}

[Record]
public partial class GuardPostInfo { public long hp; }

[Record]
public partial class WallStatusInfo
{
    public long hp;
    public ESocialBuildingState state;
    public DateTime lastRepairTime;
}
