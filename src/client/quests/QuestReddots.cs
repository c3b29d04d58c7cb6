namespace Verdanth;

/// <summary>A badge that counts the side quests, tasks and chests of the day that can be claimed.</summary>
public sealed record HasQuestReddot : ReddotHandler
{
    public override int Internal_Evaluate() => QuestManager.Instance.GetWholePureQuests().Count(static quest => quest.IsCompelete);
}

/// <summary>
/// A badge that counts what can be claimed on one tab of the tasks' window: the day's tasks and chests, or the side quests.
/// </summary>
public sealed record HasQuestTypeReddot : ReddotHandler
{
    public bool IsDailyQuest { get; set; }

    public override int Internal_Evaluate() =>
        QuestManager.Instance.GetWholePureQuests().Count(quest => quest.IsCompelete && quest is DailyQuestAttainmentData == IsDailyQuest);
}

/// <summary>The badge of a side quest that can be claimed.</summary>
public sealed record HasSideQuestItemReddot : ReddotHandler
{
    public int TemplateId { get; set; }

    public override int Internal_Evaluate() => QuestManager.Instance.GetSpecificSideQuest(TemplateId) is { IsCompelete: true } ? 1 : 0;
}

/// <summary>The badge of a task or chest of the day that can be claimed.</summary>
public sealed record HasDailyQuestItemReddot : ReddotHandler
{
    public int GroupTemplateId { get; set; }

    public override int Internal_Evaluate() =>
        QuestManager.Instance.GetSpecificDailyQuest(GroupTemplateId) is { IsCompelete: true } ? 1 : 0;
}

/// <summary>The badge of an event's quest that can be claimed.</summary>
public sealed record HasEventQuestRewardReddot : ReddotHandler
{
    public int ScheduleTId { get; set; }
    public int QuestIdentifier { get; set; }
    public EEventType EventType { get; set; }

    public override int Internal_Evaluate() =>
        QuestManager.Instance.GetEventQuest(ScheduleTId, EventType, QuestIdentifier) is { IsCompelete: true } ? 1 : 0;
}

/// <summary>A badge that counts the missions of the story's current chapter that can be claimed.</summary>
public sealed record HasGuideMissionRewardReddot : ReddotHandler
{
    public override int Internal_Evaluate() =>
        QuestManager.Instance.GetGuideMissions().CurrentActivatedAttainments?.Count(static mission => mission.IsClaimable) ?? 0;
}

/// <summary>The badge of a chapter's own reward, which can be claimed once all its missions are.</summary>
public sealed record HasGuideMissionChapterRewardReddot : ReddotHandler
{
    public override int Internal_Evaluate() => QuestManager.Instance.GetGuideMissions().IsActivatedChapterAttianmentsAllRewarded ? 1 : 0;
}
