using DataCenter;
using ItemRow = DataCenter.ItemNormal.DataNode;
using PackageRow = DataCenter.Package.DataNode;

namespace Realm;

/// <summary>
/// Sells packages for the store's proof of payment. A package's box is opened at once, unless it unlocks something. In that case the player
/// gets the box as an item, and `Opened` is raised when the player opens it.
/// </summary>
internal sealed class PackageFeature : Feature
{
    /// <summary>Raised when a player has bought a package.</summary>
    public event Action<Player, PackageRow>? Bought;

    /// <summary>Raised when a player has got a package's contents, at the purchase or by opening its box.</summary>
    public event Action<Player, PackageRow>? Opened;

    private DateTime Now => Realm.Now.UtcDateTime;

    protected override void Begin()
    {
        On<CS_PACKAGE_STORE_DATA>((player, _) => TellPages(player));
        On<CS_PACKAGE_STORE_PURCHASE>(Purchase);
        On<CS_PACKAGE_PURCHASE_DATA>(
            (player, message) =>
                player.Send(
                    new SC_PACKAGE_PURCHASE_DATA
                    {
                        purchaseDataList =
                        [
                            .. player.Part<Purchases>().Records.Values.Where(record => message.templateIds.Contains(record.templateId)),
                        ],
                    }
                )
        );
    }

    public List<PackagePurchaseData> RecordsOf(Player player, IEnumerable<string> packageIds) =>
        [.. packageIds.Select(id => RecordOf(player, Realm.Tables.Package.GetDataNode(id))).OfType<PackagePurchaseData>()];

    /// <summary>Returns Success, or why the player can't open this box now.</summary>
    public EResultCS MayOpen(Player player, ItemRow box, long amount) =>
        PackageOf(box)?.PremiumRegisterNode?.RegisterType == EPremiumRegisterType.BattlePassPremium
            ? Realm.Feature<PassFeature>().MayUnlock(player, amount)
            : EResultCS.Success;

    /// <summary>Raises `Opened` for boxes that were opened in the inventory.</summary>
    public void OnBoxesOpened(Player player, ItemRow box, long amount)
    {
        if (PackageOf(box) is { } package)
            for (var i = 0; i < amount; i++)
                TellOpened(player, package);
    }

    // Sends the player's purchases, page by page. Those of packages that are sold elsewhere, such as growth funds and VIP packages, are put
    // on an extra page.
    private void TellPages(Player player)
    {
        var pages = Realm
            .Tables.PackageHub.DataList.Select(hub => new PackagePageData
            {
                templateId = hub.TemplateId,
                purchaseList = RecordsOf(
                    player,
                    Realm.Tables.PagePackage.GetDataNode(hub.PageDataId)?.PackageList.Select(node => node.PackageId) ?? []
                ),
            })
            .ToList();
        var others = new PackagePageData
        {
            purchaseList = [.. player.Part<Purchases>().Records.Values.Except(pages.SelectMany(page => page.purchaseList))],
        };
        player.Send(new SC_PACKAGE_STORE_DATA { pageDataList = [.. pages, others] });
        // Sent after the pages, since the client ignores subscriptions whose page it doesn't know.
        player.Send(new SC_SUBSCRIBE_PACKAGE_DATA { packageSubscribeData = [.. player.Part<Purchases>().Subscriptions.Values] });
    }

    private void Purchase(Player player, CS_PACKAGE_STORE_PURCHASE message)
    {
        var row = Realm.Tables.Package.GetDataNodeByIndex(message.templateId);
        var result = row is not null && IsPaid(player, row, message) ? Check(player, row) : EResultCS.FailedTransactionSystem;
        var record = new PackagePurchaseData();
        if (result == EResultCS.Success)
        {
            Realm.FirstWorld.Part<TakenProofs>().Fingerprints.Add(LocalProof.Fingerprint(message.stampToken));
            record = Deliver(player, row!);
        }
        player.Send(new SC_PACKAGE_STORE_PURCHASE { result = result, purchaseData = record });
    }

    private bool IsPaid(Player player, PackageRow row, CS_PACKAGE_STORE_PURCHASE message) =>
        message.productId == row.ProductId
        && LocalProof.IsGenuine(message.stampToken ?? "", player.AccountId, row.ProductId)
        && !Realm.FirstWorld.Part<TakenProofs>().Fingerprints.Contains(LocalProof.Fingerprint(message.stampToken!));

    private EResultCS Check(Player player, PackageRow row)
    {
        var condition = row.AvailableConditionNode;
        if (
            !PackageRules.IsInTerm(row, Now, (float)(Now - Realm.Founded).TotalSeconds)
            || condition?.VipLevel > Realm.Feature<VipFeature>().LevelOf(player).Level
            || Realm.Feature<OfferFeature>().IsWithheld(player, row.Id)
        )
            return EResultCS.FailedPurchasePackage;
        if (IsSoldOut(player, row))
            return EResultCS.FailedPurchasePackageSoldOut;
        var previous = Realm.Tables.Package.GetDataNode(condition?.StepUpPackageNode?.PreviousPackageId ?? "");
        return previous is null || IsSoldOut(player, previous) ? EResultCS.Success : EResultCS.FailedPurchasePackageWrongStepUp;
    }

    private PackagePurchaseData Deliver(Player player, PackageRow row)
    {
        var record = new PackagePurchaseData
        {
            templateId = row.TemplateId,
            purchaseAmount = PackageRules.Bought(row, RecordOf(player, row), Now) + 1,
            lastPurchaseDate = Now,
        };
        player.Part<Purchases>().Records[row.TemplateId] = record;
        var staysShut = Unlocks(row);
        if (staysShut)
        {
            Realm.Wallet.Reward(player, row.GoodsList);
            Realm.Mail.Send(
                player,
                EMailCategory.System,
                EMailContentsType.GoodsPackage,
                new PackagePurchaseSchema { templateId = row.TemplateId }
            );
        }
        else
            GiveContents(player, row);
        Bought?.Invoke(player, row);
        if (!staysShut)
            TellOpened(player, row);
        return record;
    }

    // Gives a package's contents. Gifts for the alliance show the buyer's name and the package.
    private void GiveContents(Player player, PackageRow row)
    {
        var contents = ContentsOf(row).ToLookup(static one => one.StuffType == EStuffType.AllianceGift);
        Realm.Wallet.Reward(player, contents[false]);
        foreach (var gift in Realm.Wallet.Resolve(player, contents[true]))
            Realm.Feature<GiftFeature>().Give(player, gift, player.Name, row.TemplateId);
    }

    private void TellOpened(Player player, PackageRow row)
    {
        var gems = ContentsOf(row).Where(static one => one is { StuffType: EStuffType.Currency, StuffId: nameof(ECurrencyType.Gem) });
        Realm.Raise(player, DeedKind.GemsBought, gems.Sum(static one => one.StuffAmount));
        Realm.Mail.Send(player, EMailCategory.System, EMailContentsType.GoodsOpen, new PackageOpenSchema { templateId = row.TemplateId });
        Opened?.Invoke(player, row);
    }

    /// <summary>Returns what is in a package's boxes.</summary>
    public IEnumerable<IStuff> ContentsOf(PackageRow row) =>
        row.GoodsList.SelectMany<IStuff, IStuff>(goods =>
            PackageRules.BoxOf(Realm.Tables, goods.StuffId) is { } box ? [.. box.BoxDataList, .. box.AllianceGiftDataList] : [goods]
        );

    private bool Unlocks(PackageRow row) =>
        row.SubscriptionNode is not null
        || row.PremiumRegisterNode is not null
        || Realm.Tables.PackageFirstPurchase.DataList.Any(first => first.PackageId == row.Id);

    private PackageRow? PackageOf(ItemRow box) =>
        Realm.Tables.Package.DataList.FirstOrDefault(row => row.GoodsList.FirstOrDefault()?.StuffId == box.Id);

    private bool IsSoldOut(Player player, PackageRow row) => PackageRules.IsSoldOut(row, RecordOf(player, row), Now);

    private static PackagePurchaseData? RecordOf(Player player, PackageRow? row) =>
        row is null ? null : player.Part<Purchases>().Records.GetValueOrDefault(row.TemplateId);
}
