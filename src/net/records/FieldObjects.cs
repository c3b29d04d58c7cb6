namespace NetworkMessage;

/// <summary>A player's troop on the map.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UserTroopData : FieldObjectData
{
    public long characterId;
    public string characterName;
    public TroopData troop;
    /// <summary>
    /// The id of the place where the troop is stationed or gathers resources, or of the rally that it has joined; otherwise 0.
    /// </summary>
    public long stayAt;
    public EBattleState stayAtBattlestate;
    public int npcKillCount;
    public long allianceId;
    public string allianceInitial;
    public int templeLevel;
    public bool isTutorialObject;
    [Copied(FieldCopy.Cloned)] public List<TroopCurrencyData> troopCurrency;
    public List<TargetOnMeData> targetOnMe;
}

/// <summary>A monster on the map that a single troop can attack.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class NPCData : SpotSpawnFieldObjectData
{
    public ENPCType npcType;
    public int npcTemplateId;
    public int npcLevel;
    public DateTime spawnTime;
    public long aliveTimeSec;
    public TroopData troop;
    public List<TargetOnMeData> targetOnMe;
    /// <summary>The id of the only character who sees this monster, in the introduction to the game; 0 for all other monsters.</summary>
    public long tutorialSpawnOwner;
    public string ownerName;
}

/// <summary>A player's city on the map.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class CityData : FieldObjectData
{
    public long characterId;
    public string characterName;
    public byte characterImage;
    public int templeLevel;
    public ECivilizationType civilType;
    /// <summary>The commander who defends the city.</summary>
    public int commanderId;
    public long allianceId;
    public string allianceInitial;
    public ESocialBuildingState buildingState;
    public List<TargetOnMeData> targetOnMe;
    public bool usingPeaceShield;
    public int kingdomTitleTemplateId;
    /// <summary>One bit for each effect that the city shows. The bit's number is `Idx` in the effect's table row.</summary>
    public long effects;
}

/// <summary>A gather point, where troops gather resources.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class GatherObjectData : SpotSpawnFieldObjectData
{
    public EGatherObjectType gatherType;
    public int gatherObjectLevelTemplateId;
    /// <summary>The id of the troop that gathers there, or 0.</summary>
    public long troopObjectId;
    public int templeLevel;
    public long amount;
    public List<TargetOnMeData> targetOnMe;
}

/// <summary>A monster nest, which only rallies can attack.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class MonsterNestData : SpotSpawnFieldObjectData
{
    public int templateId;
    public int levelTemplateId;
    public DateTime spawnTime;
    public long aliveTimeSec;
    public List<TargetOnMeData> targetOnMe;
}

/// <summary>A building that an alliance has built on the map.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceBuildingData : FieldObjectData
{
    public bool isExistsOwner;
    public long allianceId;
    public string allianceInitial;
    public AllianceSymbol symbol;
    public int templateId;
    public ETerritoryState state;
    public double hp;
    public double maxHp;
    public EConstructState constructState;
    /// <summary>The land that belongs to the building.</summary>
    public OccupationFlags occupationFlags;
    public EAllianceBuildingState buildingState;
    public DateTime buildingStateUpdatetime;
    public DateTime extinguishDate;
    public List<TargetOnMeData> targetOnMe;
}

/// <summary>A rally: troops of an alliance that gather for a common attack or march to it.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RallyObjectData : FieldObjectData
{
    public long characterId;
    public string characterName;
    public long leaderCastleObjectId;
    public int templeLevel;
    public long targetObjectId;
    public long allianceId;
    public string allianceInitial;
    public ERallyStateType state;
    public DateTime lastStateUpdateTime;
    public DateTime startTime;
    /// <summary>Seconds from `startTime` on in which members can join.</summary>
    public int readyTime;
    public ERallyUnitRecommendFlag unitRecommendFlag;
    public long totalSoldierAmount;
    public StationData stationData;
    public TroopData troopData;
    public List<TargetOnMeData> targetOnMe;
}

/// <summary>A crack, a building that alliances fight for.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class CrackObjectData : FieldObjectData
{
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol symbol;
    public int templateId;
    public EOccupiedBuildingState buildingState;
    public DateTime buildingStateLastUpdateTime;
    public ETerritoryState territoryState;
    public OccupationFlags occupationFlags;
    public List<TargetOnMeData> targetOnMe;
    public bool firstRewarded;
}

/// <summary>A pass, the gate between two regions. Alliances fight for it.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class PassObjectData : FieldObjectData
{
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol symbol;
    public int templateId;
    public EOccupiedBuildingState buildingState;
    public DateTime buildingStateLastUpdateTime;
    public ETerritoryState territoryState;
    public OccupationFlags occupationFlags;
    public List<TargetOnMeData> targetOnMe;
    public bool firstRewarded;
}

/// <summary>A resource building. It belongs to the alliance on whose territory it stands; `allianceId` is 0 while there is none.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceResourceObjectData : FieldObjectData
{
    public EAllianceResourceObjectType resourceType;
    public int templateId;
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol symbol;
}

/// <summary>A player's scout on the map.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class ScoutObjectData : FieldObjectData
{
    public long characterId;
    public string characterName;
    public long allianceId;
    public string allianceInitial;
    /// <summary>The number of the scout among those of the player.</summary>
    public int index;
    public EScoutState state;
    public DateTime lastStateUpdateTime;
    public FieldObjectMoveData moveData;
    public EFieldObjectType targetObjectType;
    public long targetObjectId;
    public bool isTutorialObject;
}

/// <summary>The sanctuary in the middle of the map. Alliances fight for it.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class LokiSanctuaryObjectData : FieldObjectData
{
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
    public string allianceLeaderName;
    public AllianceSymbol symbol;
    public int templateId;
    public EOccupiedBuildingState buildingState;
    public DateTime buildingStateLastUpdateTime;
    public ETerritoryState territoryState;
    public OccupationFlags occupationFlags;
    public List<TargetOnMeData> targetOnMe;
    public bool firstRewarded;
}

/// <summary>Resources that a troop has brought to an alliance.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class TroopContributeCurrencyData
{
    public long allianceId;
    public ECurrencyType currencyType;
    public long amount;
}

/// <summary>An enemy that only rallies can attack.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RallyNPCData : FieldObjectData
{
    public ERallyNpcType rallyNpcType;
    public int rallyNpcTemplateId;
    public DateTime spawnTime;
    public TroopData troop;
    public List<TargetOnMeData> targetOnMe;
}

/// <summary>A boss that the whole kingdom fights.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RaidBossData : FieldObjectData
{
    public ERaidBossType raidBossType;
    public int raidBossTemplateid;
    public TroopData troop;
    public List<TargetOnMeData> targetOnMe;
}
