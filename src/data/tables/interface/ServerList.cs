namespace DataCenter.ServerList;

/// Servers that a developer can choose at login.
[Table(87)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    public string Ip { get; private set; }
}
