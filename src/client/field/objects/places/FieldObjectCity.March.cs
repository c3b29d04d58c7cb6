using System.Numerics;

namespace Verdanth;

/// <summary>How a city reacts to touches, who may march to it, and how marches from the player's own city begin.</summary>
public sealed partial class FieldObjectCity
{
    // The march for which a troop is being formed or sent; null when there is none.
    private MarchPlan? _currentPlan;

    // Whether the zoom level lets the player drag new troops out of the city.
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

    // New troops always set out from the player's own city, also when they were dragged out of an ally's.
    public override void OnDropTo(Vector2 worldPosition)
    {
        base.OnDropTo(worldPosition);
        MyCharacterContextManager.Instance.MyCityData?.MarchToTarget(worldPosition, null, ETargetType.Action);
    }

    protected override bool CanMoveUnconditional => this.IsMine();

    protected override Refusal? GetStayRefusal() => this.IsAlly() ? this.GetSupportRefusal() : Refusal.Silent;

    public override Refusal? GetAttackRefusal(bool isRally) =>
        ShieldState ? new Refusal("ServerError_FailedTargetUsedPeaceShield") : this.GetLevelRefusal(isRally);

    /// <summary>Begins a march to a target that the player has just chosen.</summary>
    public void MarchToTarget(
        Vector2 targetPosition,
        IFieldObject? targetObject,
        ETargetType targetType,
        StationData? targetStationData = null,
        Action? closeEvent = null
    ) => MarchToTarget(new MarchPlan(targetPosition, targetObject, targetType, targetStationData, []), closeEvent);

    /// <summary>
    /// Begins a march from this city: checks whether it is allowed, finds the path and lets the player form the troop. `closeEvent` runs
    /// when the troop is sent, when the player gives up and when the target or the path forbids the march. It doesn't run when no troop can
    /// be formed now: the player is still forming another one, or has no free commander or place for a march.
    /// </summary>
    public void MarchToTarget(MarchPlan plan, Action? closeEvent = null)
    {
        // If a march is still being prepared, a second one is only accepted if both use a troop that the game has proposed. The second then
        // waits for the first. Otherwise the player may be forming a troop, which can take too long to wait for.
        if (_currentPlan is { } begun && !(begun.IsAsProposed && plan.IsAsProposed))
            return;
        if (TroopManager.Instance.OrganizeRefusal is { } refusal)
            FieldGame.Current.ShowToast(refusal);
        else
            March(plan with { TargetPosition = plan.Destination }, closeEvent).Forget();
    }

    private async Task March(MarchPlan plan, Action? closeEvent)
    {
        // If the player quickly sends two troops that the game has proposed, the second waits until the first has been sent. The second is
        // then formed from the soldiers who are left.
        while (_currentPlan is not null)
            await Wait.Until(() => _currentPlan is null, GameStarter.CancellationTokenOnGameExit);
        _currentPlan = plan;
        try
        {
            if (await FindWay(plan) is { } path)
                await FieldGame.Current.OrganizeTroop(plan with { Path = path });
        }
        finally
        {
            _currentPlan = null;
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
        // The path of a proposed troop is known already: it was requested before the list opened in which the player chose the troop.
        if (plan.IsAsProposed)
            return [.. plan.Path];
        if (ForcedTutorialBattleManager.IsBattleAhead)
            return [GetEstimatedTroopSpawnPoint(plan.TargetPosition), plan.TargetPosition];
        return await FieldObjectPathUtil.RequestPath(GetEstimatedTroopSpawnPoint(plan.TargetPosition), plan.TargetPosition);
    }

    /// <summary>Returns the point at the city's edge where troops leave the city when they march to the target.</summary>
    public Vector2 GetEstimatedTroopSpawnPoint(Vector2 target) =>
        Position + Geometry.Direction(target - Position) * (this.GetSizeNode(EFieldObjectSizeType.Interaction)?.Size ?? ServerRadius);

    // Asks the server for the details of the city's owner. The request waits for an earlier one, so that two cities that are tapped in
    // quick succession both get their answer.
    internal async Task<object?> AskForOwner() =>
        await NetworkManager.Instance.Send<SC_GET_CITY_OBJECT_DATA>(
            new CS_GET_CITY_OBJECT_DATA { objectId = ObjectId },
            waitForPrevPacketResponse: true
        )
            is { result: EResultCS.Success } owner
            ? owner
            : null;
}
