using R3;

namespace Verdanth;

/// <summary>
/// The main screen: everything that lies around city and map. It owns no state of the game; it only arranges its widgets for what the
/// player is doing.
/// </summary>
public sealed partial class UIHUD : UIScene, ITutorialHUD
{
    private const string ANIM_FilterViewLayerOn = "FilterViewLayerOn";
    private const string ANIM_FilterViewLayerOff = "FilterViewLayerOff";

    private UIHUDSimple? _uiHudSimple;
    private SceneObject? _goOtherCityRoot;
    private Label? _txOtherCityName;
    private List<UIORVEKText> _txtmUTCTime = [];
    private List<Label> _txtmAges = [];
    private SceneObject? _objMiniMap;

    private const float NearFadeSeconds = 0.2f;

    // Shown only while the camera is near the ground.
    private List<AlphaGroup> _hudCommonCanvasGroup = [];
    private readonly TweenSlot _nearFade = new();
    private bool? _isNear;

    // Rows of icons below the resources, which are often empty.
    private List<SceneObject> _lists = [];

    private SceneObject? _builders,
        _offers;
    private UIMainMenu? _uiMainMenu;
    private bool? _isFilterView;
    private int _shownMinute;

    public bool TutorialHandleOpen { get; private set; }

    /// <summary>Emits true when the main screen has opened, and false when it closes.</summary>
    public Subject<bool> TutorialHandleOpenSubject { get; } = new();

    /// <summary>The height of the list of builders, in canvas units. It grows with each builder.</summary>
    public float BuildersHeight => _builders.OrNull()?.MakeRect().Height ?? 0;

    /// <summary>The width of the row of limited offers, in canvas units. It grows with each offer.</summary>
    public float OffersWidth => _offers.OrNull()?.MakeRect().Width ?? 0;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;
    private static CameraManager Camera => CameraManager.Instance;
    private static UISceneManager Scenes => UISceneManager.Instance;

    internal override void AddKeptFree(List<SceneObject> kept)
    {
        base.AddKeptFree(kept);
        foreach (var list in _lists)
            for (var i = 0; i < list.Children.Count; i++)
                kept.Add(list.Children[i]);
        if (IndicatorManager.Instance.RaidBossBar is { } bar)
            kept.Add(bar);
    }

    protected override void HandleOpen()
    {
        base.HandleOpen();
        // Keep the textures loaded that hold all frames, buttons and icons. Otherwise they are missing for a moment when the main screen is
        // shown again after a while.
        Assets.Keep(Assets.Get<Sprite>("ui/window").EndWith(_disposables).Value);
        Assets.Keep(Assets.Get<Sprite>("icons/food").EndWith(_disposables).Value);
        ShowAll();
        Camera.CurrentViewCity.Skip(1).Subscribe(_disposables, OnViewCityChanged);
        Camera.CurrentLodReactive.Subscribe(_disposables, OnChangeLOD);
        Scenes.OnSvsEnterToast += OnSvsEnterToast;
        Scenes.OnAgeChangingEffect += OnAgeChangingEffect;
        Scenes.OnChangingHudStateInAgeChangingTime += OnHudChangedInAgePromoteTime;
        Scenes.OnSuccessOccupiedBuildingEffect += OnSuccessOccupiedBuildingEffect;
        Scenes.OnFieldBattleWinCityEffect += OnFieldObjectBattleWinCityEffect;

        Me.AgeReactive.Subscribe(_disposables, _ => UpdateAge());
        _shownMinute = -1;
        UpdateUtcTime();
        Util.PeriodicCall(UpdateUtcTime, 1).EndWith(_disposables);
        Options.SubscribeSimplificationUIActivator(_ => UpdateHUDSimple()).EndWith(_disposables);
        FieldObjectConstructionManager.Instance.OnTeleportMode.Listen(_disposables, OnTeleportMode);

        OnShowOtherVillageMode(false);
        OnChangeLOD(Camera.CurrentLod);
        TutorialHandleOpen = true;
        TutorialHandleOpenSubject.OnNext(true);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        Scenes.OnSvsEnterToast -= OnSvsEnterToast;
        Scenes.OnAgeChangingEffect -= OnAgeChangingEffect;
        Scenes.OnChangingHudStateInAgeChangingTime -= OnHudChangedInAgePromoteTime;
        Scenes.OnSuccessOccupiedBuildingEffect -= OnSuccessOccupiedBuildingEffect;
        Scenes.OnFieldBattleWinCityEffect -= OnFieldObjectBattleWinCityEffect;
        UIToastManager.Instance.CloseToast("CamearNotice_MyCityView");
        UIToastManager.Instance.CloseToast("CameraNotice_FieldView");
        _isFilterView = null;
        _isNear = null;
        TutorialHandleOpen = false;
        TutorialHandleOpenSubject.OnNext(false);
    }

    public void SetMainMenuBottomRightContents(IReadOnlyList<DataCenter.EContentsType> contents) =>
        _uiMainMenu.OrNull()?.SetBottomRightContents(contents);

    /// <summary>Leads out to the map from another player's city.</summary>
    public override void Back()
    {
        if (IsOtherVillageMode)
            CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.Field).Forget();
        else
            base.Back();
    }

    public void HamburgerMenu(bool open) => _uiMainMenu.OrNull()?.HamburgerMenu(open);

    // Adapts the main screen to the camera's distance. Far out, only what helps to read the map stays.
    private void OnChangeLOD(ELevelOfDetail level)
    {
        var isFilter = LODViewResource.IsFilterView(level);
        if (isFilter != _isFilterView)
        {
            _isFilterView = isFilter;
            _objMiniMap.SetActiveSafe(isFilter);
            StopAnim(isFilter ? ANIM_FilterViewLayerOff : ANIM_FilterViewLayerOn);
            PlayAnim(isFilter ? ANIM_FilterViewLayerOn : ANIM_FilterViewLayerOff).Forget();
        }
        var isNear = LODViewResource.IsWithinLODRange(LODViewResource.ELODRangeType.VillageToField, level);
        if (isNear != _isNear)
            ShowNear(isNear, atOnce: _isNear is null);
        _isNear = isNear;
        UpdateHUDSimple();
    }

    private void ShowNear(bool isNear, bool atOnce)
    {
        foreach (var group in _hudCommonCanvasGroup)
            group.Touchable = isNear;
        var from = _hudCommonCanvasGroup is [var first, ..] ? first.Alpha : 1;
        _nearFade.Start(() => Tween.Float(Life, () => from, Fade, isNear ? 1 : 0, NearFadeSeconds));
        if (atOnce)
            _nearFade.Complete();
    }

    private void Fade(float alpha)
    {
        foreach (var group in _hudCommonCanvasGroup)
            group.Alpha = alpha;
    }

    private void OnViewCityChanged(IViewedCity? city)
    {
        if (city is { IsMine: false })
        {
            var title = StringUtil.SafeFormat(
                DataCenter.StringTable.GetUIString("Village_AnotherPlayer_Title"),
                Markup.Literal(city.OwnerName)
            );
            _txOtherCityName.SetTextSafe(title);
            UIToastManager.Instance.CloseToast("CamearNotice_MyCityView");
            OnShowOtherVillageMode(true);
            return;
        }
        // The name of the place that the camera has left may still be shown, or wait for its turn.
        UIToastManager.Instance.CloseToast(city is null ? "CamearNotice_MyCityView" : "CameraNotice_FieldView");
        var isBurning = GovernorManager.Instance.WallStatusData.CurrentState.Value == ESocialBuildingState.Burning;
        if (city is not null && !isBurning && !ForcedTutorialManager.IsLeading)
            UIToastManager.Instance.ShowToast("CamearNotice_MyCityView");
        if (IsOtherVillageMode)
            OnShowOtherVillageMode(false);
    }

    private void UpdateHUDSimple()
    {
        _uiHudSimple.SetActiveSafe(Options.IsShowSimplificationUI && !IsOtherVillageMode);
        _uiHudSimple.OrNull()?.UpdateSimple();
    }

    private void UpdateUtcTime()
    {
        var minute = (int)TimeUtil.Now.TimeOfDay.TotalMinutes;
        if (minute == _shownMinute)
            return;
        _shownMinute = minute;
        _txtmUTCTime.ForEach(static label => label.SetTimeTextSafe(TimeUtil.Now));
    }

    private void UpdateAge()
    {
        var name = DataCenter.StringTable.GetAgeNameString(Me.Age.ToString());
        _txtmAges.ForEach(label => label.SetTextSafe(name));
    }
}
