/*
 * Keeps named widget positions and the floaters that use them. A floater is found by its category,
 * then by the relationship of the side, which gives the template and a list of positions.
 */
namespace DataCenter.UIBattleFloater;

/// <summary>The numbers and words that float up from a battle, by kind and side.</summary>
[Table(52)]
public sealed partial class Root
{
    public partial WidgetPositionSettingNode[] WidgetPositionSettingList { get; }
    public partial DataNode[] DataList { get; }
}

[Row]
public sealed partial class WidgetPositionSettingNode
{
    /// <summary>
    /// `PositionNode` refers to this id, so rename both together.
    /// </summary>
    public partial string Id { get; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public partial EBattleFloatingCategory Category { get; }
    public partial float Duration { get; }
    public partial float DurationShorteningRate { get; }
    public partial int DisplayOrder { get; }
    public partial bool IsStack { get; }
    public partial WidgetInfoNode WidgetInfoNode { get; }
}

[Row]
public sealed partial class WidgetInfoNode
{
    /// <summary>
    /// Keyed by relationship, so the same category can look different for each side.
    /// </summary>
    public partial IdentificationNode[] IdentificationList { get; }
}

[Row]
public sealed partial class IdentificationNode
{
    [Key] public partial ERelationship Type { get; }
    [Asset] public partial string TemplatePath { get; }
    public partial PositionNode[] PositionList { get; }
}

[Row]
public sealed partial class PositionNode
{
    /// <summary>
    /// Holds only the name of a position, so several floaters can share one setting.
    /// </summary>
    [Reference("UIBattleFloater.WidgetPositionSetting@id")] public partial string Id { get; }
}
