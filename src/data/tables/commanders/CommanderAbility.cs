namespace DataCenter.CommanderAbility;

/// <summary>The abilities in each ability tree, and what a commander must learn before them.</summary>
[Table(78)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("AbilityName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("CommanderAbilityGroup.Data@id")] public partial string AbilityGroupId { get; }
    public partial int MaxLevel { get; }
    public partial bool IsFirstNode { get; }
    public partial ConditionNode[] ConditionList { get; }
}

[Row]
public sealed partial class ConditionNode
{
    [Reference("CommanderAbility.Data@id")] public partial string AbilityId { get; }
}
