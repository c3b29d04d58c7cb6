using ClientNetwork;
using NetworkMessage;

namespace Verdanth;

public sealed partial class InventoryManager
{
    /// <summary>Turns a pack into what it holds. One out of the store is paid for and used in one go.</summary>
    public async Task<bool> UseItem(ItemNormal item, int amount)
    {
        var net = NetworkManager.Instance;
        var result = item switch
        {
            { IsOwnItem: false } => Tables.StoreNormal.GetDataNode(item.Id) is { } goods
                ? (
                    await net.Send<SC_REWARD_GOODS_BUY_AND_USE>(
                        new CS_REWARD_GOODS_BUY_AND_USE { goodsTID = goods.TemplateId, amount = amount }
                    )
                )?.result
                : null,
            { SelectRewardTarget: not null } => (
                await net.Send<SC_RESOURCE_RESUPPLY_BY_SELECT>(
                    new CS_RESOURCE_RESUPPLY_BY_SELECT
                    {
                        selectItemOID = item.ItemObjectId,
                        amount = amount,
                        index = item.SelectIndex,
                    }
                )
            )?.result,
            _ => (await net.Send<SC_ITEM_USE>(new CS_ITEM_USE { itemObjectId = item.ItemObjectId, amount = amount }))?.result,
        };
        return result == EResultCS.Success;
    }
}
