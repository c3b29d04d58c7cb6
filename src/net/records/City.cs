using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// A building of the city.
[Record(Copy = CopyKind.Clone)]
public partial class BuildingData
{
    public ObjectIdType objectId;
    public int templateId;
    public int level;
    /// The cell of its anchor.
    public int x;
    public int y;
}

/// A building as it is now, and why it changed.
[Record(Copy = CopyKind.Clone)]
public partial class BuildingUpdateData
{
    public EBuildingUpdateReason reason;
    public BuildingData data;
}

/// A building and its new cell.
[Record]
public partial class BuildingMoveData
{
    public ObjectIdType objectId;
    public int x;
    public int y;
}

/// Work that takes server time.
[Record(Copy = CopyKind.Clone)]
public partial class TimeJobData
{
    public ObjectIdType jobObjectId;
    public ETimeJobType jobType;
    /// The building that does it.
    public ObjectIdType buildingObjectId;
    public int templateId;
    public int category;
    public int level;
    public int amount;
    public long param1;
    public long param2;
    public DateTime startTime;
    /// In seconds, like the two that follow.
    public int needTime;
    public int reduceTime;
    public int supportReduceTime;
    /// The alliance was asked for help.
    public bool supportRegistered;
}

/// An amount of a currency.
[Record(Copy = CopyKind.Clone)]
public partial class CurrencyData
{
    public ECurrencyType type;
    public long amount;
}

/// An amount of points, some of which fill up with time.
[Record(Copy = CopyKind.Clone)]
public partial class PointData
{
    public EPointType type;
    public long amount;
    public DateTime lastChargeTime;
}

/// What an alliance has of a currency.
[Record(Copy = CopyKind.Clone)]
public partial class AllianceCurrencyData
{
    public EAllianceCurrencyType type;
    public long amount;
}

/// The most that an alliance can have of a currency.
[Record(Copy = CopyKind.Clone)]
public partial class AllianceCurrencyMaxData
{
    public EAllianceCurrencyType type;
    public long maxAmount;
}

/// One thing that is given or paid, whatever it is.
[Record(Copy = CopyKind.Clone)]
public partial class StuffData
{
    public EStuffType type;
    public int templateId;
    public long amount;
}

/// A stack in the inventory.
[Record]
public partial class ItemData
{
    public ObjectIdType itemObjectId;
    public int templateId;
    public long amount;
}

/// Since when a building produces, and when it is full.
[Record(Copy = CopyKind.Clone)]
public partial class MaterialProductionData
{
    public ObjectIdType buildingObjectId;
    public EBuildingType type;
    public DateTime startTime;
    public DateTime endTime;
}

/// A commander of the player.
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
    /// The kind of building in which the commander helps.
    public EBuildingType deployBuilding;
}

/// The level of one skill.
[Record(Copy = CopyKind.Clone)]
public partial class CommanderSkillLevel
{
    public int index;
    public int level;
}

/// The level of one ability.
[Record(Copy = CopyKind.Clone)]
public partial class CommanderAbility
{
    public int templateId;
    public int level;
}

/// Workers who let more be built at a time.
[Record]
public partial class HiredWorkerData
{
    public int count;
    public DateTime expiredTime;
}

/// Where a troop is sent.
[Record]
public partial class MoveTargetData
{
    public Vector2 targetPosition;
    /// 0 for a place without an object.
    public long targetObjectId;
}

/// Soldiers of one kind in one state.
[Record(Copy = CopyKind.Clone)]
public partial class SoldierData
{
    public int templateId;
    public ESoldierState state;
    public long amount;
}

/// What one building gave.
[Record]
public partial class MaterialCollectData
{
    public ObjectIdType objectId;
    public ECurrencyType currencyType;
    public int amount;
}

/// The level of one research.
[Record]
public partial class ResearchData
{
    public int templateId;
    public byte level;
}

/// The state of the guard post.
[Record]
public partial class GuardPostInfo { public long hp; }

/// The state of the wall.
[Record]
public partial class WallStatusInfo
{
    public long hp;
    public ESocialBuildingState state;
    public DateTime lastRepairTime;
}
