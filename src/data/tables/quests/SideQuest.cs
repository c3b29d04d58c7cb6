/*
 * Lists quests directly under Root, with no group or chapter between, and no field that ties one
 * quest to another.
 */
namespace DataCenter.SideQuest;

/// <summary>Quests that a player can do beside the main story.</summary>
[Table(71)]
public sealed partial class Root
{
    public partial QuestNode[] QuestList { get; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// Names the Attainment row by its string Id, not by the int TemplateId that the same row also
    /// has.
    /// </summary>
    [Reference("Attainment.Data@id")] public partial string AttainmentId { get; }
    public partial long GoalAmount { get; }
    public partial string IconResourcePath { get; }
    public partial RewardNode[] RewardList { get; }
}

[Row]
public sealed partial class RewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
