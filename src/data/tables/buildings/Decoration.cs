namespace DataCenter.Decoration;

/// Decorations for the city.
[Table(165)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("DecoName", "DecoDesc", "DecoDetailDesc")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EDecorationCategory Category { get; private set; }
    public int Size { get; private set; }
    public int MaxAmount { get; private set; }
    [Reference("ItemNormal.Data@id")] public string? OpenItem { get; private set; }
    public int? DisplayOrder { get; private set; }
    public BuildCostNode[] BuildCostList { get; private set; }
}

[Row]
public sealed partial class BuildCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
