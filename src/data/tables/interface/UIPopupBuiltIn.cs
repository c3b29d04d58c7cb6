/*
 * Describes popups and the colours of their buttons in one table, so that both are at hand when
 * only the built-in tables are loaded. A button names its colour by id, and the colour row under
 * CommonNode gives the image. ToUIPopupNode turns a DataNode into a row of UIPopup for display.
 */
namespace DataCenter.UIPopupBuiltIn;

/// <summary>Popups that can be shown when the game starts, while only the tables of `Blob.BuiltIn` are loaded.</summary>
[Table(30, Blob.BuiltIn)]
public sealed partial class Root
{
    public partial CommonNode CommonNode { get; }
    public partial DataNode[] DataList { get; }
}

[Row]
public sealed partial class CommonNode
{
    public partial ButtonColorSettingNode ButtonColorSettingNode { get; }
}

[Row]
public sealed partial class ButtonColorSettingNode
{
    public partial ColorDataNode[] ColorDataList { get; }
}

[Row]
public sealed partial class ColorDataNode
{
    [Key] public partial string Id { get; }
    public partial string ColorImage { get; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    public partial string Template { get; }
    public partial bool IsCloseButton { get; }
    public partial bool IsHidePrePopup { get; }
    public partial bool IsHUDHide { get; }
    /// <summary>
    /// The order counts: ToUIPopupNode converts the buttons one by one and keeps their places, so
    /// an empty list gives a popup row without buttons.
    /// </summary>
    public partial ButtonInfoNode[] ButtonInfoList { get; }
    public partial ClosePopupInfoNode? ClosePopupInfoNode { get; }
    public partial NavigationNode? NavigationNode { get; }
}

[Row]
public sealed partial class ButtonInfoNode
{
    public partial string ButtonText { get; }
    /// <summary>
    /// Must be the Id of a ColorDataNode in this table, not of a colour in UIPopup. The text is
    /// copied as it is when the row is converted.
    /// </summary>
    [Reference("UIPopupBuiltIn.Common.ButtonColorSetting.ColorData@id")] public partial string ButtonColor { get; }
}

[Row]
public sealed partial class ClosePopupInfoNode
{
    /// <summary>
    /// Points into the table UIPopup, not to another popup of this one.
    /// </summary>
    [Reference("UIPopup.Data@id")] public partial string Id { get; }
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
}
