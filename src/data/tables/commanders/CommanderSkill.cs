/*
 * Awakenings are rows of this table too, reached through a commander's `AwakenSkillNode`, and have
 * levels like other skills.
 */
namespace DataCenter.CommanderSkill;

/// <summary>Skills of commanders: active or passive, and what an awakening changes.</summary>
[Table(24)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("SkillName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial ESkillType SkillType { get; }
    public partial ESkillAwakenType AwakenType { get; }
    /// <summary>
    /// With an `AwakenType` of `Change`, this names the skill that is retired: its stats still
    /// count, but its power and its saving of action points don't.
    /// </summary>
    [Reference("CommanderSkill.Data@id")] public partial string? ChangeCommanderSkillId { get; }
    [Reference("CommanderSkillLevel.Data@id")] public partial string? ChangeCommanderSkillLevelId { get; }
    public partial string Icon { get; }
}
