/*
 * Describes tutorials as a trigger, a list of conditions and a list of steps that show texts.
 * Unlike the quest tables it names no Attainment row: what must hold is given by type and
 * parameter.
 */
namespace DataCenter.TutorialGuide;

/// <summary>Short tutorials that begin when their condition is met.</summary>
[Table(138)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int Order { get; }
    public partial ETutorialTriggerType TriggerType { get; }
    public partial ConditionNode[] ConditionList { get; }
    public partial StepNode[] StepList { get; }
}

[Row]
public sealed partial class ConditionNode
{
    public partial ETutorialConditionType Type { get; }
    /// <summary>
    /// Text whatever the Type, so it has to be read according to the Type beside it.
    /// </summary>
    public partial string Parameter { get; }
}

[Row]
public sealed partial class StepNode
{
    public partial string? Character { get; }
    /// <summary>
    /// Nullable like Character, so a step can show its text without a speaker.
    /// </summary>
    public partial ETutorialNpcPosition? CharacterPosition { get; }
    [Reference("StringStory.Data@id")] public partial string TextId { get; }
    public partial ETutorialTextPosition TextPosition { get; }
    public partial string? SoundId { get; }
    public partial string? GuideEffectId { get; }
}
