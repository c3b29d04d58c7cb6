using static Verdanth.FieldObjectPickStatics;

namespace Verdanth;

/// <summary>
/// Decides what a touch on the city or the map does. There is one state machine each for the player's city, for the map, and for figures
/// that a screen shows instead of the city and the map.
/// </summary>
public sealed class FieldObjectPickStateMachine : FieldObjectPickMachineBase
{
    private readonly VillagePickStateMachine _villagePickStateMachine;
    private readonly FieldPickStateMachine _fieldPickStateMachine;

    public FieldObjectPickStateMachine(FieldObjectPickContext context)
        : base(context)
    {
        _villagePickStateMachine = new VillagePickStateMachine(context);
        _fieldPickStateMachine = new FieldPickStateMachine(context);
        AddTransitionable(NameEntry, new EmptyPickState(this));
        AddTransitionable(NameVillage, _villagePickStateMachine);
        AddTransitionable(NameField, _fieldPickStateMachine);
        AddTransitionable(NameCommander, new CommanderPickStateMachine(context));

        AddTransition(NameEntry, NameField, IsFieldView);
        AddTransition(NameEntry, NameVillage, IsMyVillageView);
        AddTransition(NameEntry, NameCommander, IsCameraFullscreenUIMode);
        AddTransition(NameVillage, NameField, IsFieldView);
        AddTransition(NameVillage, NameEntry, IsOtherVillageView);
        AddTransition(NameVillage, NameCommander, IsCameraFullscreenUIMode);
        AddTransition(NameField, NameEntry, IsOtherVillageView);
        AddTransition(NameField, NameVillage, IsMyVillageView);
        AddTransition(NameField, NameCommander, IsCameraFullscreenUIMode);
        AddTransition(NameCommander, NameEntry, static () => Camera.CameraControlMode == CameraManager.ECameraControlMode.Field);
    }

    private static CameraManager Camera => CameraManager.Instance;

    public void SelectVillageBuilding(IInputProcessable building)
    {
        EnsureState(NameVillage);
        _villagePickStateMachine.SelectVillageBuilding(building);
    }

    public void UnSelectVillageBuilding()
    {
        if (IsIn(NameVillage))
            _villagePickStateMachine.UnselectVillageBuilding();
    }

    /// <summary>Lets the player drag a new building to its position in the city, until the building has been placed or given up.</summary>
    public void PrepareBuildingConstruction(IInputProcessable building)
    {
        EnsureState(NameVillage);
        _villagePickStateMachine.PrepareBuildingConstruction(building);
    }

    /// <summary>Ends the placing of a new building. If the player has selected something else meanwhile, that stays selected.</summary>
    public void FinishBuildingConstruction()
    {
        if (IsIn(NameVillage) && _villagePickStateMachine.IsIn(NameConstruction))
            _villagePickStateMachine.ManuallyMoveState(NameEntry);
    }

    public void SelectNonTroopFieldObject(IInputProcessable one) => Field.SelectNonTroopFieldObject(one);

    public void SelectTroop(IInputProcessable troop) => Field.SelectTroop(troop);

    public void SelectTroops(IReadOnlyList<IInputProcessable> troops) => Field.SelectTroops(troops);

    public void GrabTroops(IReadOnlyList<IInputProcessable> troops) => Field.GrabTroops(troops);

    public void UnSelectNonTroopFieldObject(IInputProcessable one)
    {
        if (IsIn(NameField))
            _fieldPickStateMachine.UnSelectNonTroopFieldObject(one);
    }

    public void ReleaseTroops(IReadOnlyList<IInputProcessable> troops)
    {
        if (IsIn(NameField))
            _fieldPickStateMachine.ReleaseTroops(troops);
    }

    public void ReleaseAllTroops()
    {
        if (IsIn(NameField))
            _fieldPickStateMachine.ReleaseAllTroops();
    }

    private FieldPickStateMachine Field
    {
        get
        {
            EnsureState(NameField);
            return _fieldPickStateMachine;
        }
    }

    private static bool HasLevels => LODViewResource.IsCreated;
    private static bool IsVillageLevel => LODViewResource.IsVillageView(Camera.CurrentLod);

    private static bool IsFieldView() => HasLevels && !IsVillageLevel;

    private static bool IsMyVillageView() => IsVillageLevel && Camera.IsCurrentViewCityMine;

    private static bool IsOtherVillageView() => IsVillageLevel && !Camera.IsCurrentViewCityMine;

    private static bool IsCameraFullscreenUIMode() => Camera.CameraControlMode == CameraManager.ECameraControlMode.FullscreenUI;

    /// <summary>The state over another player's city, where touches only move the camera.</summary>
    private sealed class EmptyPickState(FieldObjectPickStateMachine machine) : FieldObjectPickStateBase(machine);
}
