/*
 * Gives one row for a panel, found by its text Id, with its asset and how HUD, camera and dragging
 * behave while it is used. The nested navigation types have the same shape as those of Scene but
 * are types of their own.
 */
namespace DataCenter.UILayerPopup;

/// <summary>Panels that open on the map beside an object that the player has touched.</summary>
[Table(31)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Asset] public partial string Asset { get; }
    public partial bool IsHideHUD { get; }
    /// <summary>
    /// Null when the row sets no distance, which is not the same as a distance of 0.
    /// </summary>
    public partial float? CameraDistance { get; }
    public partial bool IsUseDrag { get; }
    public partial bool IsAllianceIndependant { get; }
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
    public partial string StuffId { get; }
    public partial string? ShortcutCommand { get; }
}
