namespace DataCenter.SvSPoint;

/// Points of the war between kingdoms.
[Table(184)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("SvSPointName")]
public sealed partial class DataNode
{
    [Key] public ESvSPointType Type { get; private set; }
    [Asset] public string Icon { get; private set; }
}
