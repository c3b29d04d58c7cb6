using DataCenter;

namespace Verdanth;

/// <summary>
/// Searches of the inventory. Each returned list is a new one, sorted by the `Order` of the items' rows unless its comment says otherwise.
/// </summary>
public sealed partial class InventoryManager
{
    public ItemNormal? GetItem(ObjectIdType objectId) => _itemMap.GetValueOrDefault(objectId);

    /// <summary>Returns the stacks in the order in which the player got them.</summary>
    public List<ItemNormal> GetItemListByPredicate(Func<ItemNormal, bool> accepts) => [.. _itemMap.Values.Where(accepts)];

    public List<ItemNormal> GetItemListById(string id) => Ordered(item => item.Id == id);

    [Listed]
    public List<ItemNormal> GetItemListByType(EItemType type) => Ordered(item => item.Row.ItemType == type);

    /// <summary>Returns the books that give a commander experience.</summary>
    public List<ItemNormal> GetLevelUpItems() => Ordered(static item => item.Row.IsLevelUp);

    /// <summary>Returns the stacks in one tab of the bag, new ones first.</summary>
    public List<ItemNormal> GetCategoryItemList(EItemInventoryCategory category) =>
        [.. _itemMap.Values.Where(item => item.Category == category).OrderBy(static item => (!item.IsNew, item.Row.Order))];

    /// <summary>Returns the packs that hold this stuff.</summary>
    public List<ItemNormal> GetItemListByRewardInfo(EStuffType type, string stuffId) =>
        Ordered(item =>
            item.Row.RewardTypeInfoNode is { } reward
            && reward.StuffType == type
            && reward.StuffId.Equals(stuffId, StringComparison.OrdinalIgnoreCase)
        );

    /// <summary>Returns the amount in all of the player's stacks together.</summary>
    public long GetItemHaveAmount(string id)
    {
        var sum = 0L;
        foreach (var item in _itemMap.Values)
            if (item.Id == id)
                sum += item.Amount;
        return sum;
    }

    /// <summary>Returns the first stack that holds at least `atLeast`; the null id when there is none.</summary>
    public ObjectIdType GetItemObjectIdTypeById(string id, long atLeast = 1) =>
        _itemMap.Values.FirstOrDefault(item => item.Id == id && item.Amount >= atLeast)?.ItemObjectId ?? ObjectIdType.Null;

    /// <summary>Counts stacks, not the items in them.</summary>
    [Listed]
    public int GetItemHaveAmountByGroupId(string groupId) => _itemMap.Values.Count(item => item.Row.GroupId == groupId);

    /// <summary>Returns the player's item of this group that has the lowest template id; null when there is none.</summary>
    public ItemNormal? GetItemByGroupId(string groupId) => GroupOf(groupId).FirstOrDefault();

    /// <summary>
    /// Returns the item of this group that raises this stat or holds this stuff; when there is none, any item of the group. Among several
    /// it is that with the lowest template id.
    /// </summary>
    public ItemNormal? GetItemByGroupIdAndStuffOrStatId(string groupId, string stuffOrStatId) =>
        GroupOf(groupId).FirstOrDefault(item => Raises(item, stuffOrStatId) || item.Row.RewardTypeInfoNode?.StuffId == stuffOrStatId)
        ?? GetItemByGroupId(groupId);

    /// <summary>
    /// Returns what helps when something runs short, by a row of `ResupplyList`: first the player's own items, then what can be chosen from
    /// crates, then goods of the store, each in the order of that row.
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

    /// <summary>
    /// Returns the items that shorten the training of these soldiers, in the order of `ResupplyList`. The player's own hourglasses for
    /// other soldiers are left out.
    /// </summary>
    public List<ItemNormal> GetAccelerateTrainingItems(EUnitCategory category, int tier) =>
        GetResupplyItemsByString("Training").FindAll(item => !item.IsOwnItem || TimeJobRules.FitsSoldier(item.Row, category, tier));

    /// <summary>Returns how many new stacks a tab of the bag has; 0 while the bag is locked.</summary>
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
