using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// <summary>A building of the city.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class BuildingData
{
    public ObjectIdType objectId;
    public int templateId;
    public int level;
    /// <summary>The cell of its anchor.</summary>
    public int x;
    public int y;
}

/// <summary>A building as it is now, and why it changed.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class BuildingUpdateData
{
    public EBuildingUpdateReason reason;
    public BuildingData data;
}

/// <summary>A building and its new cell.</summary>
[Record]
public partial class BuildingMoveData
{
    public ObjectIdType objectId;
    public int x;
    public int y;
}

/// <summary>Work that takes server time.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class TimeJobData
{
    public ObjectIdType jobObjectId;
    public ETimeJobType jobType;
    /// <summary>The building that does it.</summary>
    public ObjectIdType buildingObjectId;
    public int templateId;
    public int category;
    public int level;
    public int amount;
    public long param1;
    public long param2;
    public DateTime startTime;
    /// <summary>In seconds, like the two that follow.</summary>
    public int needTime;
    public int reduceTime;
    public int supportReduceTime;
    /// <summary>The alliance was asked for help.</summary>
    public bool supportRegistered;
}

/// <summary>An amount of a currency.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class CurrencyData
{
    public ECurrencyType type;
    public long amount;
}

/// <summary>An amount of points, some of which fill up with time.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class PointData
{
    public EPointType type;
    public long amount;
    public DateTime lastChargeTime;
}

/// <summary>What an alliance has of a currency.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AllianceCurrencyData
{
    public EAllianceCurrencyType type;
    public long amount;
}

/// <summary>The most that an alliance can have of a currency.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AllianceCurrencyMaxData
{
    public EAllianceCurrencyType type;
    public long maxAmount;
}

/// <summary>One thing that is given or paid, whatever it is.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class StuffData
{
    public EStuffType type;
    public int templateId;
    public long amount;
}

/// <summary>A stack in the inventory.</summary>
[Record]
public partial class ItemData
{
    public ObjectIdType itemObjectId;
    public int templateId;
    public long amount;
}

/// <summary>Since when a building produces, and when it is full.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class MaterialProductionData
{
    public ObjectIdType buildingObjectId;
    public EBuildingType type;
    public DateTime startTime;
    public DateTime endTime;
}

/// <summary>A commander of the player.</summary>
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
    /// <summary>The kind of building in which the commander helps.</summary>
    public EBuildingType deployBuilding;
}

/// <summary>The level of one skill.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class CommanderSkillLevel
{
    public int index;
    public int level;
}

/// <summary>The level of one ability.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class CommanderAbility
{
    public int templateId;
    public int level;
}

/// <summary>Workers who let more be built at a time.</summary>
[Record]
public partial class HiredWorkerData
{
    public int count;
    public DateTime expiredTime;
}

/// <summary>Where a troop is sent.</summary>
[Record]
public partial class MoveTargetData
{
    public Vector2 targetPosition;
    /// <summary>0 for a place without an object.</summary>
    public long targetObjectId;
}

/// <summary>Soldiers of one kind in one state.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class SoldierData
{
    public int templateId;
    public ESoldierState state;
    public long amount;
}

/// <summary>What one building gave.</summary>
[Record]
public partial class MaterialCollectData
{
    public ObjectIdType objectId;
    public ECurrencyType currencyType;
    public int amount;
}

/// <summary>The level of one research.</summary>
[Record]
public partial class ResearchData
{
    public int templateId;
    public byte level;
}

/// <summary>The state of the guard post.</summary>
[Record]
public partial class GuardPostInfo { public long hp; }

/// <summary>The state of the wall.</summary>
[Record]
public partial class WallStatusInfo
{
    public long hp;
    public ESocialBuildingState state;
    public DateTime lastRepairTime;
}
