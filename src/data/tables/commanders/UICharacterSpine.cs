namespace DataCenter.UICharacterSpine;

/// Moving figures that screens show.
[Table(155)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    public string? Animation { get; private set; }
    [Asset] public string SpinePath { get; private set; }
}
