namespace Verdanth;

/// <summary>A quest of an event in its list.</summary>
public sealed class UIEventStandardQuestItem : UIQuestItemBase
{
    public void SetData(QuestAttainment quest, QuestButtonActionsParam actions, ReddotHandler reddot)
    {
        actions.AddAction(QuestButtonActionsParam.ButtonState.Complete, PlayRewardTrail);
        Show(quest, EventResource.Instance.GetQuestIcon(quest), actions, reddot);
    }
}
