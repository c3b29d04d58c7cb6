namespace NetworkMessage;

/// The stages of an event's points.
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

/// The kinds of event. EScheduleContentsType counts differently from 8 on.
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

/// What can be planned. EEventType counts differently from 8 on.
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

/// Events in which something can be found.
public enum EEventProbabilityDropType
{
    Normal,
    Boss,
}

/// How one finds it.
public enum EProbabilityDropActionType
{
    Harvest,
    Gather,
    KillNPC,
    KillNest,
    AllianceSupport,
    TroopTraining,
}

/// When the limit for it begins anew.
public enum ECapResetType
{
    None,
    Daily,
}

/// The missions of a battle pass.
public enum EBattlePassMissionType
{
    Daily,
    DailySpecial,
    Season,
}

/// The halves of a battle pass.
public enum EBattlePassRewardRequestType
{
    Free,
    Premium,
    All,
}

/// How kingdoms are matched.
public enum ESeasonMatchRule
{
    Sequential,
    Bracket,
}

/// How far a season is.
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

/// Whose points count in a season.
public enum ESvSPointType
{
    Kingdom,
    Alliance,
    Individual,
}

/// What brings event points.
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

/// How far a stage of the chronicle is.
public enum EChronicleStageState
{
    None,
    Progress,
    Ended,
    Rewarded,
}

/// Who has to reach a goal.
public enum EChronicleConditionType
{
    User,
    Alliance,
    Server,
    Kingdom,
}

/// Goals for players.
public enum EChronicleUserAchieveConditionType
{
    KillMonsterNestCount,
    FogClearCount,
}

/// Goals for alliances.
public enum EChronicleAllianceAchieveConditionType
{
    AllianceFlagCount,
    AllianceGodPowerRanking,
    AllianceOccupiedBuildingCount,
    KillMonsterNestCount,
}

/// Goals for the whole server.
public enum EChronicleServerAchieveConditionType
{
    AttainTempleLevel,
    KillNPCCount,
    FirstOccupyBuildingCount,
    AllianceBuildingCount,
    FogClearCount,
    AllianceMemberCount,
}

/// Goals for kingdoms.
public enum EChronicleKingdomAchieveConditionType
{
    SvSWinner,
}

/// The stars of an area.
public enum EAdventureClearFlag : byte
{
    Clear,
    AllAlive,
    TimeAttack,
}

/// How an area was lost.
public enum EAdventureDefaultType : byte
{
    None,
    Annihilation,
    TimeLimit,
}

/// When enemies appear in an area.
public enum EAdventureEnemySpawnType
{
    Delay,
}
