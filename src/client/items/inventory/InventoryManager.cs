using ClientNetwork;
using DataCenter;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>The player's things, in the order in which they came.</summary>
public sealed class InventoryManager : VanillaSingleton<InventoryManager>
{
    private readonly OrderedDictionary<ObjectIdType, ItemNormal> _itemMap = [];

    /// <summary>Something came or went.</summary>
    public Subject<Unit> OnItemChangedObservable { get; } = new();

    private static DataTables Tables => DataContext.Tables;

    public void OnSC_INIT_ITEM_DATA(SC_INIT_ITEM_DATA message)
    {
        _itemMap.Clear();
        message.items.ForEach(Add);
        Tell();
    }

    /// <summary>The amounts are those that came and went.</summary>
    public void OnSC_CHANGE_ITEM_DATA(SC_CHANGE_ITEM_DATA message)
    {
        message.added.ForEach(Add);
        foreach (var one in message.deleted)
        {
            if (!_itemMap.TryGetValue(one.itemObjectId, out var item))
                continue;
            if (item.Amount > one.amount)
                _itemMap[one.itemObjectId] = item with { Amount = item.Amount - one.amount };
            else
                _itemMap.Remove(one.itemObjectId);
        }
        Tell();
    }

    /// <summary>Of all stacks together.</summary>
    public long GetAmount(string id) => _itemMap.Values.Where(item => item.Id == id).Sum(static item => item.Amount);

    /// <summary>
    /// What helps when something runs short, by a row of `ResupplyList`: the player's own things, what can be taken out of crates, and what
    /// the store has.
    /// </summary>
    public List<ItemNormal> GetResupplyItemsByString(string id)
    {
        if (Tables.ResupplyList.GetDataNode(id) is not { } list)
            return [];
        var owned = list
            .ItemListList.OrderBy(static one => one.Order)
            .SelectMany(one => _itemMap.Values.Where(item => item.Id == one.ItemId));
        var choices = list
            .SelectListList.OrderBy(static one => one.Order)
            .SelectMany(one =>
                _itemMap
                    .Values.Where(item => item.Id == one.SelectItemId)
                    .Select(item => item with { SelectRewardTarget = Tables.ItemNormal.GetDataNode(one.TargetItemId) })
            );
        var store = list
            .StoreListList.OrderBy(static one => one.Order)
            .Select(static one => Tables.ItemNormal.GetDataNode(one.StoreItemId))
            .OfType<DataCenter.ItemNormal.DataNode>()
            .Select(static row => new ItemNormal(row, ObjectIdType.Null, 0));
        return [.. owned, .. choices, .. store];
    }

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

    private void Add(ItemData one)
    {
        if (_itemMap.TryGetValue(one.itemObjectId, out var item))
            _itemMap[one.itemObjectId] = item with { Amount = item.Amount + one.amount };
        else if (Tables.ItemNormal.GetDataNodeByIndex(one.templateId) is { } row)
            _itemMap[one.itemObjectId] = new ItemNormal(row, one.itemObjectId, one.amount);
        else
            Engine.Log.Error($"The server gave an item that no table knows: {one.templateId}");
    }

    private void Tell()
    {
        OnItemChangedObservable.OnNext(Unit.Default);
        ReddotManager.Instance.Refresh();
    }
}
