namespace DataCenter.CommanderAbility;

/// Abilities of a tree and what must be learned before.
[Table(78)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("AbilityName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("CommanderAbilityGroup.Data@id")] public string AbilityGroupId { get; private set; }
    public int MaxLevel { get; private set; }
    public bool IsFirstNode { get; private set; }
    public ConditionNode[] ConditionList { get; private set; }
}

[Row]
public sealed partial class ConditionNode
{
    [Reference("CommanderAbility.Data@id")] public string AbilityId { get; private set; }
}
