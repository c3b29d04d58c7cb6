/*
 * Rows are found by blessing id and level together, while the row's own id and template id each
 * name one such pair. A row joins what the level costs with the stats it gives.
 */
namespace DataCenter.CommanderBlessingLevel;

/// <summary>Every level of every blessing: its price and what it gives.</summary>
[Table(123)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(BlessingId), nameof(Level)), Texts("BlessingStatDesc")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("CommanderBlessing.Data@id")] public partial string BlessingId { get; }
    public partial int Level { get; }
    public partial int GodPower { get; }
    /// <summary>
    /// A level of the commander himself; the blessing's own is `Level`.
    /// </summary>
    public partial int CommanderLevel { get; }
    /// <summary>
    /// Null where the level has no price, so check it before reading the stuff.
    /// </summary>
    public partial LevelUpCostNode? LevelUpCostNode { get; }
    public partial StatDataNode[] StatDataList { get; }
}

[Row]
public sealed partial class LevelUpCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial int StuffAmount { get; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    public partial EStatRange StatRange { get; }
    /// <summary>
    /// Kept as text, so it has to be parsed before values can be added up.
    /// </summary>
    public partial string StatValue { get; }
    public partial EStatReason StatReason { get; }
}
