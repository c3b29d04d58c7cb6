using DataCenter;
using DataCenter.GuideMission;

namespace Verdanth;

/// <summary>A mission of the story.</summary>
public sealed class GuideMissionAttainmentData(GuideMissionChapterData chapter, QuestNode row)
    : QuestAttainment(row.TemplateId, row.AttainmentId, row.GoalAmount, row.QuestRewardList)
{
    public string QuestId => row.Id;
    public int SubQuestNumber => row.SubQuestNumber;

    /// <summary>The numbers of the chapter and of the mission in it, such as "6-2".</summary>
    public string QuestNumberTag => $"{chapter.Number}{GuideMissions.QeustNumberTagSeparator}{SubQuestNumber}";

    /// <summary>The name under which the analytics record that the mission was claimed; empty when they don't.</summary>
    public string Funnel => row.Funnel ?? "";

    /// <summary>The mission that must be claimed first; null for none.</summary>
    public GuideMissionAttainmentData? Previous => row.PrevQuest is { } id ? chapter.GetAttainmentData(id) : null;

    /// <summary>
    /// Whether the mission cannot be claimed yet, since its chapter is still to come or another mission must be claimed first. Its progress
    /// counts all the same.
    /// </summary>
    public bool Locked => !IsRewareded && (!chapter.IsOpened || Previous is { IsRewareded: false });

    public bool IsClaimable => IsCompelete && !Locked;

    public override string Name => IsCompelete ? Desc + StringTable.GetUIString("GuideMissionQuestComplete") : Desc;
}
