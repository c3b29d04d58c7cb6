/*
 * Builds the shop's special pages from their table and keeps what must outlive them: the badges
 * seen, the growth fund records and the state of the first purchase's gift. Pages work out part of
 * their state when built, so changes of quests or funds lead to InitPages, which replaces them all
 * and then raises OnPageListUpdated. PostLoginInitialize does the same from the login's data,
 * which must have arrived by then. Package quests also drive the gift: once its three conditions
 * are rewarded, QuestUpdated starts ShowGift.
 */
using DataCenter;
using SpecialRow = DataCenter.PageSpecialPackage.DataNode;

namespace Verdanth;

/// <summary>The pages with rules of their own: the first purchase, sequences of quests, and growth funds.</summary>
public sealed class SpecialPackageProcessor : PackageProcessor<SpecialPackageDataContext>
{
    /// <summary>
    /// Keeps the order of the table, which GetOpenedPages passes on. The key is the page's own
    /// TemplateId: the package's number for the first purchase, but the fund's or the sequence's
    /// own number for the others.
    /// </summary>
    private readonly OrderedDictionary<int, SpecialPackagePageData> _pages = [];
    /// <summary>
    /// Held here and not in the pages, since InitPages would otherwise bring back badges the player
    /// has already seen.
    /// </summary>
    private readonly HashSet<int> _pagesOpenedOnce = [];
    private readonly Dictionary<int, GrowthFundQuestData> _growthFundData = [];

    private bool _hasOpenedFirstPurchasePopup;
    /// <summary>
    /// Once true it stays true, so later quest updates can't show the gift a second time.
    /// </summary>
    private bool _isFirstPurchaseCleared;

    /// <summary>Raised when all pages were built anew, as new objects.</summary>
    public Signal OnPageListUpdated { get; } = new();

    /// <summary>The conditions and the gift of the first purchase; null when the table is empty.</summary>
    public static DataCenter.PackageFirstPurchase.DataNode? FirstPurchase => Tables.PackageFirstPurchase.DataList.FirstOrDefault();

    public override void Initialize()
    {
        // Raised for each changed quest before the completion signal, so the page that still
        // exists can react before InitPages replaces it.
        Packages.PackageQuests.OnPackageQuestUpdated.Listen(Disposables, OnPackageQuestUpdated);
        Packages.PackageQuests.OnPackageQuestUpdateCompleted.Listen(
            Disposables,
            () =>
            {
                QuestUpdated(init: false);
                InitPages();
            }
        );
        Packages.GrowthFundQuests.OnGrowthFundQuestUpdateCompleted.Listen(Disposables, InitPages);
        QuestManager.Instance.GetSequenceQuests().OnSequenceQuestUpdateCompleted.Listen(Disposables, InitPages);
        // A level-up only refreshes the badges; the pages are not rebuilt.
        MyCharacterContextManager.Instance.OnMyTempleLevelUpUpdated.Listen(Disposables, static _ => RefreshReddot());
    }

    public override void PostLoginInitialize()
    {
        // With init set, a gift that was complete before this login is only remembered and not
        // shown again.
        QuestUpdated(init: true);
        InitPages();
    }

    public void InitPages()
    {
        _pages.Clear();
        // TryAdd keeps the first page of a number, so a later row with the same number is logged
        // and dropped while the loop goes on.
        foreach (var row in Tables.PageSpecialPackage.DataList)
            if (CreatePage(row) is not { } page || !_pages.TryAdd(page.TemplateId, page))
                Log.Error($"The shop's page '{row.Id}' lacks its rows or has another page's number, and is left out.");
        // Raised only after the loop, so a listener that calls GetPage gets the new objects from a
        // complete list.
        OnPageListUpdated.Raise();
        RefreshReddot();
    }

    public SpecialPackagePageData? GetPage(int templateId) => _pages.GetValueOrDefault(templateId);

    public List<SpecialPackagePageData> GetOpenedPages() => [.. _pages.Values.Where(static page => page.IsOpen())];

    /// <summary>Whether the player has opened the page since the login.</summary>
    public bool HasOpenedPageOnce(int templateId) => _pagesOpenedOnce.Contains(templateId);

    public void SetPageAsOpenedOnce(int templateId) => _pagesOpenedOnce.Add(templateId);

    /// <summary>
    /// Whether the VIP window shows the first purchase's page instead of this package's contents. It does so once after each login.
    /// </summary>
    public bool CanOpenFirstPurchasePopup(PackageData package) =>
        !_hasOpenedFirstPurchasePopup
        && GetPage(package.TemplateId) is FirstPurchasePageData page
        && page.IsOpen()
        && !page.HasAchievedGoodsOpen();

    public void OnFirstPurchasePopupOpened() => _hasOpenedFirstPurchasePopup = true;

    public GrowthFundQuestData? GetGrowthFundData(int templateId) => _growthFundData.GetValueOrDefault(templateId);

    /// <summary>
    /// Raises nothing and builds no pages, so the records show only after a later InitPages. If a
    /// fund comes twice, the first record stays.
    /// </summary>
    public void InitGrowthFundData(SC_INIT_GROWTH_FUND_DATA message) =>
        message.initData.ForEach(record => _growthFundData.TryAdd(record.packageTemplateId, record));

    public void UpdateGrowthFundData(SC_UPDATE_GROWTH_FUND_DATA message)
    {
        // Unlike at the login, the new record replaces the old one. The pages must then be
        // rebuilt, because GrowthFundPageData reads the record only in its constructor.
        _growthFundData[message.data.packageTemplateId] = message.data;
        InitPages();
    }

    /// <summary>
    /// The row's type decides in which table ContentsId is looked up. A missing row, a package that
    /// can't be found or another type gives null, which InitPages logs.
    /// </summary>
    private SpecialPackagePageData? CreatePage(SpecialRow row) =>
        row.Type switch
        {
            ESpecialPackageType.FirstPuchasePackage
                when Tables.PackageFirstPurchase.GetDataNode(row.ContentsId) is { } first && ContextOf(first.PackageId) is { } context =>
                new FirstPurchasePageData(row, first, context),
            ESpecialPackageType.GrowthFund
                when Tables.GrowthFundQuest.GetDataNode(row.ContentsId) is { } fund && ContextOf(fund.PackageId) is { } context =>
                new GrowthFundPageData(row, fund, context),
            ESpecialPackageType.SequenceQuest when Tables.SequenceQuest.GetSequenceNode(row.ContentsId) is { } sequence =>
                new SequenceQuestPageData(row, sequence),
            _ => null,
        };

    private SpecialPackageDataContext? ContextOf(string packageId) =>
        Packages.GetPackageData(packageId) is { } package
            ? GetPackageDataContext(package.TemplateId, () => new SpecialPackageDataContext(package))
            : null;

    private void OnPackageQuestUpdated(PackageQuestUpdateData update)
    {
        // The update names the package by its id, while the pages are found by number, so the
        // package's row translates between them. The base page ignores the update; the first
        // purchase's page may show a toast.
        if (Tables.Package.GetDataNode(update.Current.packageId) is { } row)
            GetPage(row.TemplateId)?.OnPackageQuestUpdated(update);
    }

    // Shows the gift when all three quests of the first purchase are rewarded, unless all three were rewarded at the login already.
    private void QuestUpdated(bool init)
    {
        if (_isFirstPurchaseCleared || FirstPurchase is not { ConditionNode: var conditions } first)
            return;
        int[] quests =
        [
            conditions.GoodsOpenNode.TemplateId,
            conditions.UnrefundablePurchaseNode.TemplateId,
            conditions.RefundablePurchaseNode.TemplateId,
        ];
        // Needs the rewarded flag itself, whereas IsAchieved is also content with an amount above
        // 0. With two quests rewarded and the third missing or unrewarded, this stays false; the
        // update that rewards the third makes it true and shows the gift.
        _isFirstPurchaseCleared = quests.All(static id => Packages.PackageQuests.GetPackageQuestAttainmentData(id)?.IsRewareded == true);
        if (_isFirstPurchaseCleared && !init)
            ShowGift(first).Forget();
    }

    // Shows a new commander in a scene, and everything else of the gift in the reward window.
    private async Task ShowGift(DataCenter.PackageFirstPurchase.DataNode first)
    {
        // Held until the method ends, so it spans the commander scenes. The reward window is not
        // awaited, so the lock does not last until that window closes.
        using var offersWait = Packages.CRM.LockUpdate();
        var gift = PackageHelper.ToPlayersParams(first.RewardList.OrderBy(static one => one.SortOrder), FirstPurchaseGift.HadCommander);
        // Each scene is awaited, so several commanders appear one after another and the reward
        // window comes last.
        foreach (var newcomer in gift.Where(static one => one.Type == EStuffType.Commander))
            await UIPubScene.ShowNewCommanderSceneOnly(newcomer.Id);
        _ = UIRewardSystem.Instance.ShowPopup(
            [.. PackageHelper.ToRecords(gift.Where(static one => one.Type != EStuffType.Commander))],
            title: MailTexts.Summary(nameof(FirstPurchaseRewardReceive))
        );
    }

    private static void RefreshReddot() => ReddotManager.Instance.Refresh(ReddotTagHelper.PackageReddotTag);
}
