namespace DataCenter.BuildingBuildCenter;

/// The builders: how many there are and what another one costs.
[Table(45)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    public PreBuildLineAddCostNode PreBuildLineAddCostNode { get; private set; }
}

[Row]
public sealed partial class PreBuildLineAddCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
