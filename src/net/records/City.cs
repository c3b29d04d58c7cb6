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
    /// <summary>The building's cell with the smallest x and y.</summary>
    public int x;
    public int y;
}

/// <summary>A building's new data, and why it has changed.</summary>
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

/// <summary>A job that takes time, such as a construction or the training of soldiers.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class TimeJobData
{
    public ObjectIdType jobObjectId;
    public ETimeJobType jobType;
    /// <summary>
    /// The building that is constructed, or the one in which soldiers are trained; `ObjectIdType.Null` for research and healing.
    /// </summary>
    public ObjectIdType buildingObjectId;
    public int templateId;
    public int category;
    public int level;
    public int amount;
    public long param1;
    public long param2;
    public DateTime startTime;
    /// <summary>Seconds. So are the two fields below.</summary>
    public int needTime;
    public int reduceTime;
    public int supportReduceTime;
    /// <summary>Whether the player has asked the alliance to help with the job.</summary>
    public bool supportRegistered;
}

/// <summary>An amount of a currency.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class CurrencyData
{
    public ECurrencyType type;
    public long amount;
}

/// <summary>The player's amount of one kind of points. Some kinds increase with time.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class PointData
{
    public EPointType type;
    public long amount;
    public DateTime lastChargeTime;
}

/// <summary>The alliance's amount of one currency.</summary>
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

/// <summary>An amount of anything that can be a price or a reward.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class StuffData
{
    public EStuffType type;
    public int templateId;
    public long amount;
}

/// <summary>Items of one kind in the player's inventory.</summary>
[Record]
public partial class ItemData
{
    public ObjectIdType itemObjectId;
    public int templateId;
    public long amount;
}

/// <summary>How full a building's storage is: at the present rate, it was empty at `startTime` and will be full at `endTime`.</summary>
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
    /// <summary>The kind of building to which the commander is assigned.</summary>
    public EBuildingType deployBuilding;
}

/// <summary>The level of one of a commander's skills.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class CommanderSkillLevel
{
    public int index;
    public int level;
}

/// <summary>The level of one of a commander's abilities.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class CommanderAbility
{
    public int templateId;
    public int level;
}

/// <summary>Construction workers that the player has hired until `expiredTime`.</summary>
[Record]
public partial class HiredWorkerData
{
    public int count;
    public DateTime expiredTime;
}

/// <summary>The target of a march.</summary>
[Record]
public partial class MoveTargetData
{
    public Vector2 targetPosition;
    /// <summary>0 when the target is only a position.</summary>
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

/// <summary>The amount that was collected from one building.</summary>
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
