/*
 * Shows one chapter of the story, lets the player page to others, and claims rewards for missions
 * or the whole chapter. SetData may choose a chapter and mission first; HandleInitialize then
 * settles the index, builds the list and connects the buttons. Everything drawn follows
 * `_showingChapterIdx`: ShowChapter fills the header and buttons, and `_missions` fetches its rows
 * through ListMissions. Claims go to the server, and the window redraws when the story raises
 * OnUpdatedAttainment.
 */
using DataCenter;
using static Verdanth.QuestButtonActionsParam;

namespace Verdanth;

/// <summary>The story's window: one chapter at a time, with its picture, its rewards and its missions.</summary>
public sealed class UIGuideMissionPopup : UIPopupBase
{
    [Required]
    private UIScrollListView _missionItemList;
    private Label? _chapterTitleText;
    private Label? _chapterNumberText;
    private Label? _chapterStoryText;
    private Label? _txtmLockedChapter;
    private Picture? _chapterPicture;
    private SceneObject? _lockedChapter;
    private SceneObject? _chapterDone;
    private UIBaseItemList? _chapterRewardItemList;
    private UIORVEKButton? _rewardReceiveButton;
    private UIORVEKButton? _rewardReceiveDimmedButton;

    // Claims all finished missions. Shown in place of `_rewardReceiveButton` while there are some.
    private UIORVEKButton? _claimAll;
    private UIORVEKButton? _btnShowPrevChapter;
    private UIORVEKButton? _btnShowNextChapter;
    private UICoreRewardHint? _coreRewardPrev;
    private UICoreRewardHint? _coreRewardNext;

    // Everything that shines while the chapter's reward can be claimed.
    private List<SceneObject> _fxCanReceive = [];

    private readonly AssetSlot<Sprite> _picture = new();
    /// <summary>
    /// Unset until HandleInitialize creates it, and it stays unset when the whole story is
    /// finished. The listeners that use it are connected only afterwards.
    /// </summary>
    private QuestClaimList<UIGuideMissionListItem, GuideMissionAttainmentData> _missions = null!;

    // The chapter that the player was in when the window opened.
    private GuideMissionChapterData? _openedChapter;
    /// <summary>
    /// Zero-based index into Story.Chapters; -1 means that no chapter has been chosen yet.
    /// </summary>
    private int _showingChapterIdx = -1;
    private GuideMissionAttainmentData? _highlighted;
    private bool _reserveShowToast;
    /// <summary>
    /// True only while the closing animation of a page turn plays.
    /// </summary>
    private bool _isPaging;

    private static GuideMissions Story => QuestManager.Instance.GetGuideMissions();
    /// <summary>
    /// Valid only once HandleInitialize has put the index in range; -1 would throw.
    /// </summary>
    private GuideMissionChapterData Chapter => Story.Chapters[_showingChapterIdx];

    /// <summary>
    /// Sets the chapter by a tag such as "3-2", and the mission to highlight. For a locked mission a toast is shown instead. To be called
    /// before the window opens.
    /// </summary>
    public void SetData(int questTemplateId, string questNumberTag)
    {
        // Exactly two parts are needed. A tag such as "3" or "3-2-1" leaves the chapter, highlight
        // and toast as they were.
        if (questNumberTag.Split(GuideMissions.QeustNumberTagSeparator) is not [var chapter, _])
            return;
        // Tags count from 1, so "3-2" gives index 2. If the number cannot be read, the index keeps
        // its value.
        if (Util.TryParse(chapter, out int number))
            _showingChapterIdx = number - 1;
        var mission = Story.GetGuideMissionAttainmentData(questTemplateId);
        _reserveShowToast = mission is { Locked: true };
        _highlighted = _reserveShowToast ? null : mission;
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (Story.IsAllChapterCleared)
            return;
        // An unset index or a chapter that is still ahead falls back to the current one. With the
        // current index at 4, "7-1" gives 6 and becomes 4, while "3-2" stays at 2. Chapters ahead
        // are reached only by paging.
        if (_showingChapterIdx < 0 || _showingChapterIdx > Story.CurrentChapterIdx)
            _showingChapterIdx = Story.CurrentChapterIdx;
        _missions = _disposables.Add(
            new QuestClaimList<UIGuideMissionListItem, GuideMissionAttainmentData>(_missionItemList, ListMissions, ShowMission)
        );
        Story.OnUpdatedAttainment.Listen(_disposables, OnUpdated);
        _rewardReceiveButton?.OnClick.Listen(_disposables, () => Story.RequestChapterReward().Forget());
        _rewardReceiveDimmedButton?.OnClick.Listen(_disposables, () => UIToastManager.Instance.ShowToast("FailedGuideMissionChapterClear"));
        _claimAll?.OnClick.Listen(_disposables, () => Story.ClaimAll().Forget());
        _btnShowPrevChapter?.OnClick.Listen(_disposables, () => Page(-1).Forget());
        _btnShowNextChapter?.OnClick.Listen(_disposables, () => Page(1).Forget());
        ShowChapter();
        // Must come after the index is settled, since it lists that chapter's missions, and before
        // the search for the highlighted row below.
        _missions.Reset();
        // The first row needs no scrolling, so only a place above 0 moves the list.
        if (_highlighted is not null && _missionItemList.GetItemIndexByItem(_highlighted) is > 0 and var place)
            _missionItemList.StartAt(place, 0.5f);
        if (_reserveShowToast)
            UIToastManager.Instance.ShowToast("FailedShortcutGuideMission");
        BWKelvarManager.Instance.ShowPromotion(BWKelvarManager.EBannerID.guide);
        _openedChapter = Story.Current;
    }

    protected override void HandleOpenComplete()
    {
        base.HandleOpenComplete();
        // HandleInitialize has set up nothing in this case, so the window closes as soon as it has
        // opened.
        if (Story.IsAllChapterCleared)
            Close();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        // Clears the choice made by SetData, so it cannot carry over to a later opening of this
        // same object.
        _showingChapterIdx = -1;
        _highlighted = null;
        _reserveShowToast = false;
    }

    // When the chapter is over, the window with its rewards opens. This one closes, and opens again after that.
    private void OnUpdated(IReadOnlyList<QuestAttainment> rewarded)
    {
        if (Story.Current != _openedChapter)
            Close();
        else if (Chapter.IsOpened)
        {
            // The header and buttons change at once, while the rows may wait until a claimed row
            // has faded out.
            ShowChapter();
            _missions.Update(rewarded);
        }
    }

    private void ShowChapter()
    {
        var chapter = Chapter;
        var isAhead = _showingChapterIdx > Story.CurrentChapterIdx;
        // A rewarded chapter is no longer open, so its reward cannot be offered again when the
        // player pages back.
        var canReceive = chapter is { IsOpened: true, IsAttainmentsRewareded: true };
        _chapterTitleText.SetTextSafe(StringTable.GetGuideMissionString(chapter.Id));
        _chapterNumberText.SetTextSafe(StringUtil.FormatUI("GuideMission_ChapterOf", chapter.Number, Story.Chapters.Count));
        _chapterStoryText.SetTextSafe(StringTable.GetGuideMissionStoryString(chapter.Id));
        _chapterPicture.SetSpriteSafe(_picture.Get(chapter.Picture, Use));
        _chapterRewardItemList.ShowRewards(chapter.ChapterRewards);
        _lockedChapter.SetActiveSafe(isAhead);
        _txtmLockedChapter.SetTextSafe(StringTable.GetUIString("GuideMission_NotClear_prevChapter"));
        _rewardReceiveButton.SetActiveSafe(canReceive);
        var done = chapter.ClaimableInTurn.Count;
        _claimAll.SetActiveSafe(done > 0);
        _claimAll?.Text = StringUtil.FormatUI("GuideMission_ClaimAll", done);
        // Example for the current chapter: with 2 missions to claim, only `_claimAll` shows; with
        // none to claim and some unfinished, this dimmed button shows; with all rewarded,
        // `_rewardReceiveButton` shows. Chapters ahead also get the dimmed button, and past ones
        // get `_chapterDone` instead.
        _rewardReceiveDimmedButton.SetActiveSafe(!canReceive && done == 0 && _showingChapterIdx >= Story.CurrentChapterIdx);
        _chapterDone.SetActiveSafe(_showingChapterIdx < Story.CurrentChapterIdx);
        _fxCanReceive.SetActiveSafe(canReceive);
        _btnShowPrevChapter.SetActiveSafe(_showingChapterIdx > 0);
        _btnShowNextChapter.SetActiveSafe(_showingChapterIdx + 1 < Story.Chapters.Count);
        // With chapter 6 shown and 4 current, as indexes, the search covers 4 and 5 and takes the
        // later one with a main reward. At the current chapter or before it nothing is left to
        // search, so the hint hides.
        _coreRewardPrev.OrNull()?.SetData(Story.GetPrevCoreChapter(_showingChapterIdx));
        _coreRewardNext.OrNull()?.SetData(Story.GetNextCoreChapter(_showingChapterIdx));
    }

    /// <summary>
    /// Runs at every rebuild of the list and so follows paging. A chapter ahead lists no missions.
    /// </summary>
    private IEnumerable<GuideMissionAttainmentData> ListMissions() =>
        _showingChapterIdx > Story.CurrentChapterIdx ? [] : Chapter.SortedAttainments;

    private void ShowMission(UIGuideMissionListItem row, GuideMissionAttainmentData mission)
    {
        var actions = new QuestButtonActionsParam()
            .AddAction(ButtonState.Shortcut, () => ShortcutManager.Instance.StartShortcut(mission.ShortcutCommand))
            .AddAction(ButtonState.Complete, () => RewardAction(mission).Forget())
            .AddAction(ButtonState.Rewarded, () => UIToastManager.Instance.ShowToast("GuideMissionQuestRewardAlreadyReceive"));
        // A highlighted mission takes the pointer's place. When no mission is in progress the id
        // is -1, and in past chapters no row is the running mission.
        var isPointed = _highlighted is null && !mission.Locked && mission.TemplateId == Story.GetCurrentRunningAttainment();
        row.SetData(mission, actions, isHighlighted: mission == _highlighted, isPointed);
    }

    /// <summary>
    /// Claim returns false without asking the server while another claim is under way, so a second
    /// tap neither sends a request nor shows a toast.
    /// </summary>
    private async Task RewardAction(GuideMissionAttainmentData mission)
    {
        var request = new CS_GUIDE_MISSION_QUEST_RECEIVE_REWARD { questTId = mission.TemplateId };
        if (await _missions.Claim<SC_GUIDE_MISSION_QUEST_RECEIVE_REWARD>(mission, request))
            GuideMissions.OnReceivedQuestReward(mission);
    }

    private async Task Page(int step)
    {
        var index = _showingChapterIdx + step;
        if (_isPaging || index < 0 || index >= Story.Chapters.Count)
            return;
        // Set before the wait, so that further taps cannot start a second page turn. It is cleared
        // before the opening animation, so the player can page on while that plays.
        _isPaging = true;
        await PlayAnim("PanelClose");
        _isPaging = false;
        // The window may have been closed during the animation, and then nothing more may be
        // drawn.
        if (IsClosingOrClosed)
            return;
        _showingChapterIdx = index;
        // The index must change first, since both calls read it. Reset, unlike Update, starts the
        // new chapter's list from its top.
        ShowChapter();
        _missions.Reset();
        await PlayAnim("PanelOpen");
    }
}
