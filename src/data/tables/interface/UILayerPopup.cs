namespace DataCenter.UILayerPopup;

/// Panels that lie over the map beside what was touched.
[Table(31)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Asset] public string Asset { get; private set; }
    public bool IsHideHUD { get; private set; }
    public float? CameraDistance { get; private set; }
    public bool IsUseDrag { get; private set; }
    public bool IsAllianceIndependant { get; private set; }
    public NavigationNode? NavigationNode { get; private set; }
}

[Row]
public sealed partial class NavigationNode
{
    public NavigationDataNode[] NavigationDataList { get; private set; }
}

[Row]
public sealed partial class NavigationDataNode
{
    public int Index { get; private set; }
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public string? ShortcutCommand { get; private set; }
}
