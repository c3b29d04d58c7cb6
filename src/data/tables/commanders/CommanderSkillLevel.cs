/*
 * Rows are found by skill id and level together. `CommanderStats.Of` adds a skill only when its
 * level has a row here, so a skill at a level without one gives nothing.
 */
namespace DataCenter.CommanderSkillLevel;

/// <summary>What a commander's skill does at each level.</summary>
[Table(25)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(CommanderSkillId), nameof(Level)), Texts("SkillDesc")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("CommanderSkill.Data@id")] public partial string CommanderSkillId { get; }
    public partial int Level { get; }
    /// <summary>
    /// Left out of the commander's grown power once an awakening has retired the skill.
    /// </summary>
    public partial int GodPower { get; }
    /// <summary>
    /// A row with null here is passed over when the active skill is chosen.
    /// </summary>
    [Reference("SkillCore.Data@id")] public partial string? SkillId { get; }
    public partial StatDataNode[] StatDataList { get; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    public partial EStatRange StatRange { get; }
    public partial string StatValue { get; }
    public partial EStatReason StatReason { get; }
}
