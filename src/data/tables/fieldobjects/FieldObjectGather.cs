/*
 * Describes what each kind of gather point yields and how it is loaded. The amount that lies in a
 * point is in FieldObjectGatherLevel, found by GatherObjectType and level.
 */
namespace DataCenter.FieldObjectGather;

/// <summary>Kinds of gather points.</summary>
[Table(64)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("GatherObjectName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EGatherObjectType GatherObjectType { get; }
    /// <summary>
    /// Can be null, as can LoadTime, so neither may be read without a check.
    /// </summary>
    public partial int? LoadSpeed { get; }
    public partial int CurrencyLoad { get; }
    public partial int? LoadTime { get; }
    [Reference("FieldObjectAsset.Data@id")] public partial string AssetId { get; }
    public partial ResourceDataNode ResourceDataNode { get; }
    /// <summary>
    /// Null when the point sets no condition for gathering.
    /// </summary>
    public partial GatherConditionNode? GatherConditionNode { get; }
}

[Row]
public sealed partial class ResourceDataNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
}

[Row]
public sealed partial class GatherConditionNode
{
    public partial EGatherConditionType ConditionType { get; }
    public partial string ConditionLevelId { get; }
}
