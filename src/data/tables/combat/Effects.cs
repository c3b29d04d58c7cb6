namespace DataCenter.Effects;

/// <summary>Visual effects that an object can have, by id.</summary>
[Table(27)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Asset] public partial string Ref { get; }
}
