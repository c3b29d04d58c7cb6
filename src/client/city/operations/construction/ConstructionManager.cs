using R3;

namespace Verdanth;

/// <summary>Manages building in the player's city. Its signals tell what is selected, dragged, built or finished there.</summary>
public sealed partial class ConstructionManager : VanillaSingleton<ConstructionManager>
{
    private BuildingTiler? _tiler;

    /// <summary>The player's city; null until all its buildings are shown.</summary>
    public BuildingTiler? Tiler
    {
        get => _tiler.IsAlive() ? _tiler : null;
        set
        {
            _tiler = value;
            OnTilerChanged.OnNext(value);
        }
    }

    public Subject<BuildingTiler?> OnTilerChanged { get; } = new();

    /// <summary>Raised when a new building or decoration is shown for the player to place.</summary>
    public Subject<VillageObject> OnPrepareTemporary { get; } = new();

    /// <summary>Raised when the server has accepted the new building or decoration.</summary>
    public Subject<VillageObject?> OnCreateConfirmTemporary { get; } = new();

    public Subject<VillageObject> OnSelect { get; } = new();
    public Subject<VillageObject> OnUnselect { get; } = new();

    /// <summary>Raised at each step while a building is dragged.</summary>
    public Subject<VillageObject> OnMoving { get; } = new();

    /// <summary>Raised when the player lets go of a dragged building.</summary>
    public Subject<VillageObject> OnMovingEnd { get; } = new();

    /// <summary>Raised when a dragged building has got its new place, or is back at its old one.</summary>
    public Subject<VillageObject> OnMovingResult { get; } = new();

    public Subject<Building> OnStartConstruction { get; } = new();
    public Subject<Building> OnCompleteConstruction { get; } = new();
    public Subject<Building> OnCancelConstruction { get; } = new();

    /// <summary>Whether the building menu is open.</summary>
    public ReactiveProperty<bool> IsMenuOpen { get; } = new(false);

    /// <summary>Whether a builder is free. `BuildManager` sets it.</summary>
    public ReactiveProperty<bool> CanConstruction { get; } = new(true);

    public override void Start()
    {
        base.Start();
        Observable
            .Merge(
                OnStartConstruction.AsUnitObservable(),
                OnCancelConstruction.AsUnitObservable(),
                CanConstruction.Skip(1).AsUnitObservable()
            )
            .Subscribe(Disposables, _ => UpdateBuildingUpradableEffect());
        Observable
            .Merge(
                OnTilerChanged.AsUnitObservable(),
                OnStartConstruction.AsUnitObservable(),
                OnCompleteConstruction.AsUnitObservable(),
                OnCancelConstruction.AsUnitObservable(),
                CanConstruction.AsUnitObservable()
            )
            .Subscribe(Disposables, static _ => ReddotManager.Instance.Refresh(ReddotTagHelper.ConstructionReddotTag));
        // Any badge may depend on the new building.
        VillageManager.MyVillageData.OnBuildingAddedObservable.Subscribe(Disposables, static _ => ReddotManager.Instance.Refresh());
        VillageManager.MyVillageData.OnBuildingDeleteObservable.Subscribe(
            Disposables,
            static _ => ReddotManager.Instance.Refresh(ReddotTagHelper.ConstructionReddotTag)
        );
        var touches = FieldObjectTouchManager.Instance;
        touches.IsBuildingPlaced = () => Tiler?.SelectedVillageObject is null;
        OnPrepareTemporary.Subscribe(
            Disposables,
            one =>
            {
                if (one.BuildingEvent is { } target)
                    touches.PrepareBuildingConstruction(target);
            }
        );
        OnCreateConfirmTemporary.Subscribe(Disposables, _ => touches.FinishBuildingConstruction());
    }

    /// <summary>
    /// Tells a building that work on it has begun, or still goes on after the login. `progress` returns how far the work is, from 0 to 1.
    /// </summary>
    public void StartConstruction(ObjectIdType building, ETimeJobType type, Func<float>? progress = null)
    {
        if (Tiler?.GetBuilding(building) is not { } view)
            return;
        view.IsUpgrading = type == ETimeJobType.UpgradeBuilding;
        view.StartConstruction(progress);
        OnStartConstruction.OnNext(view);
    }

    /// <summary>
    /// Completes the work on a building: first raises the level in its record, then updates its view. Returns the view; null when the city
    /// is not shown.
    /// </summary>
    public Building? EndConstruction(ObjectIdType building, bool isUpgrade)
    {
        if (isUpgrade)
            VillageContextManager.Instance.OnEndUpgradeMyVillageBuilding(building.objectId);
        if (Tiler?.GetBuilding(building) is not { } view)
            return null;
        view.ConstructionComplete();
        OnCompleteConstruction.OnNext(view);
        return view;
    }

    /// <summary>Ends cancelled work on a building. If the building was never finished, the server removes it.</summary>
    public void CancelConstruction(ObjectIdType building)
    {
        if (Tiler?.GetBuilding(building) is not { } view)
            return;
        view.UpgradeCanceled();
        OnCancelConstruction.OnNext(view);
    }
}
