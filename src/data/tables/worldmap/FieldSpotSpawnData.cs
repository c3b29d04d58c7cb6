namespace DataCenter.FieldSpotSpawnData;

/// Names of spawn spots, for their authors.
[Table(116)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public int Id { get; private set; }
    public string? DevName { get; private set; }
}
