/*
 * Leads a player through the story by two stored facts: the last rewarded chapter and the set of
 * claimed missions. Current derives the open chapter from the first, and only that chapter's
 * missions are reported and can be claimed. Claim adds missions to the set; once it holds the
 * whole chapter, ClaimChapter pays and moves the last rewarded chapter on, which opens the next.
 * Quest states are built afresh for each use and never stored. OpenChapter rewrites both facts,
 * for grown cities and for the command.
 */
using ChapterRow = DataCenter.GuideMission.ChapterNode;
using MissionRow = DataCenter.GuideMission.QuestNode;

namespace Realm;

/// <summary>The story's chapters and missions. What a player has done before a mission opens counts for it, too.</summary>
internal sealed class StoryFeature : Feature
{
    private AttainmentFeature Attainments => Realm.Feature<AttainmentFeature>();
    private ChapterRow[] Chapters => Realm.Tables.GuideMission.ChapterList;

    protected override void Begin()
    {
        On<CS_GUIDE_MISSION_QUEST_RECEIVE_REWARD>(
            (player, message) => player.Send(new SC_GUIDE_MISSION_QUEST_RECEIVE_REWARD { result = Claim(player, message.questTId) })
        );
        On<CS_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD>(ClaimChapter);
        Command("StoryChapter", (Player player, int number) => OpenChapter(player, number));
        Attainments.Changed += player =>
        {
            if (player.Part<ToldQuests>().News(Records(player), one => one.questTemplateId) is { Count: > 0 } news)
                player.Send(new SC_CHANGE_GUIDE_MISSION_ATTAIN { updateAttainData = news });
        };
    }

    /// <summary>
    /// The number is that of the last chapter, so with 10 chapters 9 count as claimed and the tenth
    /// is open.
    /// </summary>
    public override void Grow(Player player) => OpenChapter(player, Chapters.Length);

    public override void Login(Player player) =>
        player.Send(
            new SC_INIT_GUIDE_MISSION_ATTAIN
            {
                lastRewardedChapter = player.Part<Story>().LastRewardedChapter,
                initAttainData = AllRecords(player),
            }
        );

    /// <summary>Whether the player hasn't claimed the reward of the mission with this id yet.</summary>
    public bool IsOpen(Player player, string missionId) =>
        Chapters
            .SelectMany(chapter => chapter.QuestList)
            .Any(row => row.Id == missionId && !player.Part<Story>().Claimed.Contains(row.TemplateId));

    // Starts the story at the chapter with this number, from 1 on. All chapters before it count as claimed. With a number above the last
    // chapter's, the story is over.
    private void OpenChapter(Player player, int number)
    {
        var story = player.Part<Story>();
        // Number 3 takes the first two chapters; 1 or less takes none, which leaves -1 as the last
        // rewarded one. This goes by the table's order, while Current follows PrevChapter, so the
        // two have to agree.
        var before = Chapters.Take(number - 1).ToArray();
        story.LastRewardedChapter = before.LastOrDefault()?.TemplateId ?? -1;
        // Without clearing, going back to an earlier chapter would leave its missions claimed.
        story.Claimed.Clear();
        story.Claimed.UnionWith(before.SelectMany(chapter => chapter.QuestList).Select(row => row.TemplateId));
        Login(player);
    }

    private ChapterRow? Current(Player player)
    {
        // Both fallbacks must be the same value: that is how a player without a rewarded chapter
        // gets the one that has no predecessor. After the last chapter nothing matches, and the
        // result is null.
        var last = Realm.Tables.GuideMission.GetChapterNodeByIndex(player.Part<Story>().LastRewardedChapter)?.Id ?? "";
        return Chapters.FirstOrDefault(chapter => (chapter.PrevChapter ?? "") == last);
    }

    private EResultCS Claim(Player player, int templateId)
    {
        if (Current(player)?.GetQuestNodeByIndex(templateId) is not { } row)
            return EResultCS.FailedQuestNotExist;
        // IsOpen is true as long as the earlier mission is unclaimed, so the missions of a chapter
        // are claimed in the order that PrevQuest sets.
        if (row.PrevQuest is { } earlier && IsOpen(player, earlier))
            return EResultCS.FailedQuestNotStarted;
        var result = Attainments.Claim(player, StateOf(player, row), row.AttainmentId, row.GoalAmount, row.QuestRewardList);
        // The state passed to the claim is a temporary one, so the mission has to be recorded
        // here, or it could be claimed again.
        if (result == EResultCS.Success)
            player.Part<Story>().Claimed.Add(templateId);
        return result;
    }

    private void ClaimChapter(Player player, CS_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD message)
    {
        var story = player.Part<Story>();
        var chapter = Current(player);
        // When the story is over, the chapter is null, its id can't equal the message's, and the
        // claim is refused before the missions are looked at.
        if (chapter?.TemplateId != message.chapterTemplateId || !chapter.QuestList.All(row => story.Claimed.Contains(row.TemplateId)))
        {
            player.Send(
                new SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD { result = EResultCS.FailedGuideMissionChapterRewardNotReceivableState }
            );
            return;
        }
        // Has to be set before the answer is built, because AllRecords then already returns the
        // next chapter's missions.
        story.LastRewardedChapter = chapter.TemplateId;
        Realm.Wallet.Reward(player, chapter.RewardList);
        player.Send(
            new SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD { lastRewardedChapter = chapter.TemplateId, updateAttainData = AllRecords(player) }
        );
    }

    /// <summary>
    /// Start stays 0, so the attainment's whole total counts, including what was done before the
    /// chapter opened.
    /// </summary>
    private static QuestState StateOf(Player player, MissionRow row) =>
        new() { IsClaimed = player.Part<Story>().Claimed.Contains(row.TemplateId) };

    private List<GuideMissionQuestData> AllRecords(Player player) =>
        player.Part<ToldQuests>().All(Records(player), one => one.questTemplateId);

    private IEnumerable<GuideMissionQuestData> Records(Player player) =>
        from row in Current(player)?.QuestList ?? []
        let state = StateOf(player, row)
        select new GuideMissionQuestData
        {
            questTemplateId = row.TemplateId,
            attainValue = Attainments.Progress(player, state, row.AttainmentId, row.GoalAmount),
            rewarded = state.IsClaimed,
        };
}
