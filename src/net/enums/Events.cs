namespace NetworkMessage;

/// <summary>The stages of an event, each with its own ranking. `Total` is the ranking over all stages.</summary>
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

/// <summary>The kinds of event. The numbers 8 and 9 are swapped in `EScheduleContentsType`.</summary>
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

/// <summary>The kinds of event in the schedule. The numbers 8 and 9 are swapped in `EEventType`.</summary>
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

/// <summary>The kinds of event in which players can find items.</summary>
public enum EEventProbabilityDropType
{
    Normal,
    Boss,
}

/// <summary>The actions by which players can find items during an event.</summary>
public enum EProbabilityDropActionType
{
    Harvest,
    Gather,
    KillNPC,
    KillNest,
    AllianceSupport,
    TroopTraining,
}

/// <summary>When the limit of items that a player can find is reset.</summary>
public enum ECapResetType
{
    None,
    Daily,
}

/// <summary>The kinds of mission in a battle pass.</summary>
public enum EBattlePassMissionType
{
    Daily,
    DailySpecial,
    Season,
}

/// <summary>Which rewards of a battle pass the player takes: the next free one, the next paid one, or all that can be taken.</summary>
public enum EBattlePassRewardRequestType
{
    Free,
    Premium,
    All,
}

/// <summary>How kingdoms are assigned to each other in the war between kingdoms.</summary>
public enum ESeasonMatchRule
{
    Sequential,
    Bracket,
}

/// <summary>The state of a season of the war between kingdoms.</summary>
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

/// <summary>Who gets points in the war between kingdoms.</summary>
public enum ESvSPointType
{
    Kingdom,
    Alliance,
    Individual,
}

/// <summary>The actions that earn points in an event.</summary>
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

/// <summary>The state of a stage of the chronicle.</summary>
public enum EChronicleStageState
{
    None,
    Progress,
    Ended,
    Rewarded,
}

/// <summary>Who has to reach a goal of the chronicle.</summary>
public enum EChronicleConditionType
{
    User,
    Alliance,
    Server,
    Kingdom,
}

/// <summary>The goals that the chronicle can set for a player.</summary>
public enum EChronicleUserAchieveConditionType
{
    KillMonsterNestCount,
    FogClearCount,
}

/// <summary>The goals that the chronicle can set for an alliance.</summary>
public enum EChronicleAllianceAchieveConditionType
{
    AllianceFlagCount,
    AllianceGodPowerRanking,
    AllianceOccupiedBuildingCount,
    KillMonsterNestCount,
}

/// <summary>The goals that the chronicle can set for all players of a server.</summary>
public enum EChronicleServerAchieveConditionType
{
    AttainTempleLevel,
    KillNPCCount,
    FirstOccupyBuildingCount,
    AllianceBuildingCount,
    FogClearCount,
    AllianceMemberCount,
}

/// <summary>The goals that the chronicle can set for a kingdom.</summary>
public enum EChronicleKingdomAchieveConditionType
{
    SvSWinner,
}

/// <summary>The three conditions for stars in an area of the adventure: winning, losing no troop, and winning in time.</summary>
public enum EAdventureClearFlag : byte
{
    Clear,
    AllAlive,
    TimeAttack,
}

/// <summary>Why the player has lost in an area of the adventure.</summary>
public enum EAdventureDefaultType : byte
{
    None,
    Annihilation,
    TimeLimit,
}

/// <summary>When enemies appear in an area of the adventure.</summary>
public enum EAdventureEnemySpawnType
{
    Delay,
}
