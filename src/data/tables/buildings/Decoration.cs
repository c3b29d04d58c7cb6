/*
 * Gives each decoration its size, limit and price in one row, as decorations have no levels. Looks
 * are in `DecoResource`, and `BuildingTemple` lists which ones a temple level opens.
 */
namespace DataCenter.Decoration;

/// <summary>Decorations for the city.</summary>
[Table(165)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("DecoName", "DecoDesc", "DecoDetailDesc")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EDecorationCategory Category { get; }
    public partial int Size { get; }
    public partial int MaxAmount { get; }
    /// <summary>
    /// Null where no item is needed to open the decoration.
    /// </summary>
    [Reference("ItemNormal.Data@id")] public partial string? OpenItem { get; }
    public partial int? DisplayOrder { get; }
    public partial BuildCostNode[] BuildCostList { get; }
}

[Row]
public sealed partial class BuildCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
