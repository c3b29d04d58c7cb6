using System.Globalization;

namespace DataCenter.TutorialForced;

/// <summary>The tutorial of a new player's first minutes, which can't be left: its steps in order.</summary>
[Table(145)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int NextTemplateId { get; }
    public partial string Type { get; }
    public partial bool FieldTutorial { get; }
    public partial StepNode[] StepList { get; }

    /// <summary>Returns the template ids (in `NpcLevel`) of the enemies that this part of the tutorial puts on the map.</summary>
    public IEnumerable<int> GetEnemyIds() =>
        StepList
            .SelectMany(static step => step.ActionList)
            .Where(static action => action.Action == nameof(EForcedTutorialAction.NpcSpawn))
            .SelectMany(static action => (action.Parameter ?? "").Split(','))
            .Select(static part => part.Split(':'))
            .Where(static part => part is ["templateId", _])
            .Select(static part => int.Parse(part[1], CultureInfo.InvariantCulture));
}

[Row]
public sealed partial class StepNode
{
    public partial int Order { get; }
    public partial ActionNode[] ActionList { get; }
    public partial ConversationNode[] ConversationList { get; }
}

[Row]
public sealed partial class ActionNode
{
    public partial string Action { get; }
    public partial string? Parameter { get; }
}

[Row]
public sealed partial class ConversationNode
{
    public partial string? Character { get; }
    public partial ETutorialNpcPosition? CharacterPosition { get; }
    [Reference("StringStory.Data@id")] public partial string TextId { get; }
    public partial ETutorialTextPosition TextPosition { get; }
    public partial string? SoundId { get; }
    public partial string? GuideEffectId { get; }
}
