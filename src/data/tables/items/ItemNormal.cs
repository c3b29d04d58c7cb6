namespace DataCenter.ItemNormal;

/// Everything that can lie in the inventory, and what using it does.
[Table(49, Sheets = ["ItemNormal.xml", "ItemPackage.xml"])]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("ItemName", "ItemDesc")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public string Icon { get; private set; }
    public EItemInventoryCategory InventoryCategory { get; private set; }
    public EItemType ItemType { get; private set; }
    public EItemRarity Rarity { get; private set; }
    public int Order { get; private set; }
    public bool IsLevelUp { get; private set; }
    public bool IsImmediate { get; private set; }
    public bool IsAmountControl { get; private set; }
    public string? ShortCutCommand { get; private set; }
    public string DevName { get; private set; }
    public bool IsNewAlsoItemStack { get; private set; }
    public string? GroupId { get; private set; }
    public bool IsVipUp { get; private set; }
    public bool IsPackageItem { get; private set; }
    public bool ShowGachaTooltip { get; private set; }
    public long? AmountControlMaxCount { get; private set; }
    public RewardTypeInfoNode? RewardTypeInfoNode { get; private set; }
    public AccelerateInfoNode? AccelerateInfoNode { get; private set; }
    public SoldierConstraintConditionNode? SoldierConstraintConditionNode { get; private set; }
    public LevelUpInfoNode? LevelUpInfoNode { get; private set; }
    public BuffTypeInfoNode? BuffTypeInfoNode { get; private set; }
    public VipPointInfoNode? VipPointInfoNode { get; private set; }
    public TeleportInfoNode? TeleportInfoNode { get; private set; }
    public NPCSpawnInfoNode? NPCSpawnInfoNode { get; private set; }
}

[Row]
public sealed partial class RewardTypeInfoNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class AccelerateInfoNode
{
    public EItemAccelerateType AccelerateType { get; private set; }
    public int AccelerateTime { get; private set; }
}

[Row]
public sealed partial class SoldierConstraintConditionNode
{
    public EUnitCategory? UnitCategory { get; private set; }
    public int? UnitTier { get; private set; }
}

[Row]
public sealed partial class LevelUpInfoNode
{
    public int LevelExp { get; private set; }
    public float ExpWasteAllowRatio { get; private set; }
}

[Row]
public sealed partial class BuffTypeInfoNode
{
    [Reference("BuffInfo.Data@id")] public string BuffId { get; private set; }
}

[Row]
public sealed partial class VipPointInfoNode
{
    public long VipPointAmount { get; private set; }
}

[Row]
public sealed partial class TeleportInfoNode
{
    public ETeleportType TeleportType { get; private set; }
    public int? UseOrder { get; private set; }
}

[Row]
public sealed partial class NPCSpawnInfoNode
{
    public EItemNPCSpawnType NpcSpawnType { get; private set; }
    public string NpcId { get; private set; }
    public float SpawnRadius { get; private set; }
    public int SpawnLimit { get; private set; }
}
