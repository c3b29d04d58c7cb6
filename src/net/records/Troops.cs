using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// <summary>A troop's progress in gathering resources.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class GatherData
{
    /// <summary>The amount that the troop had gathered when the record was sent.</summary>
    public long amount;
    public DateTime startTime;
    public DateTime endTime;
    /// <summary>Resources gathered per second.</summary>
    public double speedUpGathering;
    public long maxLoadAmount;
}

/// <summary>The progress in constructing an alliance building.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class ConstructData
{
    public DateTime constructStartDate;
    public DateTime constructEndDate;
    /// <summary>The work done up to `constructStartDate`, when it was last counted.</summary>
    public int constructElapsedCost;
    public float constructSpeed;
    public float constructSpeedRatio;
}

/// <summary>An object on the map. Each subclass stands for one kind of object.</summary>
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

/// <summary>An object that appears at one of the map's fixed spots.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class SpotSpawnFieldObjectData : FieldObjectData { public int spawnSpotTemplateId; }

/// <summary>A carriage that brings resources to an ally.</summary>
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

/// <summary>The march of an object: its path, target and speed.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectMoveData
{
    public EMoveState state;
    public EMoveState prevState;
    public List<Vector2> path;
    /// <summary>The index in `path` of the point that the object reaches next.</summary>
    public int pathIndex;
    public Vector2 targetPosition;
    public long targetObjectId;
    /// <summary>Map units a second.</summary>
    public float speed;
}

/// <summary>The city and the alliance that own the target of a troop's march.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectTargetRelationData
{
    public long cityId;
    public long allianceId;
}

/// <summary>An object that is marching to another one.</summary>
[Record]
public partial class TargetOnMeData
{
    public long objectId;
    public long allianceId;
    public List<Vector2> path;
}

/// <summary>An object that is marching to another one, with the details that a warning shows.</summary>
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

/// <summary>The state of an object in a fight.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectBattleData
{
    public long targetObjectId;
    public EBattleState state;
    /// <summary>The same state as in `state`, with the finer distinctions that the server makes.</summary>
    public EBattleServerState serverState;
    public int commanderId;
    public int subCommanderId;
    public int ragePoint;
    public long maxSoldierAmount;
    public long curSoldierAmount;
    public bool isWander;
}

/// <summary>The commanders and soldiers of a troop, and their march.</summary>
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

/// <summary>Soldiers of one kind in a troop's preset.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class SoldierDeckData
{
    public int templateId;
    public long amount;
}

/// <summary>A troop's preset: commanders and soldiers that the player has saved for later use.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class TroopDeckData
{
    public int index;
    [Copied(FieldCopy.Shared)] public TroopMetaData troopMetaDatas;
}

/// <summary>The commanders and soldiers in a troop's preset.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class TroopMetaData
{
    public int commanderTId;
    public int subCommanderTId;
    [Copied(FieldCopy.Shared)] public List<SoldierDeckData> soldiers;
}

/// <summary>Resources that a troop carries, and how it got them.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class TroopCurrencyData
{
    public ETroopCurrencyObtainType obtainType;
    public ECurrencyType currencyType;
    public long amount;
}
