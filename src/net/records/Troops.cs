using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// One troop's work at a gather point.
[Record(Copy = CopyKind.Clone)]
public partial class GatherData
{
    /// What the troop had loaded when this was told.
    public long amount;
    public DateTime startTime;
    public DateTime endTime;
    /// Units a second.
    public double speedUpGathering;
    public long maxLoadAmount;
}

/// The progress of an alliance building.
[Record(Copy = CopyKind.Clone)]
public partial class ConstructData
{
    public DateTime constructStartDate;
    public DateTime constructEndDate;
    /// Work done before this run.
    public int constructElapsedCost;
    public float constructSpeed;
    public float constructSpeedRatio;
}

/// An object of the map with all that is known of it. What derives from it adds what its kind needs.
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

/// An object that appears at a fixed spot.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class SpotSpawnFieldObjectData : FieldObjectData { public int spawnSpotTemplateId; }

/// A carriage that brings resources to a member of the alliance.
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

/// How an object moves.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectMoveData
{
    public EMoveState state;
    public EMoveState prevState;
    public List<Vector2> path;
    /// The point of the path that comes next.
    public int pathIndex;
    public Vector2 targetPosition;
    public long targetObjectId;
    /// Map units a second.
    public float speed;
}

/// The city and the alliance that a troop belongs to.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectTargetRelationData
{
    public long cityId;
    public long allianceId;
}

/// Someone on the way to an object.
[Record]
public partial class TargetOnMeData
{
    public long objectId;
    public long allianceId;
    public List<Vector2> path;
}

/// Someone on the way to an object, as a warning tells it.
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

/// How an object fights.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectBattleData
{
    public long targetObjectId;
    public EBattleState state;
    /// The same in the finer steps of the server.
    public EBattleServerState serverState;
    public int commanderId;
    public int subCommanderId;
    public int ragePoint;
    public long maxSoldierAmount;
    public long curSoldierAmount;
    public bool isWander;
}

/// Commanders and soldiers on the way.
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

/// Soldiers of one kind in a prepared troop.
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class SoldierDeckData
{
    public int templateId;
    public long amount;
}

/// A troop that the player has put together in advance.
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class TroopDeckData
{
    public int index;
    [Copied(FieldCopy.Shared)] public TroopMetaData troopMetaDatas;
}

/// Who is in it.
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class TroopMetaData
{
    public int commanderTId;
    public int subCommanderTId;
    [Copied(FieldCopy.Shared)] public List<SoldierDeckData> soldiers;
}

/// What a troop carries, and where it came from.
[Record(Copy = CopyKind.Clone)]
public partial class TroopCurrencyData
{
    public ETroopCurrencyObtainType obtainType;
    public ECurrencyType currencyType;
    public long amount;
}
