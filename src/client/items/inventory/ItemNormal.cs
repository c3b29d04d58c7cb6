using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// A stack of things of one kind, as it is at one moment: after a change, look it up again by its object id. Goods of the store have no id
/// and no amount. `SelectRewardTarget` is what is to be taken out of a crate that offers a choice.
/// </summary>
public sealed record ItemNormal(
    DataCenter.ItemNormal.DataNode Row,
    ObjectIdType ItemObjectId,
    long Amount,
    DataCenter.ItemNormal.DataNode? SelectRewardTarget = null
)
{
    /// <summary>The player has not looked at it yet.</summary>
    public bool IsNew { get; init; }

    public string Id => Row.Id;
    public int TemplateId => Row.TemplateId;
    public string Name => Row.ItemName_Id ?? Id;
    public EItemInventoryCategory Category => Row.InventoryCategory;

    /// <summary>False for what stands in the store.</summary>
    public bool IsOwnItem => ItemObjectId != ObjectIdType.Null;

    public bool IsBuffItem => Row is { ItemType: EItemType.Buff, BuffTypeInfoNode: not null };
    public bool IsGachaItem => Gives(EStuffType.Gacha);
    public bool IsCurrencyRewardItem => Gives(EStuffType.Currency);
    public bool IsBoxItem => Gives(EStuffType.Box);
    public bool IsSelectItem => Row.RewardTypeInfoNode?.StuffType == EStuffType.Select;
    public bool IsTeleportItem => Row is { ItemType: EItemType.Teleport, TeleportInfoNode: not null };
    public bool IsChangeCivilizationItem => Row.ItemType == EItemType.ChangeCivilization;
    public bool IsRallyNpcSpawnItem => Row is { ItemType: EItemType.NPCSpawn, NPCSpawnInfoNode: not null };

    /// <summary>What a box holds, or what a crate offers, in the order that the choice is counted by.</summary>
    public List<StuffData> RewardsList
    {
        get
        {
            if (IsSelectItem)
                return [.. DataContext.Tables.SelectCustomLoader.GetRewards(Row.RewardTypeInfoNode!.StuffId).OfType<StuffData>()];
            return IsBoxItem ? [.. DataContext.Tables.BoxCustomLoader.GetRewards(Row.RewardTypeInfoNode!.StuffId).OfType<StuffData>()] : [];
        }
    }

    /// <summary>What using it gives.</summary>
    public DataCenter.ItemNormal.DataNode Content => SelectRewardTarget ?? Row;

    /// <summary>Its row in the store, if it is sold.</summary>
    public DataCenter.StoreNormal.DataNode? Goods => DataContext.Tables.StoreNormal.GetDataNode(Id);

    /// <summary>What one costs in the store, in gems.</summary>
    public long Price => Goods?.CostNode.StuffAmount ?? InstantPacks.NotForSale;

    /// <summary>The most that one use may take, where its row sets a limit.</summary>
    public long? OwnUseLimit => Row.IsAmountControl ? Row.AmountControlMaxCount : null;

    /// <summary>The server knows a choice by its place in the crate.</summary>
    public int SelectIndex =>
        DataContext
            .Tables.Select.GetDataNode(Row.RewardTypeInfoNode?.StuffId ?? "")
            ?.SelectDataList.FirstOrDefault(one => one.StuffId == SelectRewardTarget?.Id)
            ?.DisplayOrder
        ?? -1;

    /// <summary>An item that the player does not hold: goods of the store, or a need. Null for an id that no table knows.</summary>
    public static ItemNormal? Unowned(string? id, long amount = 0) =>
        DataContext.Tables.ItemNormal.GetDataNode(id ?? "") is { } row ? new ItemNormal(row, ObjectIdType.Null, amount) : null;

    private bool Gives(EStuffType type) => Row.ItemType == EItemType.Reward && Row.RewardTypeInfoNode?.StuffType == type;
}
