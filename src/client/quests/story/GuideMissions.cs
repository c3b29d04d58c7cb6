using DataCenter;
using DataCenter.GuideMission;
using R3;

namespace Verdanth;

/// <summary>The story: chapters that open one after another. No chapter is open before the login and after the last one.</summary>
public sealed class GuideMissions
{
    public const char QeustNumberTagSeparator = '-';

    private const int INVALID_CHAPTER_ID = -1;
    private const string ShowBannerGuideMissionId = "GuideMission_01_07";

    private readonly List<GuideMissionChapterData> _chapterDatas = [];

    /// <summary>Raised after every change, with the missions whose rewards have been claimed.</summary>
    public Signal<IReadOnlyList<QuestAttainment>> OnUpdatedAttainment { get; } = new();

    public IReadOnlyList<GuideMissionChapterData> Chapters => _chapterDatas;
    public int CurrentChapterIdx { get; private set; } = -1;

    /// <summary>The chapter that the player is in; null when all are finished.</summary>
    public GuideMissionChapterData? Current => _chapterDatas.Find(static chapter => chapter.IsOpened);

    [Listed]
    public ChapterNode? CurrentChapterNode => Current?.ChapterNode;
    public IEnumerable<GuideMissionAttainmentData>? CurrentActivatedAttainments => Current?.SortedAttainments;

    /// <summary>The mission that the main screen shows; null for none.</summary>
    public GuideMissionAttainmentData? MainAttainmentData => CurrentActivatedAttainments?.FirstOrDefault();

    public bool IsAllChapterCleared => Current is null;
    public bool IsActivatedChapterAttianmentsAllRewarded => Current?.IsAttainmentsRewareded == true;
    public bool IsHudContracted => CurrentChapterIdx + 1 >= Table.UICriterionNode.HUDContractChapterNum;

    private static Root Table => DataContext.Tables.GuideMission;

    /// <summary>The template id of the first mission that is still to be done; -1 for none.</summary>
    public int GetCurrentRunningAttainment() =>
        CurrentActivatedAttainments?.FirstOrDefault(static mission => mission.State == EQuestState.Progress)?.TemplateId ?? -1;

    public GuideMissionAttainmentData? GetGuideMissionAttainmentData(int templateId) =>
        _chapterDatas.Select(chapter => chapter.GetAttainmentData(templateId)).FirstOrDefault(static mission => mission is not null);

    public GuideMissionAttainmentData? GetGuideMissionAttainmentData(string id) =>
        _chapterDatas.Select(chapter => chapter.GetAttainmentData(id)).FirstOrDefault(static mission => mission is not null);

    /// <summary>
    /// Returns the nearest chapter before the shown one that has a main reward, but none before the current chapter; null for none.
    /// </summary>
    public GuideMissionChapterData? GetPrevCoreChapter(int shownIdx) =>
        _chapterDatas.Take(shownIdx).Skip(CurrentChapterIdx).LastOrDefault(static chapter => chapter.CoreReward is not null);

    public GuideMissionChapterData? GetNextCoreChapter(int shownIdx) =>
        _chapterDatas.Skip(shownIdx + 1).FirstOrDefault(static chapter => chapter.CoreReward is not null);

    /// <summary>
    /// Builds the chapters. There are none when the story's last chapter has been rewarded, or when the message names an unknown chapter as
    /// rewarded.
    /// </summary>
    public void Initialize(SC_INIT_GUIDE_MISSION_ATTAIN message)
    {
        var chain = ReadChain();
        var lastRewarded = chain.FindIndex(row => row.TemplateId == message.lastRewardedChapter);
        var isKnown = lastRewarded >= 0 || message.lastRewardedChapter == INVALID_CHAPTER_ID;
        _chapterDatas.Clear();
        CurrentChapterIdx = -1;
        if (isKnown && lastRewarded + 1 < chain.Count)
        {
            _chapterDatas.AddRange(
                chain.Select((row, index) => new GuideMissionChapterData(index, row, isChapterRewarded: index <= lastRewarded))
            );
            Open(lastRewarded + 1, message.initAttainData);
        }
        SendAttainmentUpdateInfo([]);
    }

    public void UpdateData(IEnumerable<GuideMissionQuestData> records)
    {
        if (Current is not { } chapter)
            return;
        var claimable = chapter.SortedAttainments.Count(static mission => mission.IsClaimable);
        var rewarded = chapter.UpdateServerData(records);
        if (rewarded.Count == 0 && chapter.SortedAttainments.Count(static mission => mission.IsClaimable) > claimable)
            Audio.Play(Audio.Find("quest_done"));
        SendAttainmentUpdateInfo(rewarded);
    }

    /// <summary>Shows the reward of a mission that the server has paid.</summary>
    public static void OnReceivedQuestReward(GuideMissionAttainmentData mission)
    {
        SendFunnel(mission);
        UIRewardSystem.Instance.ShowMessageToast(mission.RewardStuffParams);
    }

    /// <summary>Claims all missions of the current chapter that are done, in their order.</summary>
    public async Task ClaimAll() =>
        await QuestManager.Instance.TakeAll(
            Current?.ClaimableInTurn ?? [],
            static async mission =>
            {
                var request = new CS_GUIDE_MISSION_QUEST_RECEIVE_REWARD { questTId = mission.TemplateId };
                var isPaid =
                    await NetworkManager.Instance.Send<SC_GUIDE_MISSION_QUEST_RECEIVE_REWARD>(request) is { result: EResultCS.Success };
                if (isPaid)
                    SendFunnel(mission);
                return isPaid;
            }
        );

    private static void SendFunnel(GuideMissionAttainmentData mission)
    {
        if (mission.Funnel.Length > 0)
            ThirdPartyUtil.SendGuideMissionFunnel(mission.Funnel);
    }

    /// <summary>
    /// Claims the current chapter's reward. True when the server has granted it. The window that shows the reward then opens by itself.
    /// </summary>
    public async Task<bool> RequestChapterReward()
    {
        if (Current is not { IsAttainmentsRewareded: true } chapter)
            return false;
        var request = new CS_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD { chapterTemplateId = chapter.ChapterNode.TemplateId };
        return await NetworkManager.Instance.Send<SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD>(request) is { result: EResultCS.Success };
    }

    /// <summary>Goes on to the next chapter, even if the answer comes after the request has timed out.</summary>
    public void OnSC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD(SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD message)
    {
        if (
            message.result != EResultCS.Success
            || Current is not { } chapter
            || chapter.ChapterNode.TemplateId != message.lastRewardedChapter
        )
            return;
        var funnel = chapter.Id.Split('_')[^1].TrimStart('0');
        if (funnel.Length > 0)
            ThirdPartyUtil.SendEventChapter(funnel);
        chapter.IsOpened = false;
        if (CurrentChapterIdx + 1 < _chapterDatas.Count)
            Open(CurrentChapterIdx + 1, message.updateAttainData);
        SendAttainmentUpdateInfo([]);
        PlayChapterOpenAnimation(chapter);
    }

    private void PlayChapterOpenAnimation(GuideMissionChapterData rewarded) =>
        UIManager.Instance.OpenPopupAsync<UIGuideMissionRewardPopup>(
            "UIGuideMissionRewardPopup",
            popup =>
            {
                popup.SetData(rewarded, trailEffect: true);
                popup.ClosedEvent.Take(1).Subscribe(_ => OnRewardSceneClosed(rewarded).Forget());
            }
        );

    private async Task OnRewardSceneClosed(GuideMissionChapterData rewarded)
    {
        if (GameStarter.GameWillExit)
            return;
        if (rewarded.Id == ShowBannerGuideMissionId)
            BWKelvarManager.Instance.ShowPromotion(BWKelvarManager.EBannerID.rating);
        if (Current is not { } next)
            return;
        var stays = await TutorialManager.Instance.TryStartTutorial(
            static guide => guide.TriggerType == ETutorialTriggerType.GuideMission,
            new GuideMissionTutorialConditionTargetGetter(next.Id)
        );
        // If the player has opened something else, the story's window would open below that, and appear when it closes.
        if (stays && !GameStarter.GameWillExit && UIManager.Instance.GetLastOpenedPopup() is null)
            _ = UIManager.Instance.OpenPopupAsync<UIGuideMissionPopup>("UIGuideMissionPopup");
    }

    private void Open(int index, IEnumerable<GuideMissionQuestData> records)
    {
        CurrentChapterIdx = index;
        _chapterDatas[index].IsOpened = true;
        _chapterDatas[index].UpdateServerData(records);
    }

    private void SendAttainmentUpdateInfo(IReadOnlyList<QuestAttainment> rewarded)
    {
        OnUpdatedAttainment.Raise(rewarded);
        ReddotManager.Instance.Refresh(ReddotTagHelper.GuideMissionReddotTag);
    }

    // Returns the chapters in their order: each row names the chapter before it. Empty when a chapter cannot be reached so.
    private static List<ChapterNode> ReadChain()
    {
        List<ChapterNode> chain = [];
        while (chain.Count < Table.ChapterList.Length)
        {
            var last = chain.LastOrDefault()?.Id ?? "";
            if (Array.Find(Table.ChapterList, row => (row.PrevChapter ?? "") == last) is not { } next)
                return [];
            chain.Add(next);
        }
        return chain;
    }
}
