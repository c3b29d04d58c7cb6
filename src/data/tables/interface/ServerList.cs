namespace DataCenter.ServerList;

/// <summary>Servers that a developer can choose at login.</summary>
[Table(87)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    public partial string Ip { get; }
}
