namespace DataCenter.FieldObjectGather;

/// Kinds of gather points.
[Table(64)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("GatherObjectName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EGatherObjectType GatherObjectType { get; private set; }
    public int? LoadSpeed { get; private set; }
    public int CurrencyLoad { get; private set; }
    public int? LoadTime { get; private set; }
    [Reference("FieldObjectAsset.Data@id")] public string AssetId { get; private set; }
    public ResourceDataNode ResourceDataNode { get; private set; }
    public GatherConditionNode? GatherConditionNode { get; private set; }
}

[Row]
public sealed partial class ResourceDataNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
}

[Row]
public sealed partial class GatherConditionNode
{
    public EGatherConditionType ConditionType { get; private set; }
    public string ConditionLevelId { get; private set; }
}
