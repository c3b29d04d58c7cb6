namespace DataCenter.SequenceQuest;

/// Quests that follow one another, sold as a package.
[Table(153)]
public sealed partial class Root
{
    public SequenceNode[] SequenceList { get; private set; }
}

[Row]
public sealed partial class SequenceNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public ESequenceQuestType ClientCategory { get; private set; }
    public QuestNode[] QuestList { get; private set; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public string? UiImage { get; private set; }
    [Reference("Attainment.Data@id")] public string AttainmentId { get; private set; }
    public long GoalAmount { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
