/*
 * Connects the city's managers to server messages, buildings' buttons and balloons, and floating
 * events. `Bind` registers the message handlers, which mostly hand each message on to the manager
 * that keeps the state; `Start` fills the tables from which buttons, time jobs and balloon
 * controls are made. `BindFloating` turns events of construction and balloons into triggers, and
 * `Answer` supplies the conditions for them. The class holds no state of its own.
 */
using R3;
using static Verdanth.EFloatingEventConditionType;
using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth.Entries;

/// <summary>Sets up the player's city: buildings, decorations, jobs that take time, and what fields and mines have produced.</summary>
internal sealed class CityEntry : GameFeature
{
    /// <summary>
    /// These properties read `Instance` at each use, so a handler reaches the manager that is
    /// current when its message arrives.
    /// </summary>
    private static VillageManager Villages => VillageManager.Instance;
    private static TimeJobManager Jobs => TimeJobManager.Instance;
    private static BuildManager Builders => BuildManager.Instance;
    private static BuildingBalloonManager Balloons => BuildingBalloonManager.Instance;

    protected override void Bind()
    {
        BindBuildings();
        BindWork();
    }

    public override void Start()
    {
        CityButtons.Register();
        // Setting `IsOffered` replaces the default that withholds a button during construction, so
        // a charred building has this one even then. Without a visual the comparison is null ==
        // true, which is false, and there is no button.
        BuildingButtons.Add(
            null,
            new BuildingButton("icons/fire", "BuildingBurns", static _ => UIManager.Instance.OpenPopupAsync("UIBuildingWallPopup"))
            {
                IsOffered = static building => building.Visual.OrNull()?.IsCharred == true,
            }
        );
        // Building and upgrading share one factory, so a change to `BuildJob` affects both kinds.
        Jobs.Kinds[ETimeJobType.BuildBuilding] = Jobs.Kinds[ETimeJobType.UpgradeBuilding] = static data => new BuildJob(data);
        // Each pass captures its own `type`, so a control made later still asks for the currency
        // of its own kind of building.
        foreach (var type in Enum.GetValues<EBuildingType>().Where(static one => one.IsProductionBuilding()))
            Balloons.Controls[type] = building => new ResourceCollectorBalloonControl(building, type.GetProductionCurrencyType());
    }

    public override void Arrived() => Villages.OnCameraArrived();

    public override void ClearWorld() => Villages.DestroyMyVillage();

    private void BindBuildings()
    {
        On<SC_INIT_BUILDING_DATA>(message => Villages.OnSC_INIT_BUILDING_DATA(message));
        On<SC_CHANGE_BUILDING_DATA>(message => Villages.OnSC_CHANGE_BUILDING_DATA(message));
        On<SC_INIT_DECORATION_HOLDING_DATA>(message => Villages.OnSC_INIT_DECORATION_HOLDING_DATA(message));
        On<SC_INIT_DECORATION_LAYOUT_DATA>(message => Villages.OnSC_INIT_DECORATION_LAYOUT_DATA(message));
        On<SC_CHANGE_DECORATION_HOLDING_DATA>(message => Villages.OnSC_CHANGE_DECORATION_HOLDING_DATA(message));
        On<SC_CHANGE_DECORATION_LAYOUT_DATA>(message => Villages.OnSC_CHANGE_DECORATION_LAYOUT_DATA(message));
    }

    private void BindWork()
    {
        On<SC_INIT_TIME_JOB_DATA>(message => Jobs.InitJobs(message.timeJobs));
        On<SC_CHANGE_TIME_JOB_DATA>(message =>
        {
            // The order matters if a job is in more than one list: one that is both added and
            // deleted ends up flushed.
            message.added.ForEach(Jobs.NewJob);
            message.updated.ForEach(Jobs.UpdateJob);
            message.deleted.ForEach(Jobs.FlushJob);
        });
        On<SC_TIME_JOB_FINISH>(message =>
        {
            // A failed finish changes nothing here, so the waiting jobs stay as they are.
            if (message.result == EResultCS.Success)
                Jobs.FlushFinishWaitingJobs(message.data);
        });
        On<SC_TIME_JOB_REDUCE>(message =>
        {
            // Only a reduction that ended the job at once is handled here. After a partial one,
            // the job's new data can come with `SC_CHANGE_TIME_JOB_DATA`.
            if (message.result == EResultCS.Success && message.byInstant)
                Jobs.ImmediateJob(message.jobObjectId);
        });
        On<SC_BUILDING_UPGRADE>(message =>
        {
            // An upgrade that takes time passes through here without effect; only an instant one
            // is applied directly.
            if (message.result == EResultCS.Success && message.byInstant)
                Builders.ImmediateUpgrade(message.objectId);
        });
        On<SC_CONSTRUCTION_WORKER_INFO>(message => Builders.OnWorkerInfo(message));
        On<SC_CONSTRUCTION_WORKER_HIRE>(message => Builders.OnWorkerAdd(message));
        On<SC_INIT_MATERIAL_PRODUCTION_DATA>(message => Balloons.InitLatestMaterialProductionData(message));
        On<SC_CHANGE_MATERIAL_PRODUCTION_DATA>(message => Balloons.UpdateLatestMaterialProductionData(message));
        On<SC_GET_WALL_STATUS_INFO>(message => GovernorManager.Instance.OnSC_GET_WALL_STATUS_INFO(message));
        On<SC_GET_GUARD_POST_INFO>(message => GovernorManager.Instance.OnSC_GET_GUARD_POST_INFO(message));
    }

    public override void BindFloating(UIFloatingEventControl floating)
    {
        var construction = ConstructionManager.Instance;
        floating.On(construction.OnPrepareTemporary, BuildingTemporaryConstructionPrepare);
        floating.On(construction.OnCreateConfirmTemporary, BuildingTemporaryConstructionConfirm);
        floating.On(construction.OnStartConstruction, BuildingConstructionStart);
        floating.On(construction.OnCompleteConstruction, BuildingConstructionComplete);
        floating.On(construction.OnCancelConstruction, BuildingConstructionCancel);
        floating.On(construction.OnSelect, BuildingSelect);
        floating.On(construction.OnUnselect, BuildingUnselect);
        floating.On(construction.OnMoving, BuildingMoving);
        floating.On(construction.OnMovingResult, BuildingMovingResult);
        floating.On(construction.OnMovingEnd, BulidingMovingEnd);

        var balloons = BuildingBalloonManager.Instance;
        // The event carries a balloon control, but the trigger is about a building, hence the
        // `Select`.
        floating.On(balloons.OnBuildingBalloonControlStateChanged.Select(static control => control.Building), BuildingBalloonStateChange);
        // One promotion change must fire two triggers, since it can alter both what the building
        // offers and what its balloon shows.
        floating.On(balloons.OnPromotionChanged, BuildUpdate);
        floating.On(balloons.OnPromotionChanged, BuildingBalloonStateChange);
        // One event carries several collected entries, while a trigger takes one building, so this
        // cannot go through `floating.On`. The subscription ends with `floating.Life`.
        balloons.OnBuildingMaterialCollect.Subscribe(
            floating.Life,
            collected =>
            {
                // The tiler is read when the event comes, not when it is bound. An entry is
                // skipped if there is no tiler or no building with its id: of three entries with
                // one unknown id, two triggers fire.
                foreach (var one in collected)
                    if (construction.Tiler?.GetBuilding(one.objectId) is { } building)
                        floating.ExecuteTrigger(BuildingMaterialCollect, building, one);
            }
        );
    }

    public override void Answer(FloatingFacts facts)
    {
        // This fact is about the player and not a building, so it uses `Add`: 0 points give false,
        // 1 point gives true.
        facts.Add(IsEnoughCurePoint, static _ => MyCharacterContextManager.Instance.GetResourceAmount(EPointType.CureSupportPoint) > 0);
        facts.OfBuilding(IsHospital, static building => building.BuildingType == EBuildingType.Hospital);
        facts.OfBuilding(BuildingTemporary, static building => building.IsTemporaryBuilding);
        facts.OfBuilding(BuildingUnderConstruction, static building => building.IsUnderConstruction);
        facts.OfBuilding(BuildingCanPromote, static building => Balloons.GetPromotion(building) is not null);
        // A promotion that is a help request gives false, whatever the balloon shows. Otherwise
        // the answer is the control's `IsShown`, or null if the building has no control.
        facts.OfBuilding(
            BuildingCanAcquire,
            static building => Balloons.GetPromotion(building) is { IsHelp: true } ? false : Balloons.GetControl(building.ObjectId)?.IsShown
        );
        facts.OfBuilding(BuildingCanAllianceSupportRegister, static building => BuildingHelp.JobToRegister(building) is not null);
        facts.OfBuilding(BuildingCanAllianceSupportJoin, static building => BuildingHelp.CanJoin(building));
        facts.OfBuilding(IsAccPromoteTarget, static building => BuildingPromotion.IsAccPromoteTarget(building));
        facts.OfBuilding(IsAccPromoteTargetInProgress, BuildingPromotion.IsAccPromoteTargetInProgress);
        // Null means neither yes nor no. A building under construction gives null here but still
        // answers `BuildingUnselected`, so the two facts are not plain opposites; a temporary
        // building gives null for both.
        facts.OfBuilding(
            BuildingSelected,
            static building => building.IsTemporaryBuilding || building.IsUnderConstruction ? null : building.IsSelected
        );
        facts.OfBuilding(BuildingUnselected, static building => building.IsTemporaryBuilding ? null : !building.IsSelected);
    }
}
