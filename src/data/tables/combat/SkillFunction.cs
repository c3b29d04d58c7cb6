/*
 * Gives each function its type, an optional argument, a duration and two optional nodes for
 * display. Skills refer to these rows by string id.
 */
namespace DataCenter.SkillFunction;

/// <summary>The functions of which skills consist, such as damage or healing, and how each is shown.</summary>
[Table(107)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// `FightRules` counts a skill's part only if this is DamageFactor, Heal or Shield, so changing
    /// the type of a row also changes the reckoned strength of troops.
    /// </summary>
    public partial ESkillFunctionType FunctionType { get; }
    public partial string? FunctionArgument { get; }
    public partial int Duration { get; }
    public partial BattleFloaterNode? BattleFloaterNode { get; }
    public partial AbnormalEffectNode? AbnormalEffectNode { get; }
}

[Row]
public sealed partial class BattleFloaterNode
{
    public partial EBattleFloatingCategory? BattleFloaterType { get; }
}

[Row]
public sealed partial class AbnormalEffectNode
{
    public partial int EffectDelay { get; }
    public partial EBuffEffectType BuffEffectType { get; }
    public partial int BuffEffectPriority { get; }
    [Asset] public partial string? LoopEffectId { get; }
}
