/*
 * Connects the shop's server messages, building buttons and balloons to the managers that hold the
 * state. Bind passes each message to its manager, and Start sets what the shop buildings and the
 * banner open. For the balloons, Answer supplies the conditions, while UpdateBalloons fires the
 * trigger on the shop buildings. It runs on entering and whenever one of the events from
 * BindFloating is raised.
 */
using static Verdanth.EFloatingEventConditionType;
using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth.Entries;

/// <summary>Packages and their pages, VIP, the travelling merchants and the pass.</summary>
internal sealed class ShopEntry : GameFeature
{
    private static PackageManager Packages => PackageManager.Instance;
    private static VipInfo Vip => MyCharacterContextManager.Instance.Vip;
    private static BattlePassManager Pass => BattlePassManager.Instance;

    // The first read creates the `PackageManager`, so that its offers listen before the login's quests arrive.
    private static PackageQuests Quests => Packages.PackageQuests;

    protected override void Bind()
    {
        BindPackages();
        BindSpecialPages();
        On<SC_VIP_DATA>(message =>
        {
            // Vip takes the message first, so the packages' handler that follows finds the new
            // values there.
            Vip.UpdateVipData(message);
            Packages.Vip.ON_VIP_DATA(message);
        });
        // Both ways of gaining VIP points end in the same method. The result is handed on
        // unchecked, so UpdatePointByItem also receives unsuccessful ones.
        On<SC_VIP_POINT_ITEM_USE>(message => Vip.UpdatePointByItem(message.result, message.accumulatedVipPoint));
        On<SC_VIP_GOODS_BUY_AND_USE>(message => Vip.UpdatePointByItem(message.result, message.accumulatedVipPoint));
        On<SC_SPECIAL_SHOP_FULL_LIST>(message => SpecialShopManager.Instance.OnUpdateSpecialShop(message));
        On<SC_INIT_BATTLE_PASS>(message => Pass.InitializeBattlePassEvent(message.data, isRefresh: false));
        // The only one of the three pass messages that counts as a refresh; the first data and the
        // sync both pass false.
        On<SC_UPDATE_BATTLE_PASS>(message => Pass.InitializeBattlePassEvent(message.data, isRefresh: true));
        On<SC_BATTLE_PASS_SYNC>(message =>
        {
            // An unsuccessful sync leaves the pass as it was.
            if (message.result == EResultCS.Success)
                Pass.InitializeBattlePassEvent(message.data, isRefresh: false);
        });
    }

    public override void Start()
    {
        BuildingButtons.Actions[EButtonType.VIPShop] = static _ => UIVipPopupStoreVip.Open().Forget();
        BuildingButtons.Actions[EButtonType.SpecialShop] = static _ => UISpecialShopPopup.Open();
        // The listener lasts until the game exits, not just for one scene. Goals other than
        // "GoPackage" are ignored here.
        BWKelvarManager.Instance.BannerClickedEvent.Listen(
            GameStarter.DisposablesOnGameExit,
            static goal =>
            {
                if (goal == "GoPackage")
                    UIPackageScene.Open().Forget();
            }
        );
    }

    public override void EndLogin() => Packages.EndLogIn();

    /// <summary>
    /// Brings the balloons up to date on entering, without waiting for a change event.
    /// </summary>
    public override void Entered() => UpdateBalloons(UIFloatingManager.Instance.FloatingEventControl);

    public override void Answer(FloatingFacts facts)
    {
        // Each condition needs both the right building and the right state: with ShowVipBalloon
        // true, a Shop building passes this one, but a SpecialShop building does not.
        facts.OfBuilding(BuildingCanShowVIP, static building => building.BuildingType == EBuildingType.Shop && Vip.ShowVipBalloon);
        facts.OfBuilding(
            BuildingCanShowSpecialShop,
            static building => building.BuildingType == EBuildingType.SpecialShop && SpecialShopManager.Instance.IsOpenSpecialShop
        );
    }

    /// <summary>
    /// The listeners are tied to the control's Life because they capture it; a new control needs
    /// its own call.
    /// </summary>
    public override void BindFloating(UIFloatingEventControl floating)
    {
        SpecialShopManager.Instance.OnUpdatedSpecialShop.Listen(floating.Life, () => UpdateBalloons(floating));
        Vip.OnShowVipBalloonChanged.Listen(floating.Life, () => UpdateBalloons(floating));
    }

    private static void UpdateBalloons(UIFloatingEventControl floating)
    {
        // Without a Tiler the loop runs over an empty array. The copy keeps the loop valid if a
        // trigger adds or removes village objects.
        foreach (var building in ConstructionManager.Instance.Tiler?.WholeVillageObjects.OfType<Building>().ToArray() ?? [])
            if (building.BuildingType is EBuildingType.Shop or EBuildingType.SpecialShop)
                floating.ExecuteTrigger(SpecialShopUpdate, building);
    }

    /// <summary>
    /// Purchases go to the manager itself, store and subscription data to Shop, and the daily
    /// page's messages to DailyGod.
    /// </summary>
    private void BindPackages()
    {
        On<SC_PACKAGE_STORE_PURCHASE>(message => Packages.OnSC_PACKAGE_STORE_PURCHASE(message));
        On<SC_PACKAGE_STORE_DATA>(message => Packages.Shop.ON_PACKAGE_STORE_DATA(message));
        On<SC_SUBSCRIBE_PACKAGE_DATA>(message => Packages.Shop.ON_SUBSCRIBE_PACKAGE_DATA(message));
        On<SC_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA>(message => Packages.Shop.ON_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA(message));
        On<SC_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD>(message => Packages.Shop.ON_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD(message));
        On<SC_PACKAGE_DAILY_GOD_ENTER_PAGE>(message => Packages.DailyGod.OnSC_PACKAGE_DAILY_GOD_ENTER_PAGE(message));
        On<SC_PACKAGE_DAILY_GOD_LAST_DAILY_FREE_REWARD_TIME>(message =>
            Packages.DailyGod.OnSC_PACKAGE_DAILY_GOD_LAST_DAILY_FREE_REWARD_TIME(message)
        );
        On<SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD_FORCE>(message => Packages.DailyGod.OnSC_PACKAGE_DAILY_GOD_MILEAGE_REWARD_FORCE(message));
    }

    private void BindSpecialPages()
    {
        On<SC_INIT_PACKAGEQUEST_DATA>(message => Quests.Initialize(message.packageQuests));
        // Changed and rewarded quests are both merged through Update; only the first message goes
        // through Initialize.
        On<SC_CHANGE_PAKAGEQUEST_DATA>(message => Quests.Update(message.updatePackageQuests));
        On<SC_REWARDED_PAKAGEQUEST_DATA>(message => Quests.Update(message.rewardedPackageQuests));
        // Only the arrival of this message matters; its content is not read.
        On<SC_FIRSTPURCHASE_REWARD_START>(static _ => FirstPurchaseGift.Remember());
        On<SC_INIT_GROWTH_FUND_DATA>(message => Packages.Special.InitGrowthFundData(message));
        On<SC_UPDATE_GROWTH_FUND_DATA>(message => Packages.Special.UpdateGrowthFundData(message));
        On<SC_INIT_GROWTH_FUND_QUEST_ATTAIN>(message => Packages.GrowthFundQuests.Initialize(message.initAttainData));
        On<SC_CHANGE_GROWTH_FUND_QUEST_ATTAIN>(message => Packages.GrowthFundQuests.Update(message.updateAttainData));
    }
}
