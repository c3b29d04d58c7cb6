/*
 * Holds pairs of templates, for the city and for the UI, that a row of `DecoResource` names by
 * `TemplateId`.
 */
namespace DataCenter.DecoResourceSet;

/// <summary>Templates and sprites that `DecoResource` chooses from.</summary>
[Table(167)]
public sealed class Root : TableRoot<int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial int TemplateId { get; }
    [Asset] public partial string TemplatePath { get; }
    [Asset] public partial string UiTemplatePath { get; }
}
