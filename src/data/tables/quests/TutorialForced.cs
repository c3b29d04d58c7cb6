namespace DataCenter.TutorialForced;

/// The first minutes: steps that the player is led through.
[Table(145)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int NextTemplateId { get; private set; }
    public string Type { get; private set; }
    public bool FieldTutorial { get; private set; }
    public StepNode[] StepList { get; private set; }
}

[Row]
public sealed partial class StepNode
{
    public int Order { get; private set; }
    public ActionNode[] ActionList { get; private set; }
    public ConversationNode[] ConversationList { get; private set; }
}

[Row]
public sealed partial class ActionNode
{
    public string Action { get; private set; }
    public string? Parameter { get; private set; }
}

[Row]
public sealed partial class ConversationNode
{
    public string? Character { get; private set; }
    public ETutorialNpcPosition? CharacterPosition { get; private set; }
    [Reference("StringStory.Data@id")] public string TextId { get; private set; }
    public ETutorialTextPosition TextPosition { get; private set; }
    public string? SoundId { get; private set; }
    public string? GuideEffectId { get; private set; }
}
