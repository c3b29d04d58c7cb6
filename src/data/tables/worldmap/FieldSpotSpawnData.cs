namespace DataCenter.FieldSpotSpawnData;

/// <summary>Names for spawn spots, which help those who edit the tables.</summary>
[Table(116)]
public sealed class Root : TableRoot<int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial int Id { get; }
    public partial string? DevName { get; }
}
