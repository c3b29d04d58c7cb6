namespace DataCenter.UIToolTip;

/// <summary>Small panels that explain what the player has touched.</summary>
[Table(103)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Asset] public partial string Template { get; }
    public partial bool IsSelfTouchClose { get; }
    public partial EDirection Location { get; }
}
