namespace DataCenter.SkillCore;

/// What a skill does in battle: reach, functions and the effect that shows it.
[Table(105)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public ESkillType SkillType { get; private set; }
    public FunctionSetNode[] FunctionSetList { get; private set; }
    public TargetEffectNode TargetEffectNode { get; private set; }
    public SkillEffectNode SkillEffectNode { get; private set; }
}

[Row]
public sealed partial class FunctionSetNode
{
    [Reference("SkillFunctionSet.Data@id")] public string Id { get; private set; }
    public FunctionNode[] FunctionList { get; private set; }
}

[Row]
public sealed partial class FunctionNode
{
    [Reference("SkillFunction.Data@id")] public string Id { get; private set; }
    public bool IsVisible { get; private set; }
    public string Value { get; private set; }
}

[Row]
public sealed partial class TargetEffectNode
{
    public ESkillRangeType RangeType { get; private set; }
    public int Range { get; private set; }
}

[Row]
public sealed partial class SkillEffectNode
{
    public ESkillEffectLocation EffectLocation { get; private set; }
    public ESkillEffectDirection EffectDirection { get; private set; }
    public float EffectPosition { get; private set; }
    public int BattleFloaterDelay { get; private set; }
    [Asset] public string EffectId { get; private set; }
}
