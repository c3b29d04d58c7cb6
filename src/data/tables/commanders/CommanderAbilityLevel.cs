/*
 * Rows are found by ability id and level together. `CommanderStats.Of` first turns the template id
 * in a commander's record into the ability's id, then looks here; a pair without a row is left
 * out.
 */
namespace DataCenter.CommanderAbilityLevel;

/// <summary>Every level of every ability: its price in points and what it gives.</summary>
[Table(79)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(AbilityId), nameof(Level)), Texts("AbilityLevelDesc")]
public sealed partial class DataNode
{
    public partial string Id { get; }
    [Reference("CommanderAbility.Data@id")] public partial string AbilityId { get; }
    public partial int Level { get; }
    /// <summary>
    /// `CommanderStats` adds this to the commander's grown power, once for each ability row it is
    /// given.
    /// </summary>
    public partial int GodPower { get; }
    public partial int AbilityPointCost { get; }
    [Reference("SkillCore.Data@id")] public partial string? SkillId { get; }
    public partial StatDataNode[] StatDataList { get; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    /// <summary>
    /// Text that `CommanderStats.Parse` reads as a culture-invariant number; what it can't read
    /// counts as 0.
    /// </summary>
    public partial string StatValue { get; }
}
