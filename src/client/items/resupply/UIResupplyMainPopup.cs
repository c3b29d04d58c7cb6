using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Lists what brings more of a currency (each has its tab) or of one item: the player's packs, crates, and goods of the store. With a
/// target amount, a gauge shows how far the player is from it.
/// </summary>
public sealed partial class UIResupplyMainPopup : UIItemUsePopupBase
{
    // Has a tab for each of `ResupplyUtil.Goods`.
    [Required]
    private UITab _tab;

    [Required]
    private UIGrowingBar _gauge;

    // Leads to where the currency is found or made. A part of `_isAbsolutelyShortageObject`, which is hidden while the player's packs
    // suffice.
    [Required]
    private UIORVEKButton _sourceBtn;
    private SceneObject? _isAbsolutelyShortageObject,
        _fillCompleteObject,
        _hint;
    private Label? _ownedText;

    private List<ResupplyDataParam> _resources = [];
    private bool _hasTargetAmount;
    private ResupplyDataParam? _selected;

    // How much the player had of the selected entry when the window last showed it.
    private long _shownAmount;

    private bool IsItemResupply => _resources is [{ Type: not EStuffType.Currency }];

    /// <summary>
    /// Opens the window for these currencies. The first is selected. Pass false for `hasTargetAmount`: no amounts to reach are known here,
    /// and true would leave all currencies out.
    /// </summary>
    public static void Open(IEnumerable<ECurrencyType> types, bool hasTargetAmount) =>
        Open(types.Distinct().Select(static type => WithOwnedAmount(type.ToString())), hasTargetAmount);

    /// <summary>Opens the window with one cost as the target: a currency, or an item that has a row in `ResupplyList`.</summary>
    public static void Open(ResupplyDataParam cost) => Open([cost], hasTargetAmount: true);

    /// <summary>
    /// With `hasTargetAmount`, currencies of which the player has enough are left out. A window that is open already is filled anew.
    /// </summary>
    public static void Open(IEnumerable<ResupplyDataParam> resources, bool hasTargetAmount)
    {
        if (UIManager.Instance.GetOpenedUI<UIResupplyMainPopup>() is { IsClosingOrClosed: false } open)
        {
            open.RemakeData(resources, hasTargetAmount);
            open.RefreshSelect();
        }
        else
            UIManager.Instance.OpenPopupAsync<UIResupplyMainPopup>(
                "UIResupplyMainPopup",
                popup => popup.RemakeData(resources, hasTargetAmount)
            );
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => OnAmountsChanged()).EndWith(_disposables);
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => OnAmountsChanged());
        _sourceBtn.OnClick.Listen(_disposables, () => ResupplyUtil.GoToSource(_selected?.Currency));
        _tab.OnTabItemClick.Listen(_disposables, index => Select(_resources.Find(one => one.Currency == ResupplyUtil.Goods[index])));
        RefreshSelect();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        (_resources, _selected) = ([], null);
        ResupplyMananger.Instance.ResetData();
    }

    protected override IReadOnlyList<object> ListEntries()
    {
        var items = _selected is null ? [] : InventoryManager.Instance.GetResupplyItemsByString(_selected.Id);
        return IsItemResupply ? items.FindAll(static item => !item.IsOwnItem) : items;
    }

    private static ResupplyDataParam WithOwnedAmount(string currency) =>
        new(EStuffType.Currency, currency, StuffUtil.GetAmount(EStuffType.Currency, currency));

    private void RemakeData(IEnumerable<ResupplyDataParam> resources, bool hasTargetAmount)
    {
        _hasTargetAmount = hasTargetAmount;
        _resources = [.. resources.Where(one => !hasTargetAmount || one.Type != EStuffType.Currency || one.Missing > 0)];
    }

    private void RefreshSelect()
    {
        var mode = IsItemResupply ? "GaugeMaterial" : "GaugeResource";
        _titleText.SetTextSafe(StringTable.GetUIPopupTitleString(_hasTargetAmount ? $"UIResupplyPopup_{mode}" : "UIResupplyPopup_UnGauge"));
        for (var i = 0; i < ResupplyUtil.Goods.Length; i++)
            _tab.GetToggle(i).SetActiveSafe(_resources.Exists(one => one.Currency == ResupplyUtil.Goods[i]));
        _gauge.Owner.Active = _hasTargetAmount;
        _ownedText.SetActiveSafe(!_hasTargetAmount);
        ResupplyMananger.Instance.SetData(_hasTargetAmount ? _resources : []);
        Select(_resources.FirstOrDefault());
    }

    private void Select(ResupplyDataParam? entry)
    {
        _selected = entry;
        ShowItems(keepPlace: false);
        if (entry is null)
            return;
        if (entry.Currency is { } currency)
            _tab.SetToggleOn(Array.IndexOf(ResupplyUtil.Goods, currency), notify: false);
        ShowTarget(entry.Type, entry.Id);
        _shownAmount = entry.Owned;
        ShowAmount(entry);
    }

    private void OnAmountsChanged()
    {
        _resources.ForEach(static one => one.RefreshIcon());
        ReddotManager.Instance.Refresh(ReddotTagHelper.ResupplyReddotTag);
        if (_selected is not { } entry)
            return;
        var before = _shownAmount;
        _shownAmount = entry.Owned;
        if (_shownAmount == before)
        {
            ShowShortage(entry);
            return;
        }
        if (_hasTargetAmount)
            _gauge.ShowGain(_shownAmount - before);
        if (_hasTargetAmount && _shownAmount > before && before < entry.Amount)
            _gauge.GrowTo(before, _shownAmount, entry.Amount, () => ShowAmount(entry));
        else
            ShowAmount(entry);
    }

    private void ShowAmount(ResupplyDataParam entry)
    {
        _gauge.Show(entry.Owned, entry.Amount);
        _ownedText.SetTextSafe(StringUtil.FormatUI("YouHave", entry.Owned.ToThousandSeperated()));
        _fillCompleteObject.SetActiveSafe(_hasTargetAmount && entry.Missing == 0);
        ShowShortage(entry);
    }

    // Shows a warning and a way to more when all of the player's packs together are not enough.
    private void ShowShortage(ResupplyDataParam entry)
    {
        var inPacks = ListEntries().OfType<ItemNormal>().Sum(static item => item.Amount * YieldOf(item));
        var isShort = _hasTargetAmount && !IsItemResupply && inPacks < entry.Missing;
        _isAbsolutelyShortageObject.SetActiveSafe(isShort);
        _hint.SetActiveSafe(!isShort && !IsItemResupply);
    }
}
