/*
 * Lists the side quests and the day's quests on two tabs and claims their rewards singly or
 * together. HandleInitialize builds one QuestClaimList per tab from a function that fetches and
 * sorts the quests and one that fills a row, then attaches the update listeners and fills the
 * window. A press on a row or chest reaches its claim through Actions, and the reward toast
 * follows only if that claim succeeds. The button for claiming all goes through
 * QuestManager.TakeAll instead, with the Claim overload that fits the tab.
 */
using DataCenter;
using static Verdanth.QuestButtonActionsParam;

namespace Verdanth;

/// <summary>The tasks' window: the side quests on one tab; the tasks of the day with their points and chests on the other.</summary>
public sealed class UIQuestPopup : UIPopupBase
{
    [Required]
    private UITab _tab;

    [Required]
    private UIScrollListView _normalQuestItemList;

    [Required]
    private UIScrollListView _dailyQuestItemList;
    private SceneObject? _normalQuestCategoryView;
    private SceneObject? _dailyQuestCategoryView;
    private SceneObject? _normalQuestClear;
    private SceneObject? _dailyQuestClear;
    private Label? _txtmPlayPoint;
    private UIORVEKText? _txtmRemainTime;
    private Slider? _dailyPointSlider;
    private UIORVEKButton? _takeAll;
    private List<UIQuestItem_DailyPoint> _dailyPoints = [];

    /// <summary>
    /// Assigned in HandleInitialize before the listeners that use them are attached; the order
    /// there must be kept.
    /// </summary>
    private QuestClaimList<UIQuestItem, QuestAttainment> _side = null!;
    private QuestClaimList<UIQuestItem, DailyQuestAttainmentData> _daily = null!;

    private static QuestManager Quests => QuestManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _side = _disposables.Add(
            new QuestClaimList<UIQuestItem, QuestAttainment>(
                _normalQuestItemList,
                () => List(Quests.GetSideQuests(), _normalQuestClear),
                ShowSide
            )
        );
        _daily = _disposables.Add(
            new QuestClaimList<UIQuestItem, DailyQuestAttainmentData>(
                _dailyQuestItemList,
                () => List(Quests.GetDailyQuests(), _dailyQuestClear),
                ShowDaily
            )
        );
        _tab.OnTabItemClick.Listen(_disposables, OnSelectTab);
        _takeAll?.OnClick.Listen(_disposables, () => TakeAll().Forget());
        Quests.GetSideQuestUpdateSubscriber().Listen(_disposables, _side.Update);
        Quests.GetDailyQuestUpdateSubscriber().Listen(_disposables, _daily.Update);
        Quests.GetDailyQuestUpdateSubscriber().Listen(_disposables, _ => UpdateDailyPoints());
        Quests.GetSideQuestUpdateSubscriber().Listen(_disposables, _ => UpdateTakeAll());
        Quests.GetDailyQuestUpdateSubscriber().Listen(_disposables, _ => UpdateTakeAll());
        // The points are a resource of the character, so the bar and the chests follow resource
        // changes as well as quest updates.
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => UpdateDailyPoints()).EndWith(_disposables);
        _side.Reset();
        _daily.Reset();
        UpdateDailyPoints();
        // Starts on the day's tab only if no side quest can be claimed and something of the day
        // can. OnSelectTab is called directly below, so the views match whichever tab is selected.
        if (!Quests.GetSideQuests().Any(static quest => quest.IsCompelete) && GetClaimableOfDay().Any())
            _tab.SetToggleOn(1, notify: false);
        // A negative index, meaning no selection, is treated as the first tab.
        OnSelectTab(Math.Max(0, _tab.GetSelectedItemIndex()));
        ContentsManager.Instance.DelReddot(EContentsType.Quest);
    }

    private void OnSelectTab(int index)
    {
        _normalQuestCategoryView.SetActiveSafe(index == 0);
        _dailyQuestCategoryView.SetActiveSafe(index != 0);
        UpdateTakeAll();
    }

    /// <summary>
    /// Shows the button only from two claimable quests on, as a single one has its own button. On
    /// the day's tab chests count too: one finished task and one finished chest make 2.
    /// </summary>
    private void UpdateTakeAll()
    {
        var shown =
            _tab.GetSelectedItemIndex() == 1 ? Quests.GetDailyQuests().Concat(Quests.GetPointDailyQuests()) : Quests.GetSideQuests();
        _takeAll.SetActiveSafe(shown.Count(static quest => quest.IsCompelete) > 1);
    }

    /// <summary>
    /// The day's quests are passed as a lazy sequence and must not be turned into a list here, or
    /// the chests would be chosen before the tasks are claimed. The side quests are fixed in a
    /// list, since claiming changes the states they are filtered by.
    /// </summary>
    private Task TakeAll() =>
        _tab.GetSelectedItemIndex() == 1
            ? Quests.TakeAll(GetClaimableOfDay(), Claim)
            : Quests.TakeAll(Quests.GetSideQuests().Where(static quest => quest.IsCompelete).ToList(), Claim);

    // Returns the tasks to claim, and then the chests. Claimed tasks pay points, which can open further chests. So the chests are chosen by
    // the player's points when the tasks have been claimed; the server reports the chests themselves only later.
    private static IEnumerable<DailyQuestAttainmentData> GetClaimableOfDay()
    {
        foreach (var task in Quests.GetDailyQuests().Where(static quest => quest.IsCompelete).ToList())
            yield return task;
        // Runs only when the caller asks for the item after the last task. With 80 points, a task
        // that pays 20 and a chest at 100, the chest is included if the payment has reached the
        // resource by then.
        var points = MyCharacterContextManager.Instance.GetResourceAmount(EPointType.DailyQuestPoint);
        foreach (var chest in Quests.GetPointDailyQuests().Where(quest => !quest.IsRewareded && quest.GoalAmount <= points).ToList())
            yield return chest;
    }

    // Returns the quests: first those that can be claimed, then those that are begun, those that are not, and the claimed ones.
    private static List<T> List<T>(IEnumerable<T> quests, SceneObject? whenEmpty)
        where T : QuestAttainment
    {
        // False sorts before true, hence the descending order for the two middle keys. A claimable
        // quest 7, a begun 3, an untouched 1 and a claimed 2 come out as 7, 3, 1, 2. The template
        // id keeps the order steady within a group.
        List<T> sorted =
        [
            .. quests
                .OrderBy(static quest => quest.IsRewareded)
                .ThenByDescending(static quest => quest.IsCompelete)
                .ThenByDescending(static quest => quest.CurrentAmount > 0)
                .ThenBy(static quest => quest.TemplateId),
        ];
        // Fetching the list also switches the notice for an empty tab, so the notice follows each
        // refresh.
        whenEmpty.SetActiveSafe(sorted.Count == 0);
        return sorted;
    }

    private void ShowSide(UIQuestItem row, QuestAttainment quest) =>
        row.SetData(
            quest,
            Actions(() => Pay(quest, _side.Claim<SC_SIDE_QUEST_RECEIVE_REWARD>(quest, RequestOf(quest)))),
            new HasSideQuestItemReddot { TemplateId = quest.TemplateId, ActivationTag = ReddotTagHelper.SideQuestReddotTag.TagValue }
        );

    private void ShowDaily(UIQuestItem row, DailyQuestAttainmentData quest) =>
        row.SetData(
            quest,
            Actions(() => Pay(quest, _daily.Claim<SC_DAILY_QUEST_RECEIVE_REWARD>(quest, RequestOf(quest)))),
            ReddotOf(quest)
        );

    private void UpdateDailyPoints()
    {
        // Counts to the next midnight. The clock's own reset time cannot be used: when the new day begins, it is still the midnight that
        // has just passed.
        _txtmRemainTime.SetTimeTextSafe(TimeUtil.Now.Date.AddDays(1));
        var points = MyCharacterContextManager.Instance.GetResourceAmount(EPointType.DailyQuestPoint);
        _txtmPlayPoint.SetTextSafe($"{points}");
        // The cast keeps the fraction, so 60 of 100 points give 0.6. The lower bound of 1 avoids
        // dividing by zero when the day has no maximum.
        _dailyPointSlider.SetValueSafe((double)points / Math.Max(1, Quests.GetPointDailyQuestTodayMaxPoint()));
        var chests = Quests.GetPointDailyQuests().ToArray();
        // Boxes and chests are paired by position, so with unequal numbers no box is touched. The
        // time, points and bar above are already updated by then.
        if (chests.Length != _dailyPoints.Count)
            return;
        foreach (var (box, quest) in _dailyPoints.Zip(chests))
            box.SetData(quest, Actions(() => OpenChest(box, quest)), ReddotOf(quest));
    }

    /// <summary>
    /// The claim is passed as a function so that its request is sent on the press and not while the
    /// row is being filled.
    /// </summary>
    private QuestButtonActionsParam Actions(Func<Task> claim) =>
        new QuestButtonActionsParam()
            .AddAction(ButtonState.Shortcut, () => Close())
            .AddAction(ButtonState.Complete, () => claim().Forget());

    /// <summary>
    /// A missing answer fails the pattern just as an unsuccessful result does, so both give false.
    /// </summary>
    private static async Task<bool> Claim(DailyQuestAttainmentData quest) =>
        await NetworkManager.Instance.Send<SC_DAILY_QUEST_RECEIVE_REWARD>(RequestOf(quest)) is { result: EResultCS.Success };

    private static async Task<bool> Claim(QuestAttainment quest) =>
        await NetworkManager.Instance.Send<SC_SIDE_QUEST_RECEIVE_REWARD>(RequestOf(quest)) is { result: EResultCS.Success };

    private static async Task Pay(QuestAttainment quest, Task<bool> claim)
    {
        if (await claim)
            QuestManager.ShowRewardedToast(quest.RewardStuffParams, isDailyPoint: false);
    }

    /// <summary>
    /// Claims first, so a refused claim plays no opening. The toast waits for the box's delay; if
    /// the box cannot play, OnPlayReward returns at once and the toast still appears.
    /// </summary>
    private static async Task OpenChest(UIQuestItem_DailyPoint box, DailyQuestAttainmentData quest)
    {
        if (!await Claim(quest))
            return;
        await box.OnPlayReward();
        QuestManager.ShowRewardedToast(quest.RewardStuffParams, isDailyPoint: true);
    }

    private static CS_SIDE_QUEST_RECEIVE_REWARD RequestOf(QuestAttainment quest) => new() { questTId = quest.TemplateId };

    /// <summary>
    /// The day's quests are claimed by their group's id, side quests by their template id.
    /// </summary>
    private static CS_DAILY_QUEST_RECEIVE_REWARD RequestOf(DailyQuestAttainmentData quest) => new() { groupTemplateId = quest.GroupTid };

    private static HasDailyQuestItemReddot ReddotOf(DailyQuestAttainmentData quest) =>
        new() { GroupTemplateId = quest.GroupTid, ActivationTag = ReddotTagHelper.DailyQuestReddotTag.TagValue };
}
