namespace DataCenter.UIPopupBuiltIn;

/// The popups of the start: shown before any other table is loaded.
[Table(30, Blob.BuiltIn)]
public sealed partial class Root
{
    public CommonNode CommonNode { get; private set; }
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class CommonNode
{
    public ButtonColorSettingNode ButtonColorSettingNode { get; private set; }
}

[Row]
public sealed partial class ButtonColorSettingNode
{
    public ColorDataNode[] ColorDataList { get; private set; }
}

[Row]
public sealed partial class ColorDataNode
{
    [Key] public string Id { get; private set; }
    public string ColorImage { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    public string Template { get; private set; }
    public bool IsCloseButton { get; private set; }
    public bool IsHidePrePopup { get; private set; }
    public bool IsHUDHide { get; private set; }
    public ButtonInfoNode[] ButtonInfoList { get; private set; }
    public ClosePopupInfoNode? ClosePopupInfoNode { get; private set; }
    public NavigationNode? NavigationNode { get; private set; }
}

[Row]
public sealed partial class ButtonInfoNode
{
    public string ButtonText { get; private set; }
    [Reference("UIPopupBuiltIn.Common.ButtonColorSetting.ColorData@id")] public string ButtonColor { get; private set; }
}

[Row]
public sealed partial class ClosePopupInfoNode
{
    [Reference("UIPopup.Data@id")] public string Id { get; private set; }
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
}
