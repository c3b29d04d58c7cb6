/*
 * Sets the terms of entry to a season of the war: the lowest temple level and a cost.
 */
namespace DataCenter.SvSSeason;

/// <summary>Seasons of the war between kingdoms.</summary>
[Table(170)]
public sealed class Root : TableRoot<int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial int Season { get; }
    public partial int MinTempleLevel { get; }
    /// <summary>
    /// A single cost, so a season can ask for one kind of stuff only.
    /// </summary>
    public partial EnterCostNode EnterCostNode { get; }
}

[Row]
public sealed partial class EnterCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
