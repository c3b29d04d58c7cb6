using DataCenter;
using DataCenter.GuideMission;

namespace Verdanth;

/// <summary>A chapter of the story with its missions.</summary>
public sealed class GuideMissionChapterData
{
    private readonly GuideMissionAttainmentData[] _missions;

    public GuideMissionChapterData(int chapterIdx, ChapterNode chapterNode, bool isChapterRewarded)
    {
        Number = chapterIdx + 1;
        ChapterNode = chapterNode;
        _missions = [.. chapterNode.QuestList.Select(row => new GuideMissionAttainmentData(this, row))];
        if (!isChapterRewarded)
            return;
        foreach (var mission in _missions)
            mission.UpdateAchieve(new AttainContentsSyncData { attainValue = mission.GoalAmount, rewarded = true });
    }

    public ChapterNode ChapterNode { get; }
    public string Id => ChapterNode.Id;

    /// <summary>The chapter's number in the story, from 1.</summary>
    public int Number { get; }

    /// <summary>The address of the chapter's picture. When that is a temple, the player's own temple is shown as it looks now.</summary>
    public string? Picture =>
        ChapterNode.HudButtonImage.Contains($"/{EBuildingType.Temple}-")
        && DataContext.Tables.BuildingBasic.GetDataNode(EBuildingType.Temple) is { } temple
            ? UIBuildingThumbnail.PathOf(
                temple,
                MyCharacterContextManager.Instance.MyCityData?.TempleLevel ?? 1,
                VillageManager.MyVillageData.LatestAge.Value
            )
            : ChapterNode.HudButtonImage;

    /// <summary>Whether this is the chapter that the player is in.</summary>
    public bool IsOpened { get; set; }
    public bool IsAttainmentsRewareded => Array.TrueForAll(_missions, static mission => mission.IsRewareded);

    public IEnumerable<UIStuffIcon.DataParam> ChapterRewards => QuestRewards.Of(ChapterNode.RewardList);

    /// <summary>The main reward, which other chapters show in advance as something to look forward to; null for none.</summary>
    public UIStuffIcon.DataParam? CoreReward =>
        QuestRewards
            .Of(ChapterNode.RewardList.Where(static row => row.IsCoreReward == true))
            .Cast<UIStuffIcon.DataParam?>()
            .FirstOrDefault();

    /// <summary>The missions: first those that can be claimed, then the running, the locked and the claimed ones.</summary>
    public IEnumerable<GuideMissionAttainmentData> SortedAttainments =>
        _missions
            .OrderBy(static mission => mission.IsRewareded)
            .ThenBy(static mission => mission.Locked)
            .ThenByDescending(static mission => mission.IsClaimable)
            .ThenBy(static mission => mission.SubQuestNumber)
            .ThenBy(static mission => mission.TemplateId);

    /// <summary>
    /// The missions that can be claimed one after another, in that order. A mission that is done counts even if it must wait for an earlier
    /// one of them.
    /// </summary>
    public IReadOnlyList<GuideMissionAttainmentData> ClaimableInTurn
    {
        get
        {
            List<GuideMissionAttainmentData> found = [];
            if (!IsOpened)
                return found;
            foreach (var mission in _missions.OrderBy(static one => one.SubQuestNumber))
                if (mission.IsCompelete && (mission.Previous is not { IsRewareded: false } before || found.Contains(before)))
                    found.Add(mission);
            return found;
        }
    }

    public GuideMissionAttainmentData? GetAttainmentData(int templateId) =>
        Array.Find(_missions, mission => mission.TemplateId == templateId);

    public GuideMissionAttainmentData? GetAttainmentData(string id) => Array.Find(_missions, mission => mission.QuestId == id);

    /// <summary>Applies the records of this chapter's missions, and returns those whose rewards have just been claimed.</summary>
    public List<QuestAttainment> UpdateServerData(IEnumerable<GuideMissionQuestData> records)
    {
        List<QuestAttainment> rewarded = [];
        foreach (var record in records)
        {
            if (GetAttainmentData(record.questTemplateId) is not { } mission)
                continue;
            if (record.rewarded && !mission.IsRewareded)
                rewarded.Add(mission);
            mission.UpdateAchieve(record);
        }
        return rewarded;
    }
}
