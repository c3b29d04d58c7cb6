/*
 * Groups the reminders by category. Each entry names the building it needs and holds commands
 * keyed by the kind of shortcut, so the same entry can lead to different places.
 */
namespace DataCenter.CityActionList;

/// <summary>The actions, such as training or research, of which the city's list reminds the player.</summary>
[Table(169)]
public sealed class Root : TableRoot<ECityActionCategory, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial ECityActionCategory CityActionCategory { get; }
    public partial int Order { get; }
    public partial CategoryInfoNode[] CategoryInfoList { get; }
}

[Row]
public sealed partial class CategoryInfoNode
{
    public partial string Id { get; }
    [Reference("BuildingBasic.Data@id")] public partial EBuildingType NeedBuildingId { get; }
    /// <summary>
    /// Null where the entry needs no scout.
    /// </summary>
    public partial string? NeedScoutId { get; }
    /// <summary>
    /// Sorts entries inside their category, while `Order` sorts the categories themselves.
    /// </summary>
    public partial int CategoryInOrder { get; }
    public partial ShortCutConditionNode[] ShortCutConditionList { get; }
}

[Row]
public sealed partial class ShortCutConditionNode
{
    [Key] public partial ECityActionShortCutType CityActionShortCutType { get; }
    public partial string ShortCutCommand { get; }
}
