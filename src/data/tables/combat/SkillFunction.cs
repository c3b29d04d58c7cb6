namespace DataCenter.SkillFunction;

/// Single things that skills do, and how they show.
[Table(107)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public ESkillFunctionType FunctionType { get; private set; }
    public string? FunctionArgument { get; private set; }
    public int Duration { get; private set; }
    public BattleFloaterNode? BattleFloaterNode { get; private set; }
    public AbnormalEffectNode? AbnormalEffectNode { get; private set; }
}

[Row]
public sealed partial class BattleFloaterNode
{
    public EBattleFloatingCategory? BattleFloaterType { get; private set; }
}

[Row]
public sealed partial class AbnormalEffectNode
{
    public int EffectDelay { get; private set; }
    public EBuffEffectType BuffEffectType { get; private set; }
    public int BuffEffectPriority { get; private set; }
    [Asset] public string? LoopEffectId { get; private set; }
}
