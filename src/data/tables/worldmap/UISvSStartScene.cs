/*
 * Describes the start page of the war, found by season number. A row has the background, the
 * minimap template and the buttons, and a button has a position, an order and its targets.
 */
namespace DataCenter.UISvSStartScene;

/// <summary>The start page of the war between kingdoms, by season.</summary>
[Table(33)]
public sealed class Root : TableRoot<int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial int Season { get; }
    [Asset] public partial string SceneBackground { get; }
    public partial string StartPopupMinimapTemplate { get; }
    public partial ButtonDataNode[] ButtonDataList { get; }
}

[Row]
public sealed partial class ButtonDataNode
{
    [Key] public partial string Id { get; }
    public partial string Icon { get; }
    public partial ESVSStartSceneButtonPositionType Location { get; }
    public partial int Order { get; }
    public partial TargetInfoNode[] TargetInfoList { get; }
}

[Row]
public sealed partial class TargetInfoNode
{
    /// <summary>
    /// The key within a button, so the same button can lead to a different target in each type of
    /// world, but to one target per type.
    /// </summary>
    [Key] public partial EWorldType WorldType { get; }
    public partial string TargetId { get; }
}
