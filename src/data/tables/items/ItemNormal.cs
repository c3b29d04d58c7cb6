/*
 * Describes an item by a common part and a set of optional nodes, which hold the numbers for one
 * kind of effect each. A node is null when the item has no such effect, so code tests the node
 * before it reads from it. TimeJobRules does so to decide whether an hourglass fits a piece of
 * work.
 */
namespace DataCenter.ItemNormal;

/// <summary>All items that a player can have in the inventory, and what happens when they are used.</summary>
[Table(49, Sheets = ["ItemNormal.xml", "ItemPackage.xml"])]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("ItemName", "ItemDesc")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial string Icon { get; }
    public partial EItemInventoryCategory InventoryCategory { get; }
    public partial EItemType ItemType { get; }
    public partial EItemRarity Rarity { get; }
    public partial int Order { get; }
    public partial bool IsLevelUp { get; }
    public partial bool IsImmediate { get; }
    public partial bool IsAmountControl { get; }
    public partial string? ShortCutCommand { get; }
    public partial string DevName { get; }
    public partial bool IsNewAlsoItemStack { get; }
    public partial string? GroupId { get; }
    public partial bool IsVipUp { get; }
    public partial bool IsPackageItem { get; }
    public partial bool ShowGachaTooltip { get; }
    public partial long? AmountControlMaxCount { get; }
    public partial RewardTypeInfoNode? RewardTypeInfoNode { get; }
    /// <summary>
    /// Marks the item as an hourglass: without this node TimeJobRules.Fits is false for all work.
    /// </summary>
    public partial AccelerateInfoNode? AccelerateInfoNode { get; }
    /// <summary>
    /// Null means that the item is not bound to certain soldiers, and FitsSoldier then accepts it
    /// without looking at category or tier.
    /// </summary>
    public partial SoldierConstraintConditionNode? SoldierConstraintConditionNode { get; }
    public partial LevelUpInfoNode? LevelUpInfoNode { get; }
    public partial BuffTypeInfoNode? BuffTypeInfoNode { get; }
    public partial VipPointInfoNode? VipPointInfoNode { get; }
    public partial TeleportInfoNode? TeleportInfoNode { get; }
    public partial NPCSpawnInfoNode? NPCSpawnInfoNode { get; }
}

[Row]
public sealed partial class RewardTypeInfoNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class AccelerateInfoNode
{
    /// <summary>
    /// An hourglass of the type All fits all work. Another must equal what HourglassOf gives:
    /// Training for both training and upgrading soldiers, and Build for work without a case of its
    /// own.
    /// </summary>
    public partial EItemAccelerateType AccelerateType { get; }
    public partial int AccelerateTime { get; }
}

[Row]
public sealed partial class SoldierConstraintConditionNode
{
    /// <summary>
    /// Null leaves the category open: an item with tier 3 and no category fits soldiers of tier 3
    /// in any category.
    /// </summary>
    public partial EUnitCategory? UnitCategory { get; }
    /// <summary>
    /// Must equal the soldier's tier. Work without a soldier has no tier, so an item bound to tier
    /// 3 never fits it.
    /// </summary>
    public partial int? UnitTier { get; }
}

[Row]
public sealed partial class LevelUpInfoNode
{
    public partial int LevelExp { get; }
    public partial float ExpWasteAllowRatio { get; }
}

[Row]
public sealed partial class BuffTypeInfoNode
{
    /// <summary>
    /// Must be the Id of a row in BuffInfo, where the effect itself is described.
    /// </summary>
    [Reference("BuffInfo.Data@id")] public partial string BuffId { get; }
}

[Row]
public sealed partial class VipPointInfoNode
{
    public partial long VipPointAmount { get; }
}

[Row]
public sealed partial class TeleportInfoNode
{
    public partial ETeleportType TeleportType { get; }
    public partial int? UseOrder { get; }
}

[Row]
public sealed partial class NPCSpawnInfoNode
{
    public partial EItemNPCSpawnType NpcSpawnType { get; }
    public partial string NpcId { get; }
    public partial float SpawnRadius { get; }
    public partial int SpawnLimit { get; }
}
