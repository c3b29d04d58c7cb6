namespace NetworkMessage;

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

public enum EEventProbabilityDropType
{
    Normal,
    Boss,
}

public enum EProbabilityDropActionType
{
    Harvest,
    Gather,
    KillNPC,
    KillNest,
    AllianceSupport,
    TroopTraining,
}

public enum ECapResetType
{
    None,
    Daily,
}

public enum EBattlePassMissionType
{
    Daily,
    DailySpecial,
    Season,
}

public enum EBattlePassRewardRequestType
{
    Free,
    Premium,
    All,
}

public enum ESeasonMatchRule
{
    Sequential,
    Bracket,
}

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

public enum ESvSPointType
{
    Kingdom,
    Alliance,
    Individual,
}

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

public enum EChronicleStageState
{
    None,
    Progress,
    Ended,
    Rewarded,
}

public enum EChronicleConditionType
{
    User,
    Alliance,
    Server,
    Kingdom,
}

public enum EChronicleUserAchieveConditionType
{
    KillMonsterNestCount,
    FogClearCount,
}

public enum EChronicleAllianceAchieveConditionType
{
    AllianceFlagCount,
    AllianceGodPowerRanking,
    AllianceOccupiedBuildingCount,
    KillMonsterNestCount,
}

public enum EChronicleServerAchieveConditionType
{
    AttainTempleLevel,
    KillNPCCount,
    FirstOccupyBuildingCount,
    AllianceBuildingCount,
    FogClearCount,
    AllianceMemberCount,
}

public enum EChronicleKingdomAchieveConditionType
{
    SvSWinner,
}

public enum EAdventureClearFlag : byte
{
    Clear,
    AllAlive,
    TimeAttack,
}

public enum EAdventureDefaultType : byte
{
    None,
    Annihilation,
    TimeLimit,
}

public enum EAdventureEnemySpawnType
{
    Delay,
}
