using DataCenter;
using ItemRow = DataCenter.ItemNormal.DataNode;

namespace Realm;

/// <summary>Opens packs, boxes and crates, from the inventory or straight from the store, and sells the store's goods.</summary>
internal sealed class ItemFeature : Feature
{
    // How many of one item a request can use or buy.
    private const long MostPerRequest = 9_999;

    // Beginnings of the ids of stars, which promote commanders, and of their pieces. The star's rarity follows.
    private const string StarPiece = "Material_Moon_";
    private const string Star = "Material_Star_";

    private const long PiecesInStar = 10;

    private WalletFeature Wallet => Realm.Wallet;

    protected override void Begin()
    {
        On<CS_ITEM_USE>(UseItem);
        On<CS_BOX_ITEM_USE>(OpenBox);
        On<CS_SELECT_ITEM_USE>(Choose);
        On<CS_RESOURCE_RESUPPLY_BY_SELECT>(ChooseAndOpen);
        On<CS_REWARD_GOODS_BUY_AND_USE>(BuyAndOpen);
        On<CS_STORE_BUY>(BuyGoods);
    }

    public override void Grow(Player player)
    {
        const long Each = 20;
        var rare = Realm.Tables.ItemNormal.DataList.Where(row => row.IsVipUp || row.IsLevelUp || row.NPCSpawnInfoNode is not null);
        Wallet.Refund(player, rare.Select(row => Realm.ToStuff(EStuffType.Item, row.Id, Each)!));
    }

    public override void Return(Player player)
    {
        foreach (var row in Realm.Tables.ItemNormal.DataList)
            JoinPieces(player, row.Id);
    }

    public override void Hear(Player player, Deed deed)
    {
        if (deed.Kind == DeedKind.Earned)
            JoinPieces(player, deed.Subject);
    }

    // Turns pieces of a star into a star as soon as there are enough. Does nothing for other items.
    private void JoinPieces(Player player, string itemId)
    {
        if (!itemId.StartsWith(StarPiece, StringComparison.Ordinal))
            return;
        var stars = Wallet.Amount(player, Realm.ToStuff(EStuffType.Item, itemId, 1)!) / PiecesInStar;
        if (stars == 0)
            return;
        Wallet.Lose(player, [Realm.ToStuff(EStuffType.Item, itemId, stars * PiecesInStar)!]);
        Wallet.Give(player, [Realm.ToStuff(EStuffType.Item, Star + itemId[StarPiece.Length..], stars)!]);
    }

    /// <summary>Returns the item that a row of the store sells.</summary>
    public ItemRow? Goods(int templateId) =>
        Realm.Tables.StoreNormal.GetDataNodeByIndex(templateId) is { } goods
            ? Realm.Tables.ItemNormal.GetDataNode(goods.GoodsNode.StuffId)
            : null;

    /// <summary>Takes the price of goods in the store, but doesn't give them.</summary>
    public EResultCS Buy(Player player, int templateId, long amount)
    {
        if (amount is < 1 or > MostPerRequest || Realm.Tables.StoreNormal.GetDataNodeByIndex(templateId) is not { } goods)
            return EResultCS.FailedInsufficientItem;
        var result = Wallet.PayGems(player, goods.CostNode.StuffAmount * amount);
        if (result == EResultCS.Success)
            Realm.Raise(player, DeedKind.Bought, amount, nameof(EStoreType.Normal));
        return result;
    }

    /// <summary>
    /// Returns the template id of one of the player's crates, and the item at this index in the crate; null if there is no such item.
    /// </summary>
    public (int Crate, ItemRow Chosen)? Choice(Player player, ObjectIdType crate, int index) =>
        Find(player, crate) is { } row
        && EntryOf(row, index) is { StuffType: EStuffType.Item } entry
        && Realm.Tables.ItemNormal.GetDataNode(entry.StuffId) is { } chosen
            ? (row.TemplateId, chosen)
            : null;

    /// <summary>Returns the row of an item that the player has, by the id of its stack.</summary>
    public ItemRow? Find(Player player, ObjectIdType id) =>
        player.Part<Wallet>().Items.Values.FirstOrDefault(item => item.itemObjectId == id) is { } item
            ? Realm.Tables.ItemNormal.GetDataNodeByIndex(item.templateId)
            : null;

    /// <summary>Takes items that are being used, and tells the other features of it.</summary>
    public EResultCS Spend(Player player, ItemRow? row, long amount)
    {
        if (row is null || amount > (row.AmountControlMaxCount ?? MostPerRequest) || !Wallet.TakeItem(player, row.TemplateId, amount))
            return EResultCS.FailedInsufficientItem;
        Realm.Raise(player, DeedKind.ItemUsed, amount, row.Id);
        return EResultCS.Success;
    }

    private void UseItem(Player player, CS_ITEM_USE message)
    {
        var row = Find(player, message.itemObjectId);
        if (row?.ItemType == EItemType.RemoveFog)
        {
            player.Send(new SC_ITEM_USE { result = Sweep(player, row) });
            return;
        }
        var (result, given) = Open(player, row, message.amount, () => Spend(player, row, message.amount));
        player.Send(new SC_ITEM_USE { result = result, rewardList = given });
    }

    private EResultCS Sweep(Player player, ItemRow broom)
    {
        var result = Spend(player, broom, 1);
        if (result == EResultCS.Success)
            Realm.Feature<FogFeature>().UncoverAll(player);
        return result;
    }

    private void OpenBox(Player player, CS_BOX_ITEM_USE message)
    {
        var row = Find(player, message.itemObjectId);
        var box = row?.RewardTypeInfoNode is { StuffType: EStuffType.Box } holds ? Realm.Tables.Box.GetDataNode(holds.StuffId) : null;
        var packages = Realm.Feature<PackageFeature>();
        var result = box is null ? EResultCS.FailedInsufficientItem : packages.MayOpen(player, row!, message.amount);
        if (result == EResultCS.Success)
            result = Spend(player, row, message.amount);
        var given =
            result == EResultCS.Success ? Wallet.Reward(player, [.. box!.BoxDataList, .. box.AllianceGiftDataList], message.amount) : [];
        if (result == EResultCS.Success)
            packages.OnBoxesOpened(player, row!, message.amount);
        player.Send(new SC_BOX_ITEM_USE { result = result, rewardList = given });
    }

    private void Choose(Player player, CS_SELECT_ITEM_USE message)
    {
        var row = Find(player, message.itemObjectId);
        var entry = EntryOf(row, message.index);
        var result = entry is null ? EResultCS.FailedSelectInvalidComponentIndex : Spend(player, row, message.amount);
        var given = result == EResultCS.Success ? Wallet.Reward(player, [entry!], message.amount) : [];
        player.Send(new SC_SELECT_ITEM_USE { result = result, rewardList = given });
    }

    private void ChooseAndOpen(Player player, CS_RESOURCE_RESUPPLY_BY_SELECT message)
    {
        var pack = Choice(player, message.selectItemOID, message.index)?.Chosen;
        var (result, given) = Open(player, pack, message.amount, () => Spend(player, Find(player, message.selectItemOID), message.amount));
        player.Send(new SC_RESOURCE_RESUPPLY_BY_SELECT { result = result, rewardList = given });
    }

    private void BuyAndOpen(Player player, CS_REWARD_GOODS_BUY_AND_USE message)
    {
        var (result, given) = Open(player, Goods(message.goodsTID), message.amount, () => Buy(player, message.goodsTID, message.amount));
        player.Send(new SC_REWARD_GOODS_BUY_AND_USE { result = result, rewardList = given });
    }

    private void BuyGoods(Player player, CS_STORE_BUY message)
    {
        var row = message.storeType == EStoreType.Normal ? Goods(message.templateId) : null;
        var result = row is null ? EResultCS.FailedInsufficientItem : Buy(player, message.templateId, message.count);
        if (result == EResultCS.Success)
            Wallet.Give(player, [Realm.ToStuff(EStuffType.Item, row!.Id, message.count)!]);
        player.Send(new SC_STORE_BUY { result = result });
    }

    private DataCenter.Select.SelectDataNode? EntryOf(ItemRow? crate, int index) =>
        Realm
            .Tables.Select.GetDataNode(crate?.RewardTypeInfoNode?.StuffId ?? "")
            ?.SelectDataList.FirstOrDefault(one => one.DisplayOrder == index);

    // Opens packs of a currency or of points, or makes a draw. Nothing is paid if the player can't hold that much of the currency.
    private (EResultCS Result, List<StuffData> Given) Open(Player player, ItemRow? pack, long amount, Func<EResultCS> pay)
    {
        if (pack?.RewardTypeInfoNode is not { StuffType: EStuffType.Currency or EStuffType.Point or EStuffType.Gacha } holds)
            return (EResultCS.FailedInsufficientItem, []);
        if (
            Realm.ToStuff(holds.StuffType, holds.StuffId, holds.StuffAmount * amount) is { type: EStuffType.Currency } goods
            && Overflows(goods)
        )
            return (EResultCS.FailedNotMakeableStuff, []);
        var result = pay();
        return (result, result == EResultCS.Success ? Wallet.Reward(player, [holds], amount) : []);

        bool Overflows(StuffData gain) =>
            Wallet.Amount(player, gain) + gain.amount
            > Realm.Tables.Currency.GetCurrencyDataNode((ECurrencyType)gain.templateId)?.CurrencyMax;
    }
}
