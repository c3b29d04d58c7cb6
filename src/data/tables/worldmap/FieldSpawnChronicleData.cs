namespace DataCenter.FieldSpawnChronicleData;

/// Which map objects appear with which stage of the chronicle.
[Table(117)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public int Id { get; private set; }
    public EFieldObjectType? ObjectType { get; private set; }
    public string? DetailType { get; private set; }
    [Reference("Chronicle.Data@id")] public string ChronicleId { get; private set; }
    public SpawnDataNode[] SpawnDataList { get; private set; }
}

[Row]
public sealed partial class SpawnDataNode
{
    [Key] public int ChronicleStageNumber { get; private set; }
    public int LvMin { get; private set; }
    public int LvMax { get; private set; }
}
