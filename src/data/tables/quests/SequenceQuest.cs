/*
 * Groups quests into sequences, each with a category for the client. The path runs from
 * SequenceList to QuestList to RewardList, and each quest takes its counter from Attainment by id.
 */
namespace DataCenter.SequenceQuest;

/// <summary>Series of quests that have a page of their own in the shop, such as rewards for buying gems.</summary>
[Table(153)]
public sealed partial class Root
{
    public partial SequenceNode[] SequenceList { get; }
}

[Row]
public sealed partial class SequenceNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial ESequenceQuestType ClientCategory { get; }
    public partial QuestNode[] QuestList { get; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial string? UiImage { get; }
    [Reference("Attainment.Data@id")] public partial string AttainmentId { get; }
    /// <summary>
    /// The amount that the counter behind AttainmentId is measured against; it is a long, so don't
    /// narrow it to int when comparing.
    /// </summary>
    public partial long GoalAmount { get; }
    public partial RewardNode[] RewardList { get; }
}

[Row]
public sealed partial class RewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
