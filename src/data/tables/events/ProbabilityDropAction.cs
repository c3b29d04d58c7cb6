/*
 * Lists for each action the items it can drop, with a chance and a range of action counts for each
 * item. Events reach these rows through ActionId in EventProbabilityDrop, so a change to one row
 * reaches each event that names it.
 */
namespace DataCenter.ProbabilityDropAction;

/// <summary>The actions that can bring extra items during an event, and the chance of each item.</summary>
[Table(160)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EProbabilityDropActionType ActionType { get; }
    public partial string GroupImagePath { get; }
    public partial string? ShortcutCommand { get; }
    public partial CapRangeNode[] CapRangeList { get; }
    public partial DropDataNode[] DropDataList { get; }
}

[Row]
public sealed partial class CapRangeNode
{
    /// <summary>
    /// Both bounds are stored, so moving one may mean moving the neighbouring range too.
    /// </summary>
    public partial long Lower { get; }
    public partial long Upper { get; }
    public partial int CorrectionProb { get; }
}

[Row]
public sealed partial class DropDataNode
{
    public partial string ActionDetail { get; }
    public partial DropRewardNode[] DropRewardList { get; }
}

[Row]
public sealed partial class DropRewardNode
{
    [Reference("ItemNormal.Data@id")] public partial string DropItemId { get; }
    /// <summary>
    /// A whole number, so not a fraction between 0 and 1.
    /// </summary>
    public partial int DropProb { get; }
    public partial long ActionCountLower { get; }
    public partial long ActionCountUpper { get; }
}
