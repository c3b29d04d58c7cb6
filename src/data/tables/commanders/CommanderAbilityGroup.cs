/*
 * Sits between commanders and abilities: each ability names its tree by `AbilityGroupId`, and a
 * commander names his trees by the same id in his `AbilityGroupList`.
 */
namespace DataCenter.CommanderAbilityGroup;

/// <summary>Ability trees that commanders have.</summary>
[Table(77)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("AbilityGroupName", "AbilityGroupDesc")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EAbilityCategory Category { get; }
    [Asset] public partial string AbilityGroupIcon { get; }
    [Asset] public partial string AbilityTemplatePath { get; }
}
