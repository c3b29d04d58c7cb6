namespace DataCenter.ProbabilityDropAction;

/// Actions that may drop event things, and what falls.
[Table(160)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EProbabilityDropActionType ActionType { get; private set; }
    public string GroupImagePath { get; private set; }
    public string? ShortcutCommand { get; private set; }
    public CapRangeNode[] CapRangeList { get; private set; }
    public DropDataNode[] DropDataList { get; private set; }
}

[Row]
public sealed partial class CapRangeNode
{
    public long Lower { get; private set; }
    public long Upper { get; private set; }
    public int CorrectionProb { get; private set; }
}

[Row]
public sealed partial class DropDataNode
{
    public string ActionDetail { get; private set; }
    public DropRewardNode[] DropRewardList { get; private set; }
}

[Row]
public sealed partial class DropRewardNode
{
    [Reference("ItemNormal.Data@id")] public string DropItemId { get; private set; }
    public int DropProb { get; private set; }
    public long ActionCountLower { get; private set; }
    public long ActionCountUpper { get; private set; }
}
