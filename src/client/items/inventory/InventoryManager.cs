using ClientNetwork;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>The player's items, in the order in which the player got them. Only the server's messages change their amounts.</summary>
public sealed partial class InventoryManager : VanillaSingleton<InventoryManager>
{
    /// <summary>
    /// A stack after a change, and by how much it has changed: below 0 when items were taken. For a removed stack, `Amount` is how many
    /// were taken.
    /// </summary>
    public readonly record struct ItemAmount(ItemNormal Item, long Amount);

    /// <summary>What one message of the server did to the stacks.</summary>
    public sealed class ItemChangedEventData
    {
        public List<ItemAmount> AddedItems { get; } = [];
        public List<ItemAmount> CountChangedItems { get; } = [];
        public List<ItemAmount> DeletedItems { get; } = [];
    }

    private readonly OrderedDictionary<ObjectIdType, ItemNormal> _itemMap = [];

    /// <summary>Raised when items were added or taken.</summary>
    public Subject<ItemChangedEventData> OnItemChangedObservable { get; } = new();

    private static DataTables Tables => DataContext.Tables;

    public void OnSC_INIT_ITEM_DATA(SC_INIT_ITEM_DATA message)
    {
        _itemMap.Clear();
        var changes = new ItemChangedEventData();
        foreach (var record in message.items)
            Add(record, isNew: false, changes);
        Tell(changes);
    }

    /// <summary>Adds and takes items. The message's amounts are changes, not totals.</summary>
    public void OnSC_CHANGE_ITEM_DATA(SC_CHANGE_ITEM_DATA message)
    {
        var changes = new ItemChangedEventData();
        foreach (var record in message.added)
            Add(record, isNew: true, changes);
        foreach (var record in message.deleted)
            Take(record, changes);
        Tell(changes);
    }

    /// <summary>Marks stacks as no longer new, after the player has looked at them.</summary>
    public void ClearNew(Predicate<ItemNormal> isSeen)
    {
        var seen = GetItemListByPredicate(item => item.IsNew && isSeen(item));
        foreach (var item in seen)
            _itemMap[item.ItemObjectId] = item with { IsNew = false };
        if (seen.Count > 0)
            ReddotManager.Instance.Refresh(ReddotTagHelper.InventoryReddotTag);
    }

    private void Add(ItemData record, bool isNew, ItemChangedEventData changes)
    {
        if (_itemMap.TryGetValue(record.itemObjectId, out var held))
        {
            var grown = held with { Amount = held.Amount + record.amount, IsNew = held.IsNew || isNew && held.Row.IsNewAlsoItemStack };
            _itemMap[record.itemObjectId] = grown;
            changes.CountChangedItems.Add(new ItemAmount(grown, record.amount));
        }
        else if (Tables.ItemNormal.GetDataNodeByIndex(record.templateId) is { } row)
        {
            var added = new ItemNormal(row, record.itemObjectId, record.amount) { IsNew = isNew };
            _itemMap[record.itemObjectId] = added;
            changes.AddedItems.Add(new ItemAmount(added, record.amount));
        }
        else
            Log.Error($"The server gave an item that no table knows: {record.templateId}");
    }

    private void Take(ItemData record, ItemChangedEventData changes)
    {
        if (!_itemMap.TryGetValue(record.itemObjectId, out var held))
            return;
        var left = held with { Amount = Math.Max(0, held.Amount - record.amount) };
        if (left.Amount > 0)
        {
            _itemMap[record.itemObjectId] = left;
            changes.CountChangedItems.Add(new ItemAmount(left, -record.amount));
            return;
        }
        _itemMap.Remove(record.itemObjectId);
        changes.DeletedItems.Add(new ItemAmount(left, record.amount));
    }

    private void Tell(ItemChangedEventData changes)
    {
        OnItemChangedObservable.OnNext(changes);
        ReddotManager.Instance.Refresh();
    }
}
