/*
 * Has a single row and no key, since the numbers hold for every wall. Damage by fire and the price
 * of putting it out are nodes of their own beside the repair values.
 */
namespace DataCenter.BuildingWall;

/// <summary>The wall: burning, repair and their prices.</summary>
[Table(96)]
public sealed partial class Root
{
    public partial DataNode DataNode { get; }
}

[Row]
public sealed partial class DataNode
{
    public partial float RepairCoolTime { get; }
    public partial int RepairValue { get; }
    public partial float CityFireProgressTime { get; }
    public partial float CitySmokingProgressTime { get; }
    public partial CityFireDamageNode CityFireDamageNode { get; }
    public partial FireFightCostNode FireFightCostNode { get; }
}

[Row]
public sealed partial class CityFireDamageNode
{
    /// <summary>
    /// Belongs with `DamageValue`: changing either one alters how fast a burning wall loses
    /// strength.
    /// </summary>
    public partial float DamageTerm { get; }
    public partial int DamageValue { get; }
}

[Row]
public sealed partial class FireFightCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial int StuffAmount { get; }
}
