namespace DataCenter.UIToolTip;

/// Small panels that explain what was touched.
[Table(103)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Asset] public string Template { get; private set; }
    public bool IsSelfTouchClose { get; private set; }
    public EDirection Location { get; private set; }
}
