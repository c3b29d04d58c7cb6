namespace DataCenter.Effects;

/// Effects that an object can carry, by id.
[Table(27)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Asset] public string Ref { get; private set; }
}
