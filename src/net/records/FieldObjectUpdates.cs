using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// Something about an object of the map that has changed. What derives from it tells what.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectUpdateData
{
    public long objectId;
    public EFieldObjectDataType dataType;
}

/// A troop's soldiers.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopSoldierData : FieldObjectUpdateData
{
    public SharedList<SoldierData> soldierData;
    public float radius;
    public float battleRange;
}

/// A troop's movement, and where it is now.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopMoveData : FieldObjectUpdateData
{
    public FieldObjectMoveData moveData;
    public Vector2 position;
}

/// How an object fights.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopBattleData : FieldObjectUpdateData { public FieldObjectBattleData battleData; }

/// What a troop carries.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopCargoData : FieldObjectUpdateData { [Copied(FieldCopy.Cloned)] public List<TroopCurrencyData> troopcurrency; }

/// Where an object is.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdatePositionData : FieldObjectUpdateData { public Vector2 position; }

/// How wide an object is.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateRadiusData : FieldObjectUpdateData { public float radius; }

/// Who leads a troop and where it stays.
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

/// What an enemy is.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateNPCData : FieldObjectUpdateData
{
    public ENPCType npcType;
    public int npcTemplateId;
    public int npcLevel;
    public DateTime spawnTime;
    public string ownerName;
}

/// Who lives in a city and how it stands.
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

/// Who gathers at a place and what is left.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateGatherObjectData : FieldObjectUpdateData
{
    public int gatherObjectLevelTemplateId;
    public long troopObjectId;
    public int templeLevel;
    public long amount;
}

/// What a nest is.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateMonsterNestData : FieldObjectUpdateData
{
    public int templateId;
    public int levelTemplateId;
    public DateTime spawnTime;
}

/// Whose an alliance building is and how it stands.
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

/// The land that an alliance building covers.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateAllianceBuildingTerritoryData : FieldObjectUpdateData { public OccupationFlags occupationFlags; }

/// Who is on the way to an object.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTargetOnMeData : FieldObjectUpdateData { public List<TargetOnMeData> targetOnMeList; }

/// Who holds a crack.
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

/// Whom a troop belongs to.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopTargetRelationData : FieldObjectUpdateData { public FieldObjectTargetRelationData relationData; }

/// How much an object can still take.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateObjectHpData : FieldObjectUpdateData { public double hp; }

/// Who holds a pass.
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

/// Whose a mine or field is.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateAllianceResourceObjectData : FieldObjectUpdateData
{
    public long serverId;
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol symbol;
}

/// What a scout does.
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

/// Who holds the sanctuary.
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

/// Where a carriage goes.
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

/// What a rally enemy is.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateRallyNPCData : FieldObjectUpdateData
{
    public ERallyNpcType rallyNpcType;
    public int rallyNpcTemplateId;
    public DateTime spawnTime;
}

/// What a raid boss is.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateRaidBossData : FieldObjectUpdateData
{
    public ERaidBossType raidBossType;
    public int raidBossTemplateId;
}
