namespace DataCenter.FieldObjectMonsterNest;

/// Kinds of monster nests.
[Table(67)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("FieldObjectAsset.Data@id")] public string AssetId { get; private set; }
    public int NeedActionPoint { get; private set; }
}
