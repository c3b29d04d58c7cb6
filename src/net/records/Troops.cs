using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

[Record(Copy = CopyKind.Clone)]
public partial class GatherData
{
    public long amount;
    public DateTime startTime;
    public DateTime endTime;
    public double speedUpGathering;
    public long maxLoadAmount;
}

[Record(Copy = CopyKind.Clone)]
public partial class ConstructData
{
    public DateTime constructStartDate;
    public DateTime constructEndDate;
    public int constructElapsedCost;
    public float constructSpeed;
    public float constructSpeedRatio;
}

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

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class SpotSpawnFieldObjectData : FieldObjectData { public int spawnSpotTemplateId; }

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

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectMoveData
{
    public EMoveState state;
    public EMoveState prevState;
    public List<Vector2> path;
    public int pathIndex;
    public Vector2 targetPosition;
    public long targetObjectId;
    public float speed;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectTargetRelationData
{
    public long cityId;
    public long allianceId;
}

[Record]
public partial class TargetOnMeData
{
    public long objectId;
    public long allianceId;
    public List<Vector2> path;
}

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

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectBattleData
{
    public long targetObjectId;
    public EBattleState state;
    public EBattleServerState serverState;
    public int commanderId;
    public int subCommanderId;
    public int ragePoint;
    public long maxSoldierAmount;
    public long curSoldierAmount;
    public bool isWander;
}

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

[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class SoldierDeckData
{
    public int templateId;
    public long amount;
}

[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class TroopDeckData
{
    public int index;
    [Copied(FieldCopy.Shared)] public TroopMetaData troopMetaDatas;
}

[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class TroopMetaData
{
    public int commanderTId;
    public int subCommanderTId;
    [Copied(FieldCopy.Shared)] public List<SoldierDeckData> soldiers;
}

[Record(Copy = CopyKind.Clone)]
public partial class TroopCurrencyData
{
    public ETroopCurrencyObtainType obtainType;
    public ECurrencyType currencyType;
    public long amount;
}
