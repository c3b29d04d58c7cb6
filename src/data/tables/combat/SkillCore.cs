/*
 * Ties a skill to its function sets, its range and its visual effect. The path to a number runs
 * from the skill through `FunctionSetList` and `FunctionList` to a value, while the kind of
 * function is looked up in `SkillFunction` by id. `FightRules` takes that path to weigh a
 * commander's skill.
 */
namespace DataCenter.SkillCore;

/// <summary>What a skill does in battle: reach, functions and the effect that shows it.</summary>
[Table(105)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial ESkillType SkillType { get; }
    public partial FunctionSetNode[] FunctionSetList { get; }
    public partial TargetEffectNode TargetEffectNode { get; }
    public partial SkillEffectNode SkillEffectNode { get; }
}

[Row]
public sealed partial class FunctionSetNode
{
    [Reference("SkillFunctionSet.Data@id")] public partial string Id { get; }
    public partial FunctionNode[] FunctionList { get; }
}

[Row]
public sealed partial class FunctionNode
{
    [Reference("SkillFunction.Data@id")] public partial string Id { get; }
    public partial bool IsVisible { get; }
    /// <summary>
    /// Text that `FightRules` parses and counts in per cent of a plain blow: damage parts of 300
    /// and 400 make 7 blows, which spread over 7 blows per skill add 1 to the factor.
    /// </summary>
    public partial string Value { get; }
}

[Row]
public sealed partial class TargetEffectNode
{
    public partial ESkillRangeType RangeType { get; }
    public partial int Range { get; }
}

[Row]
public sealed partial class SkillEffectNode
{
    public partial ESkillEffectLocation EffectLocation { get; }
    public partial ESkillEffectDirection EffectDirection { get; }
    public partial float EffectPosition { get; }
    public partial int BattleFloaterDelay { get; }
    [Asset] public partial string EffectId { get; }
}
