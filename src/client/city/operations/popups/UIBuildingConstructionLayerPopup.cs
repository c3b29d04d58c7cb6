/*
 * Lets the player pick something to build from a strip of cards, one tab at a time. `Open` chooses
 * the tab and hands it over with the wanted kind, which `HandleInitialize` reads when it wires the
 * events and fills the first tab. Tab clicks, resource changes and completed constructions lead
 * back to `Select`, which sorts the rows of a tab and has `Fill` put them on cards that the tabs
 * share. Choosing a card checks limits and costs, then creates a temporary object and closes the
 * menu.
 */
using DataCenter;
using BuildingRow = DataCenter.BuildingBasic.DataNode;

namespace Verdanth;

/// <summary>The building menu, a strip at the screen's lower edge.</summary>
public sealed class UIBuildingConstructionLayerPopup : UILayerPopupBase
{
    [Required]
    private UITab _tabs;

    [Required]
    private SceneObject _decoTabItem;

    [Required]
    private UIORVEKButton _close;

    [Required]
    private ScrollView _scrollRect;

    [Required]
    private SceneObject _buttonList;

    [Required]
    private AssetRef<Template> _button;

    // The categories in the order of the tabs. `Interior` stands for the decorations.
    private static readonly EBuildingCategory[] Categories =
    [
        EBuildingCategory.Economy,
        EBuildingCategory.Military,
        EBuildingCategory.Interior,
    ];

    /// <summary>
    /// Cards are reused from tab to tab and not removed here, so some may be inactive. Searches and
    /// animations therefore test `Owner.Active`.
    /// </summary>
    private readonly List<UIBuildingButtonData> _buttons = [];
    private EBuildingCategory _selectedTab = EBuildingCategory.Economy;
    /// <summary>
    /// Kept after the first scroll, so that each later refill marks the wanted card again.
    /// </summary>
    private EBuildingType _wanted;

    private static ConstructionManager Construction => ConstructionManager.Instance;

    /// <summary>
    /// Opens the menu on the tab that has that kind of building, or else on the first tab with something to build. Returns null, and opens
    /// nothing, while the server is being asked for a new building.
    /// </summary>
    public static Task<UIBuildingConstructionLayerPopup?> Open(EBuildingType wanted = EBuildingType.None)
    {
        if (!Construction.FinishConstruction)
            return Task.FromResult<UIBuildingConstructionLayerPopup?>(null);
        var category = DataContext.Tables.BuildingBasic.GetDataNode(wanted)?.Category;
        FieldObjectTouchManager.Instance.UnSelectVillageBuilding();
        Construction.EnterConstructionMode();
        // Decorations and kinds without a row end up here. Military wins only if Economy has no
        // red dots and Military has some: counts of 0 and 2 give Military, while 0 and 0 or 3 and
        // 2 give Economy.
        if (category is not (EBuildingCategory.Economy or EBuildingCategory.Military))
            category =
                Construction.HasReddotFromBuildingCategory(EBuildingCategory.Economy) == 0
                && Construction.HasReddotFromBuildingCategory(EBuildingCategory.Military) > 0
                    ? EBuildingCategory.Military
                    : EBuildingCategory.Economy;
        return UIManager.Instance.OpenLayerPopupAsync<UIBuildingConstructionLayerPopup>(
            "UIBuildingConstructionLayerPopup",
            popup => (popup._selectedTab, popup._wanted) = (category.Value, wanted)
        );
    }

    protected override void HandleOpen()
    {
        base.HandleOpen();
        Construction.IsMenuOpen.Value = true;
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _decoTabItem.Active = !ContentsHelper.IsLocked(EContentsKey.Decoration);
        // The clicked index is used directly in `Categories`, so the tabs in the layout must keep
        // the same order as that array.
        _tabs.OnTabItemClick.Listen(_disposables, index => SelectCategory(Categories[index]));
        _close.OnClick.Listen(_disposables, () => Close());
        // Refreshes go through `Select` and not `SelectCategory`, so the player's scroll position
        // is kept and the cards don't replay their animation.
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => Select(_selectedTab)).EndWith(_disposables);
        Construction.OnCompleteConstruction.Subscribe(_disposables, _ => Select(_selectedTab));
        Select(_selectedTab);
        // Has to follow `Select`, which makes and fills the cards that this searches. Without a
        // match the strip stays where it is.
        ScrollToBuildingButton(_wanted);
    }

    /// <summary>Opens a tab, and scrolls to its first card.</summary>
    public void SelectCategory(EBuildingCategory tab)
    {
        Select(tab);
        _scrollRect.Place = _scrollRect.Place with { X = 0 };
        // Cards that were already there would otherwise change at once, beside new ones that grow into place.
        foreach (var card in _buttons)
            if (card.Owner.Active)
                card.Find<TweenPlayer>()?.Play().Forget();
    }

    /// <summary>Returns the card of that kind of building; null when the card is not on the open tab.</summary>
    public UIBuildingButtonData? GetBuildingButtonData(EBuildingType type) =>
        _buttons.Find(button => button.Owner.Active && button.Owner.Name == $"Build_{type}");

    public void ScrollToBuildingButton(EBuildingType type)
    {
        if (GetBuildingButtonData(type) is { } card)
            _scrollRect.ScrollToViewPosition(card.Owner);
    }

    protected override void HandleClose()
    {
        base.HandleClose();
        Construction.IsMenuOpen.Value = false;
        VillageManager.Instance.OnClosedConstructionPopup();
    }

    private void Select(EBuildingCategory tab)
    {
        _selectedTab = tab;
        // The toggle only has to follow `_selectedTab` here; a notification could come back as
        // another tab click.
        _tabs.SetToggleOn(Array.IndexOf(Categories, tab), notify: false);
        if (tab == EBuildingCategory.Interior)
        {
            // `OfType` drops rows for which `GetData` returns null. Ties in the hint are settled
            // by display order, where a missing one counts as 0, and then by template id, so the
            // order stays the same between refreshes.
            VillageDecorationData[] kinds =
            [
                .. DataContext
                    .Tables.Decoration.DataList.Where(static row => row.Category != EDecorationCategory.None)
                    .Select(static row => VillageManager.MyDecorations.GetData(row.TemplateId))
                    .OfType<VillageDecorationData>()
                    .OrderBy(static kind => UIBuildingButtonData.SortHintOf(kind))
                    .ThenBy(static kind => kind.DecorationNode.DisplayOrder ?? 0)
                    .ThenBy(static kind => kind.TemplateId),
            ];
            Fill(kinds, (button, kind) => button.SetData(kind, OnSelectDecoration));
            return;
        }
        BuildingRow[] rows =
        [
            .. DataContext
                .Tables.BuildingBasic.DataList.Where(row => row.Category == tab)
                .OrderBy(static row => UIBuildingButtonData.HintOf(row))
                .ThenBy(static row => row.DisplayOrder ?? 0)
                .ThenBy(static row => row.TemplateId),
        ];
        Fill(rows, (button, row) => button.SetData(row, OnSelectBuilding, isWanted: row.Id == _wanted));
    }

    private void Fill<T>(T[] rows, Action<UIBuildingButtonData, T> show)
    {
        // Makes only the missing cards: 5 cards and 8 rows need 3 more, 8 cards and 5 rows need
        // none. It also stops when `Create` returns null, which keeps a failed creation from
        // looping forever.
        while (
            _buttons.Count < rows.Length
            && UIManager.Instance.Create<UIBuildingButtonData>(Assets.Get<Template>(_button.Address).EndWith(Life).Value, _buttonList)
                is { } made
        )
            _buttons.Add(made);
        _buttons.ShowEach(rows, show);
    }

    private void OnSelectDecoration(VillageDecorationData kind)
    {
        if (!kind.CanConstruct)
            return;
        // True ends the choice before anything is created, and the menu stays open.
        if (ResupplyUtil.OpenForLack(kind.Costs))
            return;
        Construction.EnterConstructionMode();
        Construction.CreateTemporaryDecoration(kind.TemplateId);
        Close();
    }

    private void OnSelectBuilding(BuildingRow row)
    {
        if (!Construction.CanBuildBuildingOfType(row.Id))
            return;
        // The price of a new building is that of its level 1. The limit is checked first, so a
        // kind that can't be built doesn't lead to the resupply step.
        if (DataContext.Tables.BuildingLevel.GetDataNode(row.Id, 1) is { } first && ResupplyUtil.OpenForLack(BuildingUtils.CostsOf(first)))
            return;
        Construction.EnterConstructionMode();
        Construction.CreateTemporaryBuilding(row.TemplateId);
        Close();
    }
}
