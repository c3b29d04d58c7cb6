/*
 * Holds groups of prices that alliance buildings name by Id; each group is split into sections,
 * and a section pairs a span of building counts with the list of costs for it.
 */
namespace DataCenter.AllianceBuildingCost;

/// <summary>Prices of alliance buildings, by how many there are.</summary>
[Table(112)]
public sealed partial class Root
{
    public partial CostGroupNode[] CostGroupList { get; }
}

[Row]
public sealed partial class CostGroupNode
{
    [Key] public partial string Id { get; }
    public partial SectionNode[] SectionList { get; }
}

[Row]
public sealed partial class SectionNode
{
    public partial int MinBuildingCount { get; }
    public partial int MaxBuildingCount { get; }
    public partial CostNode[] CostList { get; }
}

[Row]
public sealed partial class CostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
