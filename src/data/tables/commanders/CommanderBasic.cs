/*
 * Describes each commander as a kind, apart from any player's progress. `CommanderStats.Of` finds
 * the row by the template id in a player's record, then uses its rarity, skills and awakening to
 * collect the matching rows of the level tables. A template id without a row yields no stats
 * object at all.
 */
namespace DataCenter.CommanderBasic;

/// <summary>The commanders: rarity, portraits, skills, ability trees and blessing.</summary>
[Table(19)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("CommanderName", "CommanderSubName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// Forms the lookup key of `CommanderLevel` and `CommanderGrade` together with level or grade,
    /// so a change here moves the commander to other troops, power and grade rules.
    /// </summary>
    public partial ERarityType Rarity { get; }
    public partial int DisplayOrder { get; }
    public partial int GodPower { get; }
    public partial int RagePoint { get; }
    public partial bool UseAble { get; }
    public partial int? OpenNeedDate { get; }
    public partial int SummonNeedStatueAmount { get; }
    public partial int OverlapRewardStatueAmount { get; }
    public partial int AbilityUnlockLevel { get; }
    public partial string FacePortraitPath { get; }
    public partial string? BustPortraitPath { get; }
    [Asset] public partial string? FullPortraitPath { get; }
    [Asset] public partial string BackgroundImagePath { get; }
    public partial string? FullTemplatePath { get; }
    public partial string AnimationKey { get; }
    [Reference("CommanderBlessing.Data@id")] public partial string BlessingId { get; }
    public partial ECivilizationType CivilizationId { get; }
    public partial StatueDataNode StatueDataNode { get; }
    public partial CommonStatueDataNode? CommonStatueDataNode { get; }
    public partial AbilityGroupNode[] AbilityGroupList { get; }
    /// <summary>
    /// Order matters: reached skills are gathered in this order, with the awakened one after them,
    /// and the last that has a `SkillCore` row becomes the active skill.
    /// </summary>
    public partial SkillNode[] SkillList { get; }
    /// <summary>
    /// Null for a commander without an awakening; an awaken level in his record then adds no skill.
    /// </summary>
    public partial AwakenSkillNode? AwakenSkillNode { get; }
}

[Row]
public sealed partial class StatueDataNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
}

[Row]
public sealed partial class CommonStatueDataNode
{
    public partial EStuffType? StuffType { get; }
    public partial string? StuffId { get; }
}

[Row]
public sealed partial class AbilityGroupNode
{
    public partial EAbilityCategory AbilityCategory { get; }
    [Reference("CommanderAbilityGroup.Data@id")] public partial string AbilityGroupId { get; }
}

[Row]
public sealed partial class SkillNode
{
    /// <summary>
    /// Matched with `index` in the player's stored skill levels. Renumbering would hand learnt
    /// levels to a different skill.
    /// </summary>
    public partial int Index { get; }
    [Reference("CommanderSkill.Data@id")] public partial string SkillId { get; }
    /// <summary>
    /// Reaching this grade gives at least level 1. With a need of 3, a commander of grade 3 who has
    /// learnt nothing gets level 1, and one who has learnt level 4 keeps 4.
    /// </summary>
    public partial int SkillNeedGrade { get; }
}

[Row]
public sealed partial class AwakenSkillNode
{
    [Reference("CommanderSkill.Data@id")] public partial string AwakenSkillId { get; }
}
