namespace DataCenter.FieldObjectSize;

/// How much room map objects take, by kind of measure.
[Table(92)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public EFieldObjectType FieldObjectType { get; private set; }
    public SubTypeNode[] SubTypeList { get; private set; }
}

[Row]
public sealed partial class SubTypeNode
{
    public string? SubType { get; private set; }
    public SizeNode[] SizeList { get; private set; }
}

[Row]
public sealed partial class SizeNode
{
    [Key] public EFieldObjectSizeType SizeType { get; private set; }
    public float Size { get; private set; }
    public bool ShowBoundary { get; private set; }
}
