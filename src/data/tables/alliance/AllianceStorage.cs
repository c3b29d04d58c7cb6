namespace DataCenter.AllianceStorage;

/// <summary>How much an alliance can store of each currency.</summary>
[Table(113)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    public partial EAllianceCurrencyType AllianceCurrencyType { get; }
    public partial long DefaultStorage { get; }
    public partial bool IsStorageMaxView { get; }
    public partial bool IsStorageSpeedView { get; }
}
