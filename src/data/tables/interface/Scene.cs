/*
 * Gives one row for a scene, found by its text Id, with the asset to show and switches for what
 * happens around it. What the navigation offers is nested in the row: a list of entries that pair
 * a kind of thing with its id.
 */
namespace DataCenter.Scene;

/// <summary>Full-screen layers of the interface, and how camera, HUD and sound behave in them.</summary>
[Table(58, Sheets = ["UIScene.xml"])]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Asset] public partial string Asset { get; }
    public partial string? AdditiveScene { get; }
    public partial bool UseFloatings { get; }
    public partial bool IsSceneHide { get; }
    public partial bool IsFullScreen { get; }
    public partial string SceneSoundId { get; }
    public partial bool ShowCRMPackagePopup { get; }
    public partial bool ShowEarlyWarningEffect { get; }
    /// <summary>
    /// Null for a scene without a navigation list, so test it before reading the list.
    /// </summary>
    public partial NavigationNode? NavigationNode { get; }
}

[Row]
public sealed partial class NavigationNode
{
    public partial NavigationDataNode[] NavigationDataList { get; }
}

[Row]
public sealed partial class NavigationDataNode
{
    public partial int Index { get; }
    public partial EStuffType StuffType { get; }
    /// <summary>
    /// Has a meaning only together with StuffType, which tells what kind of thing the id belongs
    /// to.
    /// </summary>
    public partial string StuffId { get; }
    public partial string? ShortcutCommand { get; }
}
