using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>What screens ask of the inventory. Each list is a new one, in the order of the items' rows unless it says otherwise.</summary>
public sealed partial class InventoryManager
{
    public ItemNormal? GetItem(ObjectIdType objectId) => _itemMap.GetValueOrDefault(objectId);

    /// <summary>In the order in which they came.</summary>
    public List<ItemNormal> GetItemListByPredicate(Func<ItemNormal, bool> accepts) => [.. _itemMap.Values.Where(accepts)];

    public List<ItemNormal> GetItemListById(string id) => Ordered(item => item.Id == id);

    [Listed]
    public List<ItemNormal> GetItemListByType(EItemType type) => Ordered(item => item.Row.ItemType == type);

    /// <summary>The books that give a commander experience.</summary>
    public List<ItemNormal> GetLevelUpItems() => Ordered(static item => item.Row.IsLevelUp);

    /// <summary>One tab of the bag: new stacks first.</summary>
    public List<ItemNormal> GetCategoryItemList(EItemInventoryCategory category) =>
        [.. _itemMap.Values.Where(item => item.Category == category).OrderBy(static item => (!item.IsNew, item.Row.Order))];

    /// <summary>The packs that hold this.</summary>
    public List<ItemNormal> GetItemListByRewardInfo(EStuffType type, string stuffId) =>
        Ordered(item =>
            item.Row.RewardTypeInfoNode is { } reward
            && reward.StuffType == type
            && reward.StuffId.Equals(stuffId, StringComparison.OrdinalIgnoreCase)
        );

    /// <summary>Of all stacks together.</summary>
    public long GetItemHaveAmount(string id)
    {
        var sum = 0L;
        foreach (var item in _itemMap.Values)
            if (item.Id == id)
                sum += item.Amount;
        return sum;
    }

    /// <summary>The first stack that holds at least so many; the null id when there is none.</summary>
    public ObjectIdType GetItemObjectIdTypeById(string id, long atLeast = 1) =>
        _itemMap.Values.FirstOrDefault(item => item.Id == id && item.Amount >= atLeast)?.ItemObjectId ?? ObjectIdType.Null;

    /// <summary>Counts stacks, not things.</summary>
    [Listed]
    public int GetItemHaveAmountByGroupId(string groupId) => _itemMap.Values.Count(item => item.Row.GroupId == groupId);

    /// <summary>The least of the group: that with the lowest template id.</summary>
    public ItemNormal? GetItemByGroupId(string groupId) => GroupOf(groupId).FirstOrDefault();

    /// <summary>The least of the group that raises this stat or holds this stuff; failing that, the least of the group.</summary>
    public ItemNormal? GetItemByGroupIdAndStuffOrStatId(string groupId, string stuffOrStatId) =>
        GroupOf(groupId).FirstOrDefault(item => Raises(item, stuffOrStatId) || item.Row.RewardTypeInfoNode?.StuffId == stuffOrStatId)
        ?? GetItemByGroupId(groupId);

    /// <summary>
    /// What helps when something runs short, by a row of `ResupplyList`: the player's own things, what can be taken out of crates, and what
    /// the store has.
    /// </summary>
    public List<ItemNormal> GetResupplyItemsByString(string id)
    {
        var list = Tables.ResupplyList.DataList.FirstOrDefault(row => row.Id.Equals(id, StringComparison.OrdinalIgnoreCase));
        if (list is null)
            return [];
        var owned = list.ItemListList.OrderBy(static one => one.Order).SelectMany(one => GetItemListById(one.ItemId));
        var choices = list
            .SelectListList.OrderBy(static one => one.Order)
            .SelectMany(one =>
                GetItemListById(one.SelectItemId)
                    .Select(item => item with { SelectRewardTarget = Tables.ItemNormal.GetDataNode(one.TargetItemId) })
            );
        var store = list
            .StoreListList.OrderBy(static one => one.Order)
            .Select(static one => ItemNormal.Unowned(one.StoreItemId))
            .OfType<ItemNormal>();
        return [.. owned, .. choices, .. store];
    }

    /// <summary>The list "Training" without own hourglasses that are bound to other soldiers.</summary>
    public List<ItemNormal> GetAccelerateTrainingItems(EUnitCategory category, int tier) =>
        GetResupplyItemsByString("Training").FindAll(item => !item.IsOwnItem || TimeJobRules.FitsSoldier(item.Row, category, tier));

    /// <summary>How many new stacks a tab of the bag has.</summary>
    public int HasReddotFromCategory(EItemInventoryCategory category) =>
        ContentsManager.Instance.TryCheckUnlock(EContentsType.Inventory)
            ? _itemMap.Values.Count(item => item.IsNew && item.Category == category)
            : 0;

    private static bool Raises(ItemNormal item, string statId) =>
        Tables.BuffInfo.GetDataNode(item.Row.BuffTypeInfoNode?.BuffId ?? "") is { } buff
        && buff.StatDataList.Any(stat => stat.StatId == statId);

    private IEnumerable<ItemNormal> GroupOf(string groupId) =>
        _itemMap.Values.Where(item => item.Row.GroupId == groupId).OrderBy(static item => item.TemplateId);

    private List<ItemNormal> Ordered(Func<ItemNormal, bool> accepts) =>
        [.. _itemMap.Values.Where(accepts).OrderBy(static item => item.Row.Order)];
}
