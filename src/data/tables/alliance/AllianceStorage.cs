namespace DataCenter.AllianceStorage;

/// How much an alliance can store of each currency.
[Table(113)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    public EAllianceCurrencyType AllianceCurrencyType { get; private set; }
    public long DefaultStorage { get; private set; }
    public bool IsStorageMaxView { get; private set; }
    public bool IsStorageSpeedView { get; private set; }
}
