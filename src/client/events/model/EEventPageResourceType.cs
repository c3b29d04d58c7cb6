namespace Verdanth;

/// <summary>The pages of the events' window. `EventResource` names the template of each.</summary>
public enum EEventPageResourceType
{
    None,
    QuestOnly,
    DailyOpenQuest,
    SwitchPointQuest,
    SwitchPointQuestScoreboard,
    StageRanking,
    StageRankingScoreboard,
    ItemExchange,
    ProbabilityDropBoss,
    ProbabilityDropNormal,
    ProbabilityDropNormalScoreboard,
    ProbabilityDropVozizid,
    AllianceEventRankingNest,
    AllianceEventRankingFlag,
}
