namespace Verdanth;

/// <summary>A quest in the window of tasks, with its name.</summary>
public sealed class UIQuestItem : UIQuestItemBase, IQuestRow
{
    private Label? _txtmQuestName;

    public void SetData(QuestAttainment quest, QuestButtonActionsParam? actions, ReddotHandler? reddot)
    {
        _txtmQuestName.SetTextSafe(quest.Name);
        Show(quest, QuestResource.GetIcon(quest.IconResourcePath ?? "quests"), actions, reddot);
    }
}
