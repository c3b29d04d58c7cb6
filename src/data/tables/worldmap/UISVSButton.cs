namespace DataCenter.UISVSButton;

/// <summary>The button of the war between kingdoms, by season and its state.</summary>
[Table(32)]
public sealed class Root : TableRoot<int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial int Season { get; }
    public partial StateDataNode[] StateDataList { get; }
}

[Row]
public sealed partial class StateDataNode
{
    public partial ESeasonState SeasonState { get; }
    [Asset] public partial string HudButtonIcon { get; }
    public partial EUIType TargetType { get; }
    public partial string TargetId { get; }
}
