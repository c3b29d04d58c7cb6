namespace NetworkMessage;

/// <summary>The stages of an event's points.</summary>
public enum EEventPointType
{
    Total,
    Stage1,
    Stage2,
    Stage3,
    Stage4,
    Stage5,
    Stage6,
}

/// <summary>The kinds of event. EScheduleContentsType counts differently from 8 on.</summary>
public enum EEventType
{
    EventSimpleQuest,
    EventDailyOpenQuest,
    EventSwitchPointQuest,
    EventStageRanking,
    EventItemExchange,
    EventDailyResetQuest,
    EventProbabilityDrop,
    EventSpawnVozizid,
    EventBattlePass,
    EventAllianceRankingNest,
    EventAllianceRankingFlag,
    EventGrowthFundQuest,
    Count,
}

/// <summary>What can be planned. EEventType counts differently from 8 on.</summary>
public enum EScheduleContentsType
{
    EventSimpleQuest,
    EventDailyOpenQuest,
    EventSwitchPointQuest,
    EventStageRanking,
    EventItemExchange,
    EventDailyResetQuest,
    EventProbabilityDrop,
    EventSpawnVozizid,
    EventAllianceRankingNest,
    BattlePass,
    EventAllianceRankingFlag,
    Count,
}

/// <summary>Events in which something can be found.</summary>
public enum EEventProbabilityDropType
{
    Normal,
    Boss,
}

/// <summary>How one finds it.</summary>
public enum EProbabilityDropActionType
{
    Harvest,
    Gather,
    KillNPC,
    KillNest,
    AllianceSupport,
    TroopTraining,
}

/// <summary>When the limit for it begins anew.</summary>
public enum ECapResetType
{
    None,
    Daily,
}

/// <summary>The missions of a battle pass.</summary>
public enum EBattlePassMissionType
{
    Daily,
    DailySpecial,
    Season,
}

/// <summary>The halves of a battle pass.</summary>
public enum EBattlePassRewardRequestType
{
    Free,
    Premium,
    All,
}

/// <summary>How kingdoms are matched.</summary>
public enum ESeasonMatchRule
{
    Sequential,
    Bracket,
}

/// <summary>How far a season is.</summary>
public enum ESeasonState
{
    None,
    Standby,
    Prepare,
    Open,
    Close,
    Finish,
    Shutdown,
}

/// <summary>Whose points count in a season.</summary>
public enum ESvSPointType
{
    Kingdom,
    Alliance,
    Individual,
}

/// <summary>What brings event points.</summary>
public enum ESwitchCondition
{
    Switch_NPC_Kill,
    Switch_MonsterNest_Kill,
    Switch_Soldier_Training,
    Switch_Soldier_Kill,
    Switch_Currency_Gather,
    Switch_GodPower_Add,
    Switch_ActionPoint_Use,
    Switch_Accelerate_Use,
    Switch_Currency_Use,
    Switch_Chest_Count,
}

/// <summary>How far a stage of the chronicle is.</summary>
public enum EChronicleStageState
{
    None,
    Progress,
    Ended,
    Rewarded,
}

/// <summary>Who has to reach a goal.</summary>
public enum EChronicleConditionType
{
    User,
    Alliance,
    Server,
    Kingdom,
}

/// <summary>Goals for players.</summary>
public enum EChronicleUserAchieveConditionType
{
    KillMonsterNestCount,
    FogClearCount,
}

/// <summary>Goals for alliances.</summary>
public enum EChronicleAllianceAchieveConditionType
{
    AllianceFlagCount,
    AllianceGodPowerRanking,
    AllianceOccupiedBuildingCount,
    KillMonsterNestCount,
}

/// <summary>Goals for the whole server.</summary>
public enum EChronicleServerAchieveConditionType
{
    AttainTempleLevel,
    KillNPCCount,
    FirstOccupyBuildingCount,
    AllianceBuildingCount,
    FogClearCount,
    AllianceMemberCount,
}

/// <summary>Goals for kingdoms.</summary>
public enum EChronicleKingdomAchieveConditionType
{
    SvSWinner,
}

/// <summary>The stars of an area.</summary>
public enum EAdventureClearFlag : byte
{
    Clear,
    AllAlive,
    TimeAttack,
}

/// <summary>How an area was lost.</summary>
public enum EAdventureDefaultType : byte
{
    None,
    Annihilation,
    TimeLimit,
}

/// <summary>When enemies appear in an area.</summary>
public enum EAdventureEnemySpawnType
{
    Delay,
}
