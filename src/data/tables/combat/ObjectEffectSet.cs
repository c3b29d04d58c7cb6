namespace DataCenter.ObjectEffectSet;

/// <summary>Visual effects of map objects. Each belongs to one bit of a number that the server sends for the object.</summary>
[Table(168)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(Idx))]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int Idx { get; }
    [Asset] public partial string Effect { get; }
}
