using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>How a city takes touches, who may come to it, and how troops set out from the player's own.</summary>
public sealed partial class FieldObjectCity
{
    /// <summary>The march that is being formed or sent; null when there is none.</summary>
    private MarchPlan? _begun;

    // Troops are drawn out of a city while the map is neither too near nor too far.
    private static bool CanMarch =>
        CameraManager.Instance.CurrentLod is <= ELevelOfDetail.LOD6 and var level && level >= LODViewResource.Instance.CanMarchLOD;

    public override bool IsGrabbableAtLongpressed() => CanMarch && (IsMyCity || TroopManager.Instance.FindMyTroopStayAt(ObjectId) != 0);

    public override bool IsReleaseGrabNSelectWhenDrop() => true;

    public override bool IsSelectCandidatable() => base.IsSelectCandidatable() && IsFieldView && !IsMoving;

    public override bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => !IsMoving && base.IsDropTargetable(grab);

    private bool IsMoving => IsMyCity && FieldObjectConstructionManager.Instance.IsMyCityTeleporting;

    public override bool IsDroppable() => true;

    public override bool IsMultiSelectTarget() => this.IsOpponentOrEnemy();

    public override bool IsWarFrenzyBuffRequired() => this.IsOpponentOrEnemy();

    public override IInputProcessable OnSelect2(Vector2 screenPosition)
    {
        if (CanSelectCity)
            FieldObjectPanels.Instance.OpenLayerPopup("UIFieldObjectCityLayerPopup", this, AskForOwner).Forget();
        return this;
    }

    public override void OnDropTo(Vector2 worldPosition)
    {
        base.OnDropTo(worldPosition);
        MarchToTarget(worldPosition, null, ETargetType.Action);
    }

    protected override bool CanMoveUnconditional => this.IsMine();

    protected override Refusal? GetStayRefusal() => this.IsAlly() ? this.GetSupportRefusal() : Refusal.Silent;

    public override Refusal? GetAttackRefusal(bool isRally) =>
        ShieldState ? new Refusal("ServerError_FailedTargetUsedPeaceShield") : this.GetLevelRefusal(isRally);

    /// <summary>The same for a target that the player has just chosen.</summary>
    public void MarchToTarget(
        Vector2 targetPosition,
        IFieldObject? targetObject,
        ETargetType targetType,
        StationData? targetStationData = null,
        Action? closeEvent = null
    ) => MarchToTarget(new MarchPlan(targetPosition, targetObject, targetType, targetStationData, []), closeEvent);

    /// <summary>
    /// Begins a march from this city: asks whether it may be, finds the way and lets the player form the troop. `closeEvent` runs when that
    /// is over, however it ends; a march that cannot even begin tells the player alone.
    /// </summary>
    public void MarchToTarget(MarchPlan plan, Action? closeEvent = null)
    {
        // A proposed troop waits only for another one: the window in which one is formed may stay open for long.
        if (_begun is { } begun && !(begun.IsAsProposed && plan.IsAsProposed))
            return;
        if (TroopManager.Instance.OrganizeRefusal is { } refusal)
            FieldGame.Current.ShowToast(refusal);
        else
            March(plan with { TargetPosition = plan.Destination }, closeEvent).Forget();
    }

    private async Task March(MarchPlan plan, Action? closeEvent)
    {
        // Two that are sent quickly one after the other both go: the second is put together from those who are left.
        while (_begun is not null)
            await Wait.Until(() => _begun is null, GameStarter.CancellationTokenOnGameExit);
        _begun = plan;
        try
        {
            if (await FindWay(plan) is { } path)
                await FieldGame.Current.OrganizeTroop(plan with { Path = path });
        }
        finally
        {
            _begun = null;
            closeEvent?.Invoke();
        }
    }

    private async Task<List<Vector2>?> FindWay(MarchPlan plan)
    {
        if (plan.ChangeRefusal is { } change)
        {
            FieldGame.Current.ShowToast(change);
            return null;
        }
        if ((plan.Target as FieldObjectCity)?.GetMoveRefusal(plan.TargetType) is { } closed)
        {
            closed.Show();
            return null;
        }
        var rally = plan.RallyToJoin;
        if (plan.TargetType == ETargetType.RallyJoin && RallyManager.GetJoinRefusal(rally, 0) is { } refusal)
        {
            RallyManager.ShowJoinRefusal(refusal, rally);
            return null;
        }
        if (plan.Target is IOccupiedBuilding building && await building.GetMoveRefusal(plan.TargetType) is { } barred)
        {
            barred.Show();
            return null;
        }
        // Its list has found the way already.
        if (plan.IsAsProposed)
            return [.. plan.Path];
        if (ForcedTutorialBattleManager.IsBattleAhead)
            return [GetEstimatedTroopSpawnPoint(plan.TargetPosition), plan.TargetPosition];
        return await FieldObjectPathUtil.RequestPath(GetEstimatedTroopSpawnPoint(plan.TargetPosition), plan.TargetPosition);
    }

    /// <summary>Where troops leave the city on their way there.</summary>
    public Vector2 GetEstimatedTroopSpawnPoint(Vector2 target) =>
        Position + Geometry.Direction(target - Position) * (this.GetSizeNode(EFieldObjectSizeType.Interaction)?.Size ?? ServerRadius);

    // Of two cities that are touched one soon after the other, both are asked for.
    internal async Task<object?> AskForOwner() =>
        await NetworkManager.Instance.Send<SC_GET_CITY_OBJECT_DATA>(
            new CS_GET_CITY_OBJECT_DATA { objectId = ObjectId },
            waitForPrevPacketResponse: true
        )
            is { result: EResultCS.Success } owner
            ? owner
            : null;
}
