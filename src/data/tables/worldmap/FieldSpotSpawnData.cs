namespace DataCenter.FieldSpotSpawnData;

/// <summary>Names of spawn spots, for their authors.</summary>
[Table(116)]
public sealed class Root : TableRoot<int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial int Id { get; }
    public partial string? DevName { get; }
}
