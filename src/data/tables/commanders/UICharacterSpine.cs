namespace DataCenter.UICharacterSpine;

/// <summary>Moving figures that screens show.</summary>
[Table(155)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    public partial string? Animation { get; }
    [Asset] public partial string SpinePath { get; }
}
