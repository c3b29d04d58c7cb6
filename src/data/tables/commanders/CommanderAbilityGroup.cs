namespace DataCenter.CommanderAbilityGroup;

/// Ability trees that commanders have.
[Table(77)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("AbilityGroupName", "AbilityGroupDesc")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EAbilityCategory Category { get; private set; }
    [Asset] public string AbilityGroupIcon { get; private set; }
    [Asset] public string AbilityTemplatePath { get; private set; }
}
