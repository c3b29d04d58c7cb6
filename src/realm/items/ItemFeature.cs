using DataCenter;
using NetworkMessage;
using ItemRow = DataCenter.ItemNormal.DataNode;

namespace Realm;

/// <summary>Packs of food, wood and the like are opened, out of the inventory or straight from the store.</summary>
internal sealed class ItemFeature : Feature
{
    private WalletFeature Wallet => Realm.Feature<WalletFeature>();

    protected override void Begin()
    {
        On<CS_ITEM_USE>(
            (player, message) =>
            {
                var (result, given) = Use(
                    player,
                    Find(player, message.itemObjectId),
                    row => Take(player, row, message.amount),
                    message.amount
                );
                player.Send(new SC_ITEM_USE { result = result, rewardList = given });
            }
        );
        On<CS_REWARD_GOODS_BUY_AND_USE>(
            (player, message) =>
            {
                var (result, given) = Use(
                    player,
                    Goods(message.goodsTID),
                    _ => Buy(player, message.goodsTID, message.amount),
                    message.amount
                );
                player.Send(new SC_REWARD_GOODS_BUY_AND_USE { result = result, rewardList = given });
            }
        );
        On<CS_RESOURCE_RESUPPLY_BY_SELECT>(
            (player, message) =>
            {
                var choice = Choice(player, message.selectItemOID, message.index);
                var (result, given) = Use(
                    player,
                    choice?.Chosen,
                    _ =>
                        Wallet.TakeItem(player, choice!.Value.Crate, message.amount) ? EResultCS.Success : EResultCS.FailedInsufficientItem,
                    message.amount
                );
                player.Send(new SC_RESOURCE_RESUPPLY_BY_SELECT { result = result, rewardList = given });
            }
        );
    }

    /// <summary>What a row of the store sells.</summary>
    public ItemRow? Goods(int templateId) =>
        Realm.Tables.StoreNormal.GetDataNodeByIndex(templateId) is { } goods
            ? Realm.Tables.ItemNormal.GetDataNode(goods.GoodsNode.StuffId)
            : null;

    public EResultCS Buy(Player player, int templateId, long amount) =>
        amount is > 0 and < 10_000 && Realm.Tables.StoreNormal.GetDataNodeByIndex(templateId) is { } goods
            ? Wallet.PayGems(player, goods.CostNode.StuffAmount * amount)
            : EResultCS.FailedInsufficientItem;

    /// <summary>A crate that the player has, and what lies at that place in it.</summary>
    public (int Crate, ItemRow Chosen)? Choice(Player player, ObjectIdType crate, int index) =>
        Find(player, crate) is { } row
        && Realm.Tables.Select.GetDataNode(row.Id)?.SelectDataList.FirstOrDefault(one => one.DisplayOrder == index)
            is { StuffType: EStuffType.Item } entry
        && Realm.Tables.ItemNormal.GetDataNode(entry.StuffId) is { } chosen
            ? (row.TemplateId, chosen)
            : null;

    private ItemRow? Find(Player player, ObjectIdType id) =>
        player.Part<Wallet>().Items.Values.FirstOrDefault(item => item.itemObjectId == id) is { } item
            ? Realm.Tables.ItemNormal.GetDataNodeByIndex(item.templateId)
            : null;

    private EResultCS Take(Player player, ItemRow row, long amount) =>
        Wallet.TakeItem(player, row.TemplateId, amount) ? EResultCS.Success : EResultCS.FailedInsufficientItem;

    private (EResultCS Result, List<StuffData> Given) Use(Player player, ItemRow? row, Func<ItemRow, EResultCS> pay, long amount)
    {
        if (
            row?.RewardTypeInfoNode is not { StuffType: EStuffType.Currency or EStuffType.Point } gives
            || Realm.ToStuff(gives.StuffType, gives.StuffId, gives.StuffAmount * amount) is not { } stuff
        )
            return (EResultCS.FailedInsufficientItem, []);
        var result = pay(row);
        if (result != EResultCS.Success)
            return (result, []);
        Wallet.Give(player, [stuff]);
        return (result, [stuff]);
    }
}
