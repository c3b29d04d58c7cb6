namespace DataCenter.UISVSButton;

/// The button of the war between kingdoms, by season and its state.
[Table(32)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public int Season { get; private set; }
    public StateDataNode[] StateDataList { get; private set; }
}

[Row]
public sealed partial class StateDataNode
{
    public ESeasonState SeasonState { get; private set; }
    [Asset] public string HudButtonIcon { get; private set; }
    public EUIType TargetType { get; private set; }
    public string TargetId { get; private set; }
}
