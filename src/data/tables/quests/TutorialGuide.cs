namespace DataCenter.TutorialGuide;

/// Short lessons that begin when their condition comes true.
[Table(138)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int Order { get; private set; }
    public ETutorialTriggerType TriggerType { get; private set; }
    public ConditionNode[] ConditionList { get; private set; }
    public StepNode[] StepList { get; private set; }
}

[Row]
public sealed partial class ConditionNode
{
    public ETutorialConditionType Type { get; private set; }
    public string Parameter { get; private set; }
}

[Row]
public sealed partial class StepNode
{
    public string? Character { get; private set; }
    public ETutorialNpcPosition? CharacterPosition { get; private set; }
    [Reference("StringStory.Data@id")] public string TextId { get; private set; }
    public ETutorialTextPosition TextPosition { get; private set; }
    public string? SoundId { get; private set; }
    public string? GuideEffectId { get; private set; }
}
