using static Verdanth.QuestButtonActionsParam;

namespace Verdanth;

/// <summary>A page with a list of quests.</summary>
public abstract class UIEventQuestPage : UIEventPageBase
{
    [Required]
    private UIScrollListView _eventQuestItemList;
    private UIORVEKButton? _takeAll;

    protected static QuestManager Quests => QuestManager.Instance;

    /// <summary>Returns the quests that the list shows; null when the event has none.</summary>
    protected abstract IEnumerable<QuestAttainment>? GetQuests();

    /// <summary>Returns all quests whose rewards can be claimed, also those that the list doesn't show.</summary>
    protected virtual IEnumerable<QuestAttainment> GetClaimable() => (GetQuests() ?? []).Where(static quest => quest.IsCompelete);

    /// <summary>Whether the window closes when a quest's shortcut has started, even if the shortcut itself would leave it open.</summary>
    protected virtual bool ClosesForShortcut => true;

    /// <summary>Claims a quest's reward. Returns true when the server has paid it.</summary>
    protected abstract Task<bool> RequestReward(int questTId);

    protected override void Fill()
    {
        base.Fill();
        _takeAll?.OnClick.Listen(
            _disposables,
            () => Quests.TakeAll(GetClaimable().ToList(), quest => RequestReward(quest.TemplateId)).Forget()
        );
    }

    /// <summary>Shows the quests as they are now, and keeps the list where it is.</summary>
    protected void UpdateQuests() => ShowQuests(keepPlace: true);

    // Shows the quests in this order: those that can be claimed, those that have begun, untouched ones, and claimed ones.
    protected void ShowQuests(bool keepPlace)
    {
        var sorted = (GetQuests() ?? [])
            .OrderBy(static quest => quest.IsRewareded)
            .ThenByDescending(static quest => quest.IsCompelete)
            .ThenByDescending(static quest => quest.CurrentAmount > 0)
            .ThenBy(static quest => quest.TemplateId);
        _eventQuestItemList.Show<UIEventStandardQuestItem, QuestAttainment>([.. sorted], ShowQuest, keepPlace: keepPlace);
        _takeAll.SetActiveSafe(GetClaimable().Skip(1).Any());
    }

    private void ShowQuest(UIEventStandardQuestItem row, QuestAttainment quest)
    {
        var actions = new QuestButtonActionsParam().AddAction(ButtonState.Complete, () => Claim(quest).Forget());
        if (ClosesForShortcut)
            actions.AddAction(ButtonState.Shortcut, CloseUIPopup);
        var reddot = new HasEventQuestRewardReddot
        {
            ScheduleTId = EventScheduleTId,
            QuestIdentifier = quest.TemplateId,
            EventType = EventData.Type,
            ActivationTag = EventData.Kind.ReddotTag.TagValue,
        };
        row.SetData(quest, actions, reddot);
    }

    private async Task Claim(QuestAttainment quest)
    {
        if (await RequestReward(quest.TemplateId))
            QuestManager.ShowRewardedToast(quest.RewardStuffParams, isDailyPoint: false);
    }
}
