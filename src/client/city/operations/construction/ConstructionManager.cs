using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// Building in the player's city. What is selected, dragged, put up or finished there is told here to everybody who follows it.
/// </summary>
public sealed partial class ConstructionManager : VanillaSingleton<ConstructionManager>
{
    private BuildingTiler? _tiler;

    /// <summary>
    /// The player's city, once everything stands in it. Work that runs by then is told to its buildings by `StartConstruction`.
    /// </summary>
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

    /// <summary>A new building hangs on the player's finger, and has its place.</summary>
    public Subject<VillageObject> OnPrepareTemporary { get; } = new();
    public Subject<VillageObject?> OnCreateConfirmTemporary { get; } = new();

    public Subject<VillageObject> OnSelect { get; } = new();
    public Subject<VillageObject> OnUnselect { get; } = new();

    /// <summary>With each step of a drag, when it is let go, and when it stands or went back.</summary>
    public Subject<VillageObject> OnMoving { get; } = new();
    public Subject<VillageObject> OnMovingEnd { get; } = new();
    public Subject<VillageObject> OnMovingResult { get; } = new();

    public Subject<Building> OnStartConstruction { get; } = new();
    public Subject<Building> OnCompleteConstruction { get; } = new();
    public Subject<Building> OnCancelConstruction { get; } = new();

    /// <summary>The menu of buildings is open.</summary>
    public ReactiveProperty<bool> IsMenuOpen { get; } = new(false);

    /// <summary>A builder is free; set by the build queues.</summary>
    public ReactiveProperty<bool> CanConstruction { get; } = new(true);

    public override void Start()
    {
        base.Start();
        CanConstruction.Skip(1).Subscribe(Disposables, _ => UpdateBuildingUpradableEffect());
        Observable
            .Merge(
                OnTilerChanged.AsUnitObservable(),
                OnStartConstruction.AsUnitObservable(),
                OnCompleteConstruction.AsUnitObservable(),
                OnCancelConstruction.AsUnitObservable(),
                CanConstruction.AsUnitObservable()
            )
            .Subscribe(Disposables, static _ => ReddotManager.Instance.Refresh(ReddotTagHelper.ConstructionReddotTag));
        // A new building may be what any badge has waited for.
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

    /// <summary>Work on a building begins, or goes on after the login. From 0 to 1 tells how far it is.</summary>
    public void StartConstruction(ObjectIdType building, ETimeJobType type, Func<float>? progress = null)
    {
        if (Tiler?.GetBuilding(building) is not { } view)
            return;
        view.IsUpgrading = type == ETimeJobType.UpgradeBuilding;
        view.StartConstruction(progress);
        OnStartConstruction.OnNext(view);
    }

    /// <summary>
    /// Work on a building is over: its record rises first, shown or not, and its view follows. Answers the view, or null without one.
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

    /// <summary>It was given up. A building that was never finished is taken away by the server.</summary>
    public void CancelConstruction(ObjectIdType building)
    {
        if (Tiler?.GetBuilding(building) is not { } view)
            return;
        view.UpgradeCanceled();
        OnCancelConstruction.OnNext(view);
    }
}
