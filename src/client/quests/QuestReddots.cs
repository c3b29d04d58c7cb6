using NetworkMessage;

namespace Verdanth;

/// <summary>The side quests, tasks and chests of the day that can be claimed.</summary>
public sealed record HasQuestReddot : ReddotHandler
{
    public override int Internal_Evaluate() => QuestManager.Instance.GetWholePureQuests().Count(static quest => quest.IsCompelete);
}

/// <summary>The same for one tab of the tasks' window.</summary>
public sealed record HasQuestTypeReddot : ReddotHandler
{
    public bool IsDailyQuest { get; set; }

    public override int Internal_Evaluate() =>
        QuestManager.Instance.GetWholePureQuests().Count(quest => quest.IsCompelete && quest is DailyQuestAttainmentData == IsDailyQuest);
}

/// <summary>One side quest that can be claimed.</summary>
public sealed record HasSideQuestItemReddot : ReddotHandler
{
    public int TemplateId { get; set; }

    public override int Internal_Evaluate() => QuestManager.Instance.GetSpecificSideQuest(TemplateId) is { IsCompelete: true } ? 1 : 0;
}

/// <summary>One task or chest of the day that can be claimed.</summary>
public sealed record HasDailyQuestItemReddot : ReddotHandler
{
    public int GroupTemplateId { get; set; }

    public override int Internal_Evaluate() =>
        QuestManager.Instance.GetSpecificDailyQuest(GroupTemplateId) is { IsCompelete: true } ? 1 : 0;
}

/// <summary>One quest of an event that can be claimed.</summary>
public sealed record HasEventQuestRewardReddot : ReddotHandler
{
    public int ScheduleTId { get; set; }
    public int QuestIdentifier { get; set; }
    public EEventType EventType { get; set; }

    public override int Internal_Evaluate() =>
        QuestManager.Instance.GetEventQuest(ScheduleTId, EventType, QuestIdentifier) is { IsCompelete: true } ? 1 : 0;
}

/// <summary>The missions of the current chapter that can be claimed.</summary>
public sealed record HasGuideMissionRewardReddot : ReddotHandler
{
    public override int Internal_Evaluate() =>
        QuestManager.Instance.GetGuideMissions().CurrentActivatedAttainments?.Count(static mission => mission.IsClaimable) ?? 0;
}

/// <summary>The chapter's own reward waits.</summary>
public sealed record HasGuideMissionChapterRewardReddot : ReddotHandler
{
    public override int Internal_Evaluate() => QuestManager.Instance.GetGuideMissions().IsActivatedChapterAttianmentsAllRewarded ? 1 : 0;
}
