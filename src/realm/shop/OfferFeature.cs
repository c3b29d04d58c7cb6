using DataCenter;
using OfferRow = DataCenter.PackageCRM.DataNode;

namespace Realm;

/// <summary>
/// Packages with a condition: the gift for the first purchase, and offers that open once, when the player reaches their goal.
/// </summary>
internal sealed class OfferFeature : Feature
{
    private AttainmentFeature Attainments => Realm.Feature<AttainmentFeature>();
    private DataCenter.PackageFirstPurchase.DataNode? First => Realm.Tables.PackageFirstPurchase.DataList.FirstOrDefault();

    protected override void Begin()
    {
        var packages = Realm.Feature<PackageFeature>();
        packages.Bought += (player, row) =>
        {
            if (row.Id == First?.PackageId && !player.Part<Purchases>().HasFirstPurchaseGift)
                player.Send(new SC_CHANGE_PAKAGEQUEST_DATA { updatePackageQuests = FirstPurchaseQuests(player) });
        };
        packages.Opened += (player, _) => GiveFirstPurchaseGift(player);
        Attainments.Changed += OpenReachedOffers;
        Command(
            "OfferOpen",
            (Player player, int templateId) =>
            {
                if (Realm.Tables.PackageCRM.GetDataNodeByIndex(templateId) is not { } offer)
                    return $"There is no offer {templateId}.";
                Open(player, offer);
                return null;
            }
        );
    }

    public override void Login(Player player)
    {
        player.Send(
            new SC_INIT_PACKAGEQUEST_DATA
            {
                packageQuests =
                [
                    .. FirstPurchaseQuests(player),
                    .. Realm.Tables.PackageCRM.DataList.Select(offer => QuestOf(player, offer)),
                ],
            }
        );
        // The player may have reached an offer's goal while offline.
        Attainments.Touch(player);
    }

    /// <summary>
    /// Whether the package belongs to an offer that has never opened for the player. An offer whose time is over can still be bought, since
    /// a payment that was made in time may only arrive at a later login.
    /// </summary>
    public bool IsWithheld(Player player, string packageId) =>
        Realm.Tables.PackageCRM.DataList.Any(offer =>
            offer.PackageId == packageId && !player.Part<Purchases>().Offers.ContainsKey(offer.TemplateId)
        );

    private void GiveFirstPurchaseGift(Player player)
    {
        var purchases = player.Part<Purchases>();
        if (purchases.HasFirstPurchaseGift || First is not { } first)
            return;
        purchases.HasFirstPurchaseGift = true;
        player.Send(new SC_FIRSTPURCHASE_REWARD_START());
        Realm.Wallet.Reward(player, first.RewardList);
        var receipt = new FirstPurchaseRewardReceive { templateId = first.TemplateId };
        Realm.Mail.Send(player, EMailCategory.System, EMailContentsType.FirstPurchaseRewardReceive, receipt);
        player.Send(new SC_REWARDED_PAKAGEQUEST_DATA { rewardedPackageQuests = FirstPurchaseQuests(player) });
    }

    private List<PackageQuestData> FirstPurchaseQuests(Player player)
    {
        if (First is not { ConditionNode: var conditions } first)
            return [];
        var isOver = player.Part<Purchases>().HasFirstPurchaseGift;
        var isBought = Realm.Feature<PackageFeature>().RecordsOf(player, [first.PackageId]).Count > 0;
        return
        [
            Quest(conditions.RefundablePurchaseNode.TemplateId, isOver || isBought),
            Quest(conditions.UnrefundablePurchaseNode.TemplateId, isOver),
            Quest(conditions.GoodsOpenNode.TemplateId, isOver),
        ];

        PackageQuestData Quest(int templateId, bool isReached) =>
            new()
            {
                packageId = first.PackageId,
                questTemplateId = templateId,
                attainValue = isReached ? 1 : 0,
                rewarded = isOver,
            };
    }

    // Opens the offers whose goal the player has reached. It waits until the player is online and the temple's level has opened the shop.
    private void OpenReachedOffers(Player player)
    {
        if (!player.IsOnline)
            return;
        var shopOpens = Realm.Tables.ContentsOpen.DataList.FirstOrDefault(static row =>
            row.OpenContentsList.Any(static one => one.ContentsType == EContentsType.PackageStore)
        );
        if (Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple) < shopOpens?.TempleLevel)
            return;
        foreach (
            var offer in Realm.Tables.PackageCRM.DataList.Where(offer => !player.Part<Purchases>().Offers.ContainsKey(offer.TemplateId))
        )
            if (Attainments.Count(player, offer.AttainmentId) >= offer.GoalAmount)
                Open(player, offer);
    }

    private void Open(Player player, OfferRow offer)
    {
        player.Part<Purchases>().Offers[offer.TemplateId] = Realm.Now.UtcDateTime;
        player.Send(new SC_REWARDED_PAKAGEQUEST_DATA { rewardedPackageQuests = [QuestOf(player, offer)] });
    }

    private static PackageQuestData QuestOf(Player player, OfferRow offer)
    {
        var isReached = player.Part<Purchases>().Offers.TryGetValue(offer.TemplateId, out var time);
        return new()
        {
            packageId = offer.PackageId,
            questTemplateId = offer.TemplateId,
            rewarded = isReached,
            achieveTime = time,
        };
    }
}
