using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// <summary>One troop's work at a gather point.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class GatherData
{
    /// <summary>What the troop had loaded when this was told.</summary>
    public long amount;
    public DateTime startTime;
    public DateTime endTime;
    /// <summary>Units a second.</summary>
    public double speedUpGathering;
    public long maxLoadAmount;
}

/// <summary>The progress of an alliance building.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class ConstructData
{
    public DateTime constructStartDate;
    public DateTime constructEndDate;
    /// <summary>Work done before this run.</summary>
    public int constructElapsedCost;
    public float constructSpeed;
    public float constructSpeedRatio;
}

/// <summary>An object of the map with all that is known of it. What derives from it adds what its kind needs.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectData
{
    public int serverId;
    public long objectId;
    public EFieldObjectDataType dataType;
    public EFieldObjectType type;
    public Vector2 position;
    public float radius;
    public FieldObjectBattleData battleData;
}

/// <summary>An object that appears at a fixed spot.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class SpotSpawnFieldObjectData : FieldObjectData { public int spawnSpotTemplateId; }

/// <summary>A carriage that brings resources to a member of the alliance.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class AssistCarriageObjectData : FieldObjectData
{
    public int index;
    public long characterId;
    public string characterName;
    public long allianceId;
    public string allianceInitial;
    public long targetObjectId;
    public bool doAssist;
    public bool isCanceled;
    public FieldObjectMoveData moveData;
    [Copied(FieldCopy.Shared)] public List<CurrencyData> assistCurrencyData;
}

/// <summary>How an object moves.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectMoveData
{
    public EMoveState state;
    public EMoveState prevState;
    public List<Vector2> path;
    /// <summary>The point of the path that comes next.</summary>
    public int pathIndex;
    public Vector2 targetPosition;
    public long targetObjectId;
    /// <summary>Map units a second.</summary>
    public float speed;
}

/// <summary>The city and the alliance that a troop belongs to.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectTargetRelationData
{
    public long cityId;
    public long allianceId;
}

/// <summary>Someone on the way to an object.</summary>
[Record]
public partial class TargetOnMeData
{
    public long objectId;
    public long allianceId;
    public List<Vector2> path;
}

/// <summary>Someone on the way to an object, as a warning tells it.</summary>
[Record]
public partial class TargetOnMeDetailData
{
    public long objectId;
    public long allianceId;
    public string allianceInitial;
    public string characterName;
    public EFieldObjectType objectType;
    public TroopData troopData;
    public List<Vector2> path;
    public int commanderLevel;
    public int subCommanderLevel;
}

/// <summary>How an object fights.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectBattleData
{
    public long targetObjectId;
    public EBattleState state;
    /// <summary>The same in the finer steps of the server.</summary>
    public EBattleServerState serverState;
    public int commanderId;
    public int subCommanderId;
    public int ragePoint;
    public long maxSoldierAmount;
    public long curSoldierAmount;
    public bool isWander;
}

/// <summary>Commanders and soldiers on the way.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class TroopData
{
    public int commanderId;
    public int subCommanderId;
    public float troopBattleRange;
    public SharedList<SoldierData> soldierData;
    public FieldObjectMoveData moveData;
    public FieldObjectTargetRelationData targetRelationData;
}

/// <summary>Soldiers of one kind in a prepared troop.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class SoldierDeckData
{
    public int templateId;
    public long amount;
}

/// <summary>A troop that the player has put together in advance.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class TroopDeckData
{
    public int index;
    [Copied(FieldCopy.Shared)] public TroopMetaData troopMetaDatas;
}

/// <summary>Who is in it.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class TroopMetaData
{
    public int commanderTId;
    public int subCommanderTId;
    [Copied(FieldCopy.Shared)] public List<SoldierDeckData> soldiers;
}

/// <summary>What a troop carries, and where it came from.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class TroopCurrencyData
{
    public ETroopCurrencyObtainType obtainType;
    public ECurrencyType currencyType;
    public long amount;
}
