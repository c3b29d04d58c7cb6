using Engine;
using static Verdanth.QuestButtonActionsParam;

namespace Verdanth;

/// <summary>A page with a list of quests.</summary>
public abstract class UIEventQuestPage : UIEventPageBase
{
    [Required]
    private UIScrollListView _eventQuestItemList = null!;
    private UIORVEKButton? _takeAll;

    protected static QuestManager Quests => QuestManager.Instance;

    /// <summary>Null when the event has none.</summary>
    protected abstract IEnumerable<QuestAttainment>? GetQuests();

    /// <summary>All whose rewards wait, also those that the list does not show.</summary>
    protected virtual IEnumerable<QuestAttainment> GetClaimable() => (GetQuests() ?? []).Where(static quest => quest.IsCompelete);

    /// <summary>The window closes once a quest's shortcut has started, also when that would leave it open.</summary>
    protected virtual bool ClosesForShortcut => true;

    /// <summary>True when the server has paid the quest.</summary>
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

    // Those that can be claimed, those that are begun, the untouched ones, and last the claimed ones.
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
