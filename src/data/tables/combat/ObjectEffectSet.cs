namespace DataCenter.ObjectEffectSet;

/// Effects on map objects, by the bit that the server sets.
[Table(168)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(Idx))]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int Idx { get; private set; }
    [Asset] public string Effect { get; private set; }
}
