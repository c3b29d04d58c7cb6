using DataCenter;
using OpenContentsNode = DataCenter.ContentsOpen.OpenContentsNode;

namespace Verdanth;

/// <summary>
/// Shows what a new level of the temple opens. During the tutorial, new parts of the game appear one after another, each with its button's
/// position on the main screen. The window can be closed once all have appeared. After the tutorial, all are listed at once.
/// </summary>
public sealed class UINewContentsOpenPopup : UIPopupBase
{
    [Required]
    private UIBaseItemList _openContentsList,
        _newsList;

    // What the tutorial shows: the list of newly opened parts of the game, and the small picture of the main screen.
    [Required]
    private SceneObject _contents;

    [Required]
    private UIBuildingThumbnail _buildingThumbnail;

    [Required]
    private UIModalEvent _behind;

    // For each part of the game, the light on its button in a small picture of the main screen.
    private Map<EContentsType, SceneObject> _openContentsObjects = [];
    private Label? _txtmLv;

    // Tells the player that the popup can be closed now.
    private SceneObject? _objTouch;

    // Seconds before the first list entry appears.
    private float _delay = 0.7f;

    // Seconds from a new entry in `_openContentsList` to its light in `_openContentsObjects`.
    private float _scrollDelay = 0.3f;

    // Seconds from a light in `_openContentsObjects` to the next entry in `_openContentsList`.
    private float _slotDelay = 0.5f;
    private int _templeLevel;
    private bool _waitClose,
        _tellsNews;

    public static Task<UINewContentsOpenPopup?> Open(int templeLevel) =>
        UIManager.Instance.OpenPopupAsync<UINewContentsOpenPopup>("UINewContentsOpenPopup", popup => popup.SetTempleLevel(templeLevel));

    public void SetTempleLevel(int level) => (_templeLevel, _tellsNews) = (level, false);

    /// <summary>Sets the temple's new level, and makes the popup list everything at once, as it does after the tutorial.</summary>
    public void SetNews(int level) => (_templeLevel, _tellsNews) = (level, true);

    public override void OnCloseClicked()
    {
        if (!_waitClose)
            base.OnCloseClicked();
    }

    public override bool NavigationBack()
    {
        OnCloseClicked();
        return true;
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        var row = DataContext.Tables.ContentsOpen.DataList.FirstOrDefault(one => one.TempleLevel == _templeLevel);
        var contents = row?.OpenContentsList.OrderBy(static one => one.Order).ToArray() ?? [];
        if (DataContext.Tables.BuildingBasic.GetDataNode(EBuildingType.Temple) is { } temple)
            _buildingThumbnail.SetData(temple, _templeLevel);
        _txtmLv.SetTextSafe(StringUtil.FormatUI("LevelString", _templeLevel));
        foreach (var (_, place) in _openContentsObjects)
            place.Active = false;
        _contents.Active = !_tellsNews;
        _newsList.Owner.Active = _tellsNews;
        if (contents.Length > 0)
            ContentsManager.Instance.SetHudReddot(contents);
        if (_tellsNews)
        {
            SetWaitClose(false);
            var news = TempleNews.Of(_templeLevel);
            _newsList.AddOrUpdateItems<UINewContentsOpenListItem>(news.Count, (index, item) => item.SetData(news[index], leadsOn: true));
            return;
        }
        SetWaitClose(contents.Length > 0);
        if (contents.Length == 0)
            return;
        Reveal(contents, _disposables.Token).Forget();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        UITooltip.CloseAllTooltip();
    }

    private async Task Reveal(OpenContentsNode[] contents, CancellationToken closed)
    {
        await Wait.RealSeconds(_delay, closed);
        foreach (var content in contents)
        {
            _openContentsList.AddItem<UINewContentsOpenListItem>(item => item.SetData(TempleNews.Of(content), leadsOn: false));
            await Wait.RealSeconds(_scrollDelay, closed);
            _openContentsObjects.Get(content.ContentsType).SetActiveSafe(true);
            await Wait.RealSeconds(_slotDelay, closed);
        }
        SetWaitClose(false);
    }

    private void SetWaitClose(bool waits)
    {
        _waitClose = waits;
        _behind.CanClickedClose = !waits;
        _objTouch.SetActiveSafe(!waits);
    }
}
