using R3;

namespace Verdanth;

/// <summary>The shop: a tab for each page, and the view of the chosen one. A view is made when it is first shown, and then kept.</summary>
public sealed class UIPackageScene : UIScene
{
    public const string GemPageId = "Page_Gem";

    // The other pages are only loaded after this time, so that they don't delay the first one.
    private const float SecondsBeforeOtherPages = 0.1f;

    [Required]
    private UITab _tab;

    [Required]
    private UIBaseItemList _tabItemList;

    [Required]
    private UIBaseItemList _pageItemList;

    private readonly Dictionary<string, UIPackagePageBase> _pageViews = [];
    private List<PackagePageDataBase> _packagePages = [];

    // The id of the page that is shown or was asked for. That page stays chosen when the tabs change.
    private string _selectReservedPageId = "";

    /// <summary>Null while there is no page.</summary>
    public UIPackagePageBase? CurrentPage { get; private set; }

    public override (string? Id, Action<UIBase>? BeforeInitialize) BackSceneParams => ("DefaultScene", null);

    private static PackageManager Packages => PackageManager.Instance;

    /// <summary>
    /// Opens the shop at a page, or at the first one when no page has this id. It requests the pages first, and doesn't open without them.
    /// </summary>
    public static async Task Open(string pageId = "")
    {
        if (UISceneManager.Instance.CurrentUIScene is UIPackageScene open)
            open.OnSelectTabByPageId(pageId);
        else if (await Packages.RequestPackageShopData())
            _ = UISceneManager.Instance.OpenScene("PackageHubScene", scene => (scene as UIPackageScene)?._selectReservedPageId = pageId);
    }

    public void OnSelectTabByPageId(string pageId) => OnSelectTab(Math.Max(0, _packagePages.FindIndex(page => page.Id == pageId)));

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _tab.OnTabItemClick.Listen(_disposables, OnSelectTab);
        Packages.Shop.OnPackageStoreDataUpdated.Listen(_disposables, OnRefreshPages);
        Packages.Special.OnPageListUpdated.Listen(_disposables, OnRefreshPages);
        TimeUtil.OnDayHasPassed.Subscribe(_disposables, _ => OnRefreshPages());
        UIManager
            .Instance.IsInputBlocked.Where(static isBlocked => !isBlocked)
            .Subscribe(_disposables, static _ => Packages.PurchaseRestore());
        var platform = BWKelvarManager.Instance;
        platform.ShowPromotion(
            platform.LoginType == BWKelvarManager.GuestLogin ? BWKelvarManager.EBannerID.guestenterstore : BWKelvarManager.EBannerID.package
        );
        OnRefreshPages();
        Util.DelayedCall(LoadOtherPages, SecondsBeforeOtherPages).EndWith(_disposables);
    }

    protected override void HandleClose()
    {
        base.HandleClose();
        if (!IsExiting)
            CurrentPage?.OnPageDeactivated();
        CurrentPage = null;
        _pageViews.Clear();
    }

    private void LoadOtherPages()
    {
        foreach (var path in _packagePages.SelectMany(static page => page.AllTemplatePaths))
            Assets.Load<Template>(path).EndWith(_disposables);
    }

    private void OnRefreshPages()
    {
        _packagePages = Packages.GetPackagePages();
        _tabItemList.AddOrUpdateItems<UIPackageMainTab>(_packagePages.Count, (i, tab) => tab.SetPage(_packagePages[i]));
        OnSelectTabByPageId(_selectReservedPageId);
    }

    private void OnSelectTab(int index)
    {
        if (_packagePages.ElementAtOrDefault(index) is not { } page)
            return;
        _tab.SetToggleOn(index, notify: false);
        if (!_pageViews.ContainsKey(page.Id))
            _pageItemList.AddItem<UIPackagePageBase>(page.TemplatePath, made => _pageViews.Add(page.Id, made));
        if (_pageViews.TryGetValue(page.Id, out var view))
            InternalSetPage(page, view);
    }

    private void InternalSetPage(PackagePageDataBase page, UIPackagePageBase view)
    {
        _selectReservedPageId = page.Id;
        if (view == CurrentPage)
        {
            view.OnUpdated(page);
            return;
        }
        CurrentPage?.OnPageDeactivated();
        CurrentPage?.Hide();
        CurrentPage = view;
        view.Show();
        view.OnUpdated(page);
        view.OnPageActivated();
    }
}
