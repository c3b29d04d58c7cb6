/*
 * Keeps the price in a node of its own, with kind, id and amount of the stuff to pay, so that it
 * need not be a currency fixed in code.
 */
namespace DataCenter.BuildingBuildCenter;

/// <summary>The price of hiring another builder for some time.</summary>
[Table(45)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    public partial PreBuildLineAddCostNode PreBuildLineAddCostNode { get; }
}

[Row]
public sealed partial class PreBuildLineAddCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
