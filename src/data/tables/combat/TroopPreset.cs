/*
 * Names commanders and soldiers by references to other tables, so an id changed there must change
 * here too.
 */
namespace DataCenter.TroopPreset;

/// <summary>The commanders and soldiers of troops that no player owns.</summary>
[Table(61)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("CommanderBasicSet.Data@id")] public partial string MainCommanderBasicSet { get; }
    /// <summary>
    /// Null for a troop with only a main commander, which is required.
    /// </summary>
    [Reference("CommanderBasicSet.Data@id")] public partial string? SubCommanderBasicSet { get; }
    public partial SoldierNode[] SoldierList { get; }
}

[Row]
public sealed partial class SoldierNode
{
    [Reference("Soldier.Data@id")] public partial string Id { get; }
    public partial int Count { get; }
}
