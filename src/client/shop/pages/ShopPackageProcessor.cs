/*
 * Turns the server's shop messages into page objects and keeps the shop's badges in step with
 * them. Purchase records are stored on the package data first, and then the pages are built from
 * the tables, so that listeners of the update signal find both in place. The subscription messages
 * build no pages; they hand their records to subscription contexts. Badge counts are summed from
 * the pages on each call, so the handlers that store new data end by refreshing the badge's tag.
 */
namespace Verdanth;

/// <summary>The pages that the server lists: chains of packages, and subscriptions.</summary>
public sealed class ShopPackageProcessor : PackageProcessor<ShopPackageDataContext>
{
    /// <summary>New objects each time the server sends the list of pages.</summary>
    public IReadOnlyList<ShopPageData> Pages { get; private set; } = [];

    public Signal OnPackageStoreDataUpdated { get; } = new();

    public override void PostLoginInitialize() => Packages.RequestPackageShopData().Forget();

    /// <summary>
    /// While the package scene is the current one, a change of date sends no request, so `Pages`
    /// keeps its objects until another reply comes.
    /// </summary>
    public override void OnNextDate()
    {
        if (!UISceneManager.Instance.IsCurrentUISceneOfType<UIPackageScene>())
            Packages.RequestPackageShopData().Forget();
    }

    public void ON_PACKAGE_STORE_DATA(SC_PACKAGE_STORE_DATA data)
    {
        // A record is skipped when its package is unknown. The data sits on the package and not on
        // the page, so if two pages list the same package, the later record wins.
        foreach (var record in data.pageDataList.SelectMany(static page => page.purchaseList))
            Packages.GetPackageData(record.templateId)?.PurchaseData = record;
        // A page for which no object can be made is null here, and `OfType` drops it. The sort is
        // stable, so pages with equal `OrderId` stay in the server's order.
        Pages =
        [
            .. data
                .pageDataList.Select(static page => CreateShopPageData(page.templateId))
                .OfType<ShopPageData>()
                .OrderBy(static page => page.OrderId),
        ];
        // Raised after `Pages` is replaced, so that a listener reads the new list.
        OnPackageStoreDataUpdated.Raise();
        RefreshReddot();
    }

    public void ON_SUBSCRIBE_PACKAGE_DATA(SC_SUBSCRIBE_PACKAGE_DATA data)
    {
        foreach (var record in data.packageSubscribeData)
            SubscriptionOf(record.templateId)?.UpdateSubscriptionData(record);
        RefreshReddot();
    }

    public void ON_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA(SC_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA data)
    {
        foreach (var record in data.data)
            SubscriptionOf(record.pakcageTemplateId)?.UpdateDailyRewardData(record);
        RefreshReddot();
    }

    public void ON_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD(SC_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD data)
    {
        // Rewards are shown only on success, but the data is requested again after a refusal too,
        // so the client takes over the server's state either way.
        if (data.result == EResultCS.Success)
            UIRewardSystem.Instance.ShowToast(data.rewards);
        Packages.RequestPackageShopData().Forget();
    }

    public int GetPackageShopReddot() => Pages.Sum(static page => page.GetPageReddot());

    /// <summary>
    /// Gives 0 for a page that the server does not list.
    /// </summary>
    public int GetPackageShopPageReddot(int templateId) =>
        Pages.FirstOrDefault(page => page.TemplateId == templateId)?.GetPageReddot() ?? 0;

    /// <summary>Whether the player can claim something on this page, or on any page when `templateId` is null.</summary>
    public bool HasGift(int? templateId = null) => Pages.Any(page => (templateId is null || page.TemplateId == templateId) && page.HasGift);

    /// <summary>
    /// Null when there is no context and also when the package is no subscription. The callers then
    /// drop the record with `?.`.
    /// </summary>
    private SubscriptionPackageDataContext? SubscriptionOf(int templateId) =>
        GetPackageDataContext(templateId) as SubscriptionPackageDataContext;

    // Returns null for a page without rows, and for one that has neither chains of packages nor subscriptions.
    private static ShopPageData? CreateShopPageData(int hubTemplateId)
    {
        if (
            Tables.PackageHub.GetDataNodeByIndex(hubTemplateId) is not { } hub
            || Tables.PagePackage.GetDataNode(hub.PageDataId) is not { } page
        )
            return null;
        var rows = page.PackageList.Select(static node => Tables.Package.GetDataNode(node.PackageId)).ToList();
        // One package with a step makes the whole page a page of chains. With one such package and
        // three subscriptions without a step, only the first is shown.
        if (rows.Exists(static row => row?.AvailableConditionNode?.StepUpPackageNode is not null))
            return new StepUpShopPageData(hub, page);
        return rows.Exists(static row => row?.SubscriptionNode is not null) ? new SubscriptionShopPageData(hub, page) : null;
    }

    private static void RefreshReddot() => ReddotManager.Instance.Refresh(ReddotTagHelper.PackageShopReddotTag);
}
