namespace DataCenter.UISvSStartScene;

/// The start page of the war between kingdoms, by season.
[Table(33)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public int Season { get; private set; }
    [Asset] public string SceneBackground { get; private set; }
    public string StartPopupMinimapTemplate { get; private set; }
    public ButtonDataNode[] ButtonDataList { get; private set; }
}

[Row]
public sealed partial class ButtonDataNode
{
    [Key] public string Id { get; private set; }
    public string Icon { get; private set; }
    public ESVSStartSceneButtonPositionType Location { get; private set; }
    public int Order { get; private set; }
    public TargetInfoNode[] TargetInfoList { get; private set; }
}

[Row]
public sealed partial class TargetInfoNode
{
    [Key] public EWorldType WorldType { get; private set; }
    public string TargetId { get; private set; }
}
