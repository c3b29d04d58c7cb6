using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// <summary>A change of an object on the map. Each subclass is one kind of change and holds the new values.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class FieldObjectUpdateData
{
    public long objectId;
    public EFieldObjectDataType dataType;
}

/// <summary>The soldiers of a troop have changed.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopSoldierData : FieldObjectUpdateData
{
    public SharedList<SoldierData> soldierData;
    public float radius;
    public float battleRange;
}

/// <summary>A troop's march has changed.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopMoveData : FieldObjectUpdateData
{
    public FieldObjectMoveData moveData;
    public Vector2 position;
}

/// <summary>An object has started or ended a fight, or its soldiers have changed in it.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopBattleData : FieldObjectUpdateData { public FieldObjectBattleData battleData; }

/// <summary>The resources that a troop carries have changed.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopCargoData : FieldObjectUpdateData { [Copied(FieldCopy.Cloned)] public List<TroopCurrencyData> troopcurrency; }

/// <summary>An object has a new position.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdatePositionData : FieldObjectUpdateData { public Vector2 position; }

/// <summary>An object has a new size.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateRadiusData : FieldObjectUpdateData { public float radius; }

/// <summary>The data of a player's troop has changed.</summary>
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

/// <summary>The data of a monster that a single troop can attack has changed.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateNPCData : FieldObjectUpdateData
{
    public ENPCType npcType;
    public int npcTemplateId;
    public int npcLevel;
    public DateTime spawnTime;
    public string ownerName;
}

/// <summary>The data of a city or its player has changed.</summary>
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

/// <summary>The amount left at a gather point has changed, or the troop that gathers there.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateGatherObjectData : FieldObjectUpdateData
{
    public int gatherObjectLevelTemplateId;
    public long troopObjectId;
    public int templeLevel;
    public long amount;
}

/// <summary>The data of a monster nest has changed.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateMonsterNestData : FieldObjectUpdateData
{
    public int templateId;
    public int levelTemplateId;
    public DateTime spawnTime;
}

/// <summary>The owner or the state of an alliance building has changed.</summary>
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

/// <summary>The territory of an alliance building has changed.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateAllianceBuildingTerritoryData : FieldObjectUpdateData { public OccupationFlags occupationFlags; }

/// <summary>The list of troops that march to the object has changed.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTargetOnMeData : FieldObjectUpdateData { public List<TargetOnMeData> targetOnMeList; }

/// <summary>The owner or the state of a crack has changed.</summary>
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

/// <summary>The city or the alliance to which a troop belongs has changed.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateTroopTargetRelationData : FieldObjectUpdateData { public FieldObjectTargetRelationData relationData; }

/// <summary>The durability of an object has changed.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateObjectHpData : FieldObjectUpdateData { public double hp; }

/// <summary>The owner or the state of a pass has changed.</summary>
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

/// <summary>
/// The alliance that owns a resource building, if any. Sent after each change of territory, even if the owner is the same.
/// </summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateAllianceResourceObjectData : FieldObjectUpdateData
{
    public long serverId;
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol symbol;
}

/// <summary>The task or the owner's data of a scout has changed.</summary>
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

/// <summary>The owner or the state of the sanctuary has changed.</summary>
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

/// <summary>The target or the state of a carriage has changed.</summary>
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

/// <summary>The data of an enemy that only rallies can attack has changed.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateRallyNPCData : FieldObjectUpdateData
{
    public ERallyNpcType rallyNpcType;
    public int rallyNpcTemplateId;
    public DateTime spawnTime;
}

/// <summary>The data of a boss that the whole kingdom fights has changed.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UpdateRaidBossData : FieldObjectUpdateData
{
    public ERaidBossType raidBossType;
    public int raidBossTemplateId;
}
