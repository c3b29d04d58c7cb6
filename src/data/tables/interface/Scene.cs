namespace DataCenter.Scene;

/// Full-screen layers of the interface, and how camera, HUD and sound behave in them.
[Table(58, Sheets = ["UIScene.xml"])]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Asset] public string Asset { get; private set; }
    public string? AdditiveScene { get; private set; }
    public bool UseFloatings { get; private set; }
    public bool IsSceneHide { get; private set; }
    public bool IsFullScreen { get; private set; }
    public string SceneSoundId { get; private set; }
    public bool ShowCRMPackagePopup { get; private set; }
    public bool ShowEarlyWarningEffect { get; private set; }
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
