using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// <summary>Something about an object of the map that has changed. What derives from it tells what.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectUpdateData
{
    public long objectId;
    public EFieldObjectDataType dataType;
}

/// <summary>A troop's soldiers.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopSoldierData : FieldObjectUpdateData
{
    public SharedList<SoldierData> soldierData;
    public float radius;
    public float battleRange;
}

/// <summary>A troop's movement, and where it is now.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopMoveData : FieldObjectUpdateData
{
    public FieldObjectMoveData moveData;
    public Vector2 position;
}

/// <summary>How an object fights.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopBattleData : FieldObjectUpdateData { public FieldObjectBattleData battleData; }

/// <summary>What a troop carries.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopCargoData : FieldObjectUpdateData { [Copied(FieldCopy.Cloned)] public List<TroopCurrencyData> troopcurrency; }

/// <summary>Where an object is.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdatePositionData : FieldObjectUpdateData { public Vector2 position; }

/// <summary>How wide an object is.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateRadiusData : FieldObjectUpdateData { public float radius; }

/// <summary>Who leads a troop and where it stays.</summary>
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

/// <summary>What an enemy is.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateNPCData : FieldObjectUpdateData
{
    public ENPCType npcType;
    public int npcTemplateId;
    public int npcLevel;
    public DateTime spawnTime;
    public string ownerName;
}

/// <summary>Who lives in a city and how it stands.</summary>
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

/// <summary>Who gathers at a place and what is left.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateGatherObjectData : FieldObjectUpdateData
{
    public int gatherObjectLevelTemplateId;
    public long troopObjectId;
    public int templeLevel;
    public long amount;
}

/// <summary>What a nest is.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateMonsterNestData : FieldObjectUpdateData
{
    public int templateId;
    public int levelTemplateId;
    public DateTime spawnTime;
}

/// <summary>Whose an alliance building is and how it stands.</summary>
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

/// <summary>The land that an alliance building covers.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateAllianceBuildingTerritoryData : FieldObjectUpdateData { public OccupationFlags occupationFlags; }

/// <summary>Who is on the way to an object.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTargetOnMeData : FieldObjectUpdateData { public List<TargetOnMeData> targetOnMeList; }

/// <summary>Who holds a crack.</summary>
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

/// <summary>Whom a troop belongs to.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopTargetRelationData : FieldObjectUpdateData { public FieldObjectTargetRelationData relationData; }

/// <summary>How much an object can still take.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateObjectHpData : FieldObjectUpdateData { public double hp; }

/// <summary>Who holds a pass.</summary>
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

/// <summary>Whose a mine or field is.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateAllianceResourceObjectData : FieldObjectUpdateData
{
    public long serverId;
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol symbol;
}

/// <summary>What a scout does.</summary>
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

/// <summary>Who holds the sanctuary.</summary>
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

/// <summary>Where a carriage goes.</summary>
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

/// <summary>What a rally enemy is.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateRallyNPCData : FieldObjectUpdateData
{
    public ERallyNpcType rallyNpcType;
    public int rallyNpcTemplateId;
    public DateTime spawnTime;
}

/// <summary>What a raid boss is.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateRaidBossData : FieldObjectUpdateData
{
    public ERaidBossType raidBossType;
    public int raidBossTemplateId;
}
