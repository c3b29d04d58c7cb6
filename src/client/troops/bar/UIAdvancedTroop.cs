using System.Numerics;

namespace Verdanth;

/// <summary>
/// The troop bar at the screen's right edge: an icon for each troop, scout and carriage that the player has out. Hidden while all are at
/// home.
/// </summary>
public sealed class UIAdvancedTroop : UIWidget
{
    [Required]
    private UIBaseItemList _troopItemList;

    [Required]
    private ScrollView _scrollRectTroops;

    [Required]
    private Label _txtmTroopCount;

    [Required]
    private UIORVEKButton _btnExpand;

    // The words before the number of troops.
    [Required]
    private Label _title;

    // The bar's width while the map is shown as a plan of the whole world, in canvas units. The bar then has only the portraits, so that
    // it does not cover the coast.
    private float _widthOnPlan = 76;
    private float _width;

    // The most height that the icons may take, in canvas units. If they need more, the list scrolls.
    private float _scrollMaxY = 340;

    private static TroopManager Troops => TroopManager.Instance;

    /// <summary>The bar on the main screen; null while another screen is shown.</summary>
    public static UIAdvancedTroop? OfMainScreen => (UISceneManager.Instance.CurrentUIScene as UIHUD)?.Owner.FindBelow<UIAdvancedTroop>();

    /// <summary>Returns how far `area` must move to the left to be beside the bar. All lengths are in pixels.</summary>
    public float StepBeside(in Area area, float gap)
    {
        if (!Owner.ActiveInTree)
            return 0;
        var taken = Owner.MakeRect().OnScreen;
        return area.Top > taken.Y ? MathF.Max(0, area.Right + gap - taken.X) : 0;
    }

    private IEnumerable<UITroopIcon> Icons => _troopItemList.GetItems<UITroopIcon>();

    public UITroopIcon? GetTroopIcon(long objectId) => Icons.FirstOrDefault(icon => icon.FieldObjectTroop?.ObjectId == objectId);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Troops.OnMyTroopSpawned.AddListener(AddTroopSpawned).AddTo(_listenerHandleContainer);
        Troops.OnMyTroopDespawned.AddListener(RemoveTroopDespawned).AddTo(_listenerHandleContainer);
        Troops.OnTroopGrabbed.AddListener(troop => OnSelectedTroopInternal(troop, true)).AddTo(_listenerHandleContainer);
        Troops.OnTroopGrabReleased.AddListener(troop => OnSelectedTroopInternal(troop, false)).AddTo(_listenerHandleContainer);
        _btnExpand.OnClick.Listen(_disposables, UITroopDetailPopup.Open);

        _width = Owner.MakeRect().Extra.X;
        CameraManager.Instance.CurrentLodReactive.Subscribe(_disposables, level => Fold(LODViewResource.IsFilterView(level)));

        // The number of troops that may be out depends on the temple and on bonuses.
        StatManager.Instance.StatChanged.Subscribe(_disposables, _ => OnChangeCount());
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(_disposables, _ => OnChangeCount());
        foreach (var troop in Troops.GetPlayerTroops(bWithScoutTroop: true))
            AddTroopSpawned(troop);
        Arrange();
    }

    protected override void HandleRelease()
    {
        _troopItemList.RemoveItemAll();
        base.HandleRelease();
    }

    // Adds an icon at the end of the bar. A troop's icon goes before the first scout's instead, unless that one is the first in the bar.
    private void AddTroopSpawned(FieldObjectTroop troop)
    {
        if (GetTroopIcon(troop.ObjectId) is not null || troop.FieldObjectType == EFieldObjectType.RallyTroop)
            return;
        Owner.Active = true;
        var firstScout = _troopItemList.FindItem<UITroopIcon>(static icon => icon.IsScoutTroop).Index;
        _troopItemList.InsertItem<UITroopIcon>(troop is FieldObjectUserTroop && firstScout > 0 ? firstScout : _troopItemList.Count, Bind);
        Arrange();

        void Bind(UITroopIcon icon)
        {
            icon.SetTroop(troop);
            icon.OnTapped.Listen(icon.Use, OnClickedTroop);
        }
    }

    private void RemoveTroopDespawned(FieldObjectTroop troop)
    {
        if (_troopItemList.RemoveItem(GetTroopIcon(troop.ObjectId)))
            Arrange();
    }

    private void Arrange()
    {
        var icons = Icons.ToList();
        Owner.Active = icons.Count > 0;
        var firstScout = icons.TrueForAll(static icon => icon.IsScoutTroop) ? null : icons.Find(static icon => icon.IsScoutTroop);
        foreach (var icon in icons)
            icon.SetActiveFirstScoutLine(icon == firstScout);
        OnChangeCount();
        UpdateScrollRect(icons.Sum(static icon => icon.Owner.MakeRect().Height));
    }

    private void Fold(bool isPlan)
    {
        var rect = Owner.MakeRect();
        rect.Extra = rect.Extra with { X = isPlan ? _widthOnPlan : _width };
        _title.Owner.Active = !isPlan;
    }

    // Shows how many troops are out, and how many may be. The icons are counted, so that the tutorial's troop counts, too.
    private void OnChangeCount() =>
        _txtmTroopCount.Text = $"{Icons.Count(static icon => !icon.IsScoutTroop)}/{Troops.GetOrganizableTroopCount()}";

    private void UpdateScrollRect(float needed)
    {
        var (view, content) = (_scrollRectTroops.Owner.MakeRect(), _troopItemList.Owner.MakeRect());
        // `Extra` is the list's size beyond that of the bar, so a width of 0 makes the list as wide as the bar.
        view.Extra = new Vector2(0, MathF.Min(needed, _scrollMaxY));
        content.Extra = content.Extra with { Y = needed };
        _scrollRectTroops.Vertical = needed >= _scrollMaxY;
        if (!_scrollRectTroops.Vertical)
            content.Offset = Vector2.Zero;
    }

    private void OnSelectedTroopInternal(FieldObjectTroop troop, bool isSelected)
    {
        if (!isSelected)
            CameraManager.Instance.SetCameraTrackingTarget(null);
        var isRally = troop.FieldObjectType == EFieldObjectType.RallyTroop;
        GetTroopIcon(isRally ? Troops.FindMyTroopStayAt(troop.ObjectId) : troop.ObjectId)?.Select(isSelected);
    }

    private static void OnClickedTroop((UITroopIcon Icon, int Count) taps)
    {
        if (taps.Icon.FieldObjectTroop is not { } troop)
            return;
        if (taps.Icon.IsScoutTroop)
            UIManager.Instance.CloseLayerPopup();
        // Where the map is too far away to select several troops, a double tap goes to the troop like a single one.
        if (taps.Count == 1 || !troop.IsStay && !TroopManager.CanGrabNow)
            CameraManager.Instance.MoveToTargetFieldObjectAndSelect(taps.Icon.GetCameraFollowingTarget()).Forget();
        else if (!troop.IsStay)
            Troops.GrabTroopsOnField(troop, EFieldObjectDataType.Field);
    }
}
