namespace NetworkMessage;

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class UserTroopData : FieldObjectData
{
    public long characterId;
    public string characterName;
    public TroopData troop;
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
    public long tutorialSpawnOwner;
    public string ownerName;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class CityData : FieldObjectData
{
    public long characterId;
    public string characterName;
    public byte characterImage;
    public int templeLevel;
    public ECivilizationType civilType;
    public int commanderId;
    public long allianceId;
    public string allianceInitial;
    public ESocialBuildingState buildingState;
    public List<TargetOnMeData> targetOnMe;
    public bool usingPeaceShield;
    public int kingdomTitleTemplateId;
    public long effects;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class GatherObjectData : SpotSpawnFieldObjectData
{
    public EGatherObjectType gatherType;
    public int gatherObjectLevelTemplateId;
    public long troopObjectId;
    public int templeLevel;
    public long amount;
    public List<TargetOnMeData> targetOnMe;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class MonsterNestData : SpotSpawnFieldObjectData
{
    public int templateId;
    public int levelTemplateId;
    public DateTime spawnTime;
    public long aliveTimeSec;
    public List<TargetOnMeData> targetOnMe;
}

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
    public OccupationFlags occupationFlags;
    public EAllianceBuildingState buildingState;
    public DateTime buildingStateUpdatetime;
    public DateTime extinguishDate;
    public List<TargetOnMeData> targetOnMe;
}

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
    public int readyTime;
    public ERallyUnitRecommendFlag unitRecommendFlag;
    public long totalSoldierAmount;
    public StationData stationData;
    public TroopData troopData;
    public List<TargetOnMeData> targetOnMe;
}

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

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class ScoutObjectData : FieldObjectData
{
    public long characterId;
    public string characterName;
    public long allianceId;
    public string allianceInitial;
    public int index;
    public EScoutState state;
    public DateTime lastStateUpdateTime;
    public FieldObjectMoveData moveData;
    public EFieldObjectType targetObjectType;
    public long targetObjectId;
    public bool isTutorialObject;
}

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

[Record(Copy = CopyKind.Clone)]
public partial class TroopContributeCurrencyData
{
    public long allianceId;
    public ECurrencyType currencyType;
    public long amount;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RallyNPCData : FieldObjectData
{
    public ERallyNpcType rallyNpcType;
    public int rallyNpcTemplateId;
    public DateTime spawnTime;
    public TroopData troop;
    public List<TargetOnMeData> targetOnMe;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RaidBossData : FieldObjectData
{
    public ERaidBossType raidBossType;
    public int raidBossTemplateid;
    public TroopData troop;
    public List<TargetOnMeData> targetOnMe;
}
