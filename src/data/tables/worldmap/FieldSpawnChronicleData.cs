namespace DataCenter.FieldSpawnChronicleData;

/// <summary>The levels of monsters that the map search offers at each stage of the chronicle.</summary>
[Table(117)]
public sealed class Root : TableRoot<int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial int Id { get; }
    public partial EFieldObjectType? ObjectType { get; }
    public partial string? DetailType { get; }
    [Reference("Chronicle.Data@id")] public partial string ChronicleId { get; }
    public partial SpawnDataNode[] SpawnDataList { get; }
}

[Row]
public sealed partial class SpawnDataNode
{
    [Key] public partial int ChronicleStageNumber { get; }
    public partial int LvMin { get; }
    public partial int LvMax { get; }
}
