namespace DataCenter.FieldObjectSize;

/// <summary>The sizes of map objects. An object has several, such as for touching it or for building beside it.</summary>
[Table(92)]
public sealed class Root : TableRoot<EFieldObjectType, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial EFieldObjectType FieldObjectType { get; }
    public partial SubTypeNode[] SubTypeList { get; }
}

[Row]
public sealed partial class SubTypeNode
{
    public partial string? SubType { get; }
    public partial SizeNode[] SizeList { get; }
}

[Row]
public sealed partial class SizeNode
{
    [Key] public partial EFieldObjectSizeType SizeType { get; }
    public partial float Size { get; }
    public partial bool ShowBoundary { get; }
}
