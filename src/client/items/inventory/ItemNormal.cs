using DataCenter;

namespace Verdanth;

/// <summary>
/// A stack of items of one kind, as it is at one moment: after a change, look it up again by its object id. Goods of the store have a null
/// id. For a crate that offers a choice, `SelectRewardTarget` is the item to choose.
/// </summary>
public sealed record ItemNormal(
    DataCenter.ItemNormal.DataNode Row,
    ObjectIdType ItemObjectId,
    long Amount,
    DataCenter.ItemNormal.DataNode? SelectRewardTarget = null
)
{
    /// <summary>True for a stack that came after the login, until the player has looked at it.</summary>
    public bool IsNew { get; init; }

    public string Id => Row.Id;
    public int TemplateId => Row.TemplateId;
    public string Name => Row.ItemName_Id ?? Id;
    public EItemInventoryCategory Category => Row.InventoryCategory;

    /// <summary>False for goods of the store.</summary>
    public bool IsOwnItem => ItemObjectId != ObjectIdType.Null;

    public bool IsBuffItem => Row is { ItemType: EItemType.Buff, BuffTypeInfoNode: not null };
    public bool IsGachaItem => Gives(EStuffType.Gacha);
    public bool IsCurrencyRewardItem => Gives(EStuffType.Currency);
    public bool IsBoxItem => Gives(EStuffType.Box);
    public bool IsSelectItem => Row.RewardTypeInfoNode?.StuffType == EStuffType.Select;
    public bool IsTeleportItem => Row is { ItemType: EItemType.Teleport, TeleportInfoNode: not null };
    public bool IsChangeCivilizationItem => Row.ItemType == EItemType.ChangeCivilization;
    public bool IsRallyNpcSpawnItem => Row is { ItemType: EItemType.NPCSpawn, NPCSpawnInfoNode: not null };

    /// <summary>What a box holds, or what a crate offers to choose from, in the order of the choices' numbers.</summary>
    public List<StuffData> RewardsList
    {
        get
        {
            if (IsSelectItem)
                return [.. DataContext.Tables.SelectCustomLoader.GetRewards(Row.RewardTypeInfoNode!.StuffId).OfType<StuffData>()];
            return IsBoxItem ? [.. DataContext.Tables.BoxCustomLoader.GetRewards(Row.RewardTypeInfoNode!.StuffId).OfType<StuffData>()] : [];
        }
    }

    /// <summary>The row that says what using this item gives: that of the item chosen from a crate, or its own.</summary>
    public DataCenter.ItemNormal.DataNode Content => SelectRewardTarget ?? Row;

    /// <summary>This item's row in the store; null when the store doesn't sell it.</summary>
    public DataCenter.StoreNormal.DataNode? Goods => DataContext.Tables.StoreNormal.GetDataNode(Id);

    /// <summary>What one of this item costs in the store, in gems.</summary>
    public long Price => Goods?.CostNode.StuffAmount ?? InstantPacks.NotForSale;

    /// <summary>The most of this item that one use may take; null when its row sets no limit.</summary>
    public long? OwnUseLimit => Row.IsAmountControl ? Row.AmountControlMaxCount : null;

    /// <summary>
    /// The number of `SelectRewardTarget` among the crate's choices, by which the server knows it; -1 when it is none of them.
    /// </summary>
    public int SelectIndex =>
        DataContext
            .Tables.Select.GetDataNode(Row.RewardTypeInfoNode?.StuffId ?? "")
            ?.SelectDataList.FirstOrDefault(one => one.StuffId == SelectRewardTarget?.Id)
            ?.DisplayOrder
        ?? -1;

    /// <summary>
    /// Returns an item that the player does not hold, such as goods of the store or a missing part of a price. Null for an id that no table
    /// has.
    /// </summary>
    public static ItemNormal? Unowned(string? id, long amount = 0) =>
        DataContext.Tables.ItemNormal.GetDataNode(id ?? "") is { } row ? new ItemNormal(row, ObjectIdType.Null, amount) : null;

    private bool Gives(EStuffType type) => Row.ItemType == EItemType.Reward && Row.RewardTypeInfoNode?.StuffType == type;
}
