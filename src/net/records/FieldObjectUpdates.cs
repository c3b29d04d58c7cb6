using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectUpdateData
{
    public long objectId;
    public EFieldObjectDataType dataType;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopSoldierData : FieldObjectUpdateData
{
    public SharedList<SoldierData> soldierData;
    public float radius;
    public float battleRange;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopMoveData : FieldObjectUpdateData
{
    public FieldObjectMoveData moveData;
    public Vector2 position;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopBattleData : FieldObjectUpdateData { public FieldObjectBattleData battleData; }

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopCargoData : FieldObjectUpdateData { [Copied(FieldCopy.Cloned)] public List<TroopCurrencyData> troopcurrency; }

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdatePositionData : FieldObjectUpdateData { public Vector2 position; }

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateRadiusData : FieldObjectUpdateData { public float radius; }

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateUserTroopData : FieldObjectUpdateData
{
    public string characterName;
    public long stayAt;
    public int npcKillCount;
    public long allianceId;
    public string allianceInitial;
    public int templeLevel;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateNPCData : FieldObjectUpdateData
{
    public ENPCType npcType;
    public int npcTemplateId;
    public int npcLevel;
    public DateTime spawnTime;
    public string ownerName;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateCityData : FieldObjectUpdateData
{
    public string characterName;
    public byte characterImage;
    public int templeLevel;
    public ECivilizationType civilType;
    public int commanderId;
    public long allianceId;
    public string allianceInitial;
    public ESocialBuildingState buildingState;
    public bool usingPeaceShield;
    public int kingdomTitleTemplateId;
    public long effects;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateGatherObjectData : FieldObjectUpdateData
{
    public int gatherObjectLevelTemplateId;
    public long troopObjectId;
    public int templeLevel;
    public long amount;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateMonsterNestData : FieldObjectUpdateData
{
    public int templateId;
    public int levelTemplateId;
    public DateTime spawnTime;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateAllianceBuildingData : FieldObjectUpdateData
{
    public bool isExistsOwner;
    public long allianceId;
    public string allianceInitial;
    public AllianceSymbol symbol;
    public ETerritoryState state;
    public double hp;
    public double maxHp;
    public EConstructState constructState;
    public EAllianceBuildingState buildingState;
    public DateTime buildingStateUpdatetime;
    public DateTime extinguishDate;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateAllianceBuildingTerritoryData : FieldObjectUpdateData { public OccupationFlags occupationFlags; }

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTargetOnMeData : FieldObjectUpdateData { public List<TargetOnMeData> targetOnMeList; }

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateCrackData : FieldObjectUpdateData
{
    public int serverId;
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol symbol;
    public EOccupiedBuildingState state;
    public DateTime stateLastUpdateTime;
    public ETerritoryState territoryState;
    public bool firstRewarded;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopTargetRelationData : FieldObjectUpdateData { public FieldObjectTargetRelationData relationData; }

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateObjectHpData : FieldObjectUpdateData { public double hp; }

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdatePassData : FieldObjectUpdateData
{
    public long serverId;
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol symbol;
    public EOccupiedBuildingState state;
    public DateTime stateLastUpdateTime;
    public ETerritoryState territoryState;
    public bool firstRewarded;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateAllianceResourceObjectData : FieldObjectUpdateData
{
    public long serverId;
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol symbol;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateScoutData : FieldObjectUpdateData
{
    public string characterName;
    public long allianceId;
    public string allianceInitial;
    public EScoutState state;
    public DateTime lastStateUpdateTime;
    public EFieldObjectType targetObjectType;
    public long targetObjectId;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateLokiSanctuaryData : FieldObjectUpdateData
{
    public long serverId;
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
    public string allianceLeaderName;
    public AllianceSymbol symbol;
    public EOccupiedBuildingState state;
    public DateTime stateLastUpdateTime;
    public ETerritoryState territoryState;
    public bool firstRewarded;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateAssistCarriageData : FieldObjectUpdateData
{
    public string characterName;
    public long allianceId;
    public string allianceInitial;
    public long targetObjectId;
    public bool doAssist;
    public bool isCanceled;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateRallyNPCData : FieldObjectUpdateData
{
    public ERallyNpcType rallyNpcType;
    public int rallyNpcTemplateId;
    public DateTime spawnTime;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateRaidBossData : FieldObjectUpdateData
{
    public ERaidBossType raidBossType;
    public int raidBossTemplateId;
}
