namespace DataCenter.BuildingWall;

/// The wall: burning, repair and their prices.
[Table(96)]
public sealed partial class Root
{
    public DataNode DataNode { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    public float RepairCoolTime { get; private set; }
    public int RepairValue { get; private set; }
    public float CityFireProgressTime { get; private set; }
    public float CitySmokingProgressTime { get; private set; }
    public CityFireDamageNode CityFireDamageNode { get; private set; }
    public FireFightCostNode FireFightCostNode { get; private set; }
}

[Row]
public sealed partial class CityFireDamageNode
{
    public float DamageTerm { get; private set; }
    public int DamageValue { get; private set; }
}

[Row]
public sealed partial class FireFightCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
}
