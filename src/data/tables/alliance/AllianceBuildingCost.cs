namespace DataCenter.AllianceBuildingCost;

/// Prices of alliance buildings, by how many there are.
[Table(112)]
public sealed partial class Root
{
    public CostGroupNode[] CostGroupList { get; private set; }
}

[Row]
public sealed partial class CostGroupNode
{
    [Key] public string Id { get; private set; }
    public SectionNode[] SectionList { get; private set; }
}

[Row]
public sealed partial class SectionNode
{
    public int MinBuildingCount { get; private set; }
    public int MaxBuildingCount { get; private set; }
    public CostNode[] CostList { get; private set; }
}

[Row]
public sealed partial class CostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
