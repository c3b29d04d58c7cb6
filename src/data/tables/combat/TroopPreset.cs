namespace DataCenter.TroopPreset;

/// Troops that no player owns: commanders and soldiers.
[Table(61)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("CommanderBasicSet.Data@id")] public string MainCommanderBasicSet { get; private set; }
    [Reference("CommanderBasicSet.Data@id")] public string? SubCommanderBasicSet { get; private set; }
    public SoldierNode[] SoldierList { get; private set; }
}

[Row]
public sealed partial class SoldierNode
{
    [Reference("Soldier.Data@id")] public string Id { get; private set; }
    public int Count { get; private set; }
}
