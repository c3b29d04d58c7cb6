using DataCenter;

namespace Verdanth;

/// <summary>
/// Sends a formed troop on its march, after a last check of the target. The formation window uses this, and so does the march list for the
/// troop that it proposes.
/// </summary>
/// <param name="isWanted">Returns false once the player no longer wants the march, such as after closing the window.</param>
/// <param name="done">Called when the troop is on its way, or cannot go there at all.</param>
public sealed class TroopDeparture(Formation formation, Func<bool> isWanted, Action done)
{
    private bool _isRequested;

    /// <summary>The kinds of soldiers that the leader of a new rally asks for.</summary>
    public Func<ERallyUnitRecommendFlag> Wanted { get; init; } = static () => default;

    /// <summary>Called when a request has not led to a march, and the player may try again.</summary>
    public Action? Refused { get; init; }

    private Formation Formation => formation;
    private MarchPlan Plan => formation.Plan;
    private int PrimaryId => formation.Primary?.TemplateId ?? 0;
    private int SecondaryId => formation.Secondary?.TemplateId ?? 0;

    /// <summary>Whether the march is being requested, or no longer wanted.</summary>
    public bool IsBusy => _isRequested || !isWanted();

    /// <summary>
    /// Sends the troop that a new formation proposes. The task ends when the troop is on its way or cannot go. It ends earlier when the
    /// player is asked first, or when the troop joins a rally.
    /// </summary>
    public static Task SendProposed(MarchPlan plan) =>
        plan.HasLostTarget ? Task.CompletedTask : new TroopDeparture(new Formation(plan), static () => true, static () => { }).Send();

    public async Task Send()
    {
        if (IsBusy)
            return;
        if (Formation.SoldierRefusal is { } refusal)
            UIToastManager.Instance.ShowToast(refusal);
        else if (!UIItemUsePopupHelper.OpenCurrencyChargePopup(nameof(EPointType.ActionPoint), Formation.ActionPoints))
            await March();
    }

    private async Task March()
    {
        var isOpenToTroop = await TryToReachBuilding();
        if (IsBusy)
            return;
        if (!isOpenToTroop)
            done();
        else if ((Plan.Target as FieldObjectCity)?.GetMoveRefusal(Plan.TargetType) is { } closed)
        {
            closed.Show();
            done();
        }
        else if (TargetRefusal is { } refusal)
        {
            if (Plan.TargetType == ETargetType.RallyJoin)
                RallyManager.ShowJoinRefusal(refusal, Plan.RallyToJoin);
            else
                UIToastManager.Instance.ShowToast(refusal);
            done();
        }
        else if (Plan.IsActOfWar)
        {
            var departure = Task.CompletedTask;
            BuffManager.Instance.ActiveWarFrenzy(() => (departure = Depart()).Forget());
            await departure;
        }
        else if (Plan.Target is not FieldObjectGatherable)
            await Depart();
        else if (Formation.Load == 0)
            UIToastManager.Instance.ShowToast("FullOfLoadage");
        else
            await Request(NotifyGatherObjectToServer);
    }

    // Whether troops can go to the building. It may have changed hands, or lost its connection to the alliance's land, while the troop was
    // formed. If not, the player is told.
    private async Task<bool> TryToReachBuilding()
    {
        if (Plan.Target is IOccupiedBuilding occupied)
        {
            var refusal = await occupied.GetMoveRefusal(Plan.TargetType);
            refusal?.Show();
            return refusal is null;
        }
        if (Plan.Target is not FieldObjectStayableBase { FieldObjectType: EFieldObjectType.AllianceBuilding } building)
            return true;
        if (building.IsMineOrAlly())
            return Plan.TargetType != ETargetType.Stay || await building.TryToOrganizeTroopToAlliance(static () => { });
        return await building.TryToOrganizeTroopToEnemy(static () => { }, isRally: Plan.TargetType == ETargetType.Rally);
    }

    /// <summary>The toast that says why the troop cannot go to the target now; null when it can.</summary>
    [RowOf("UIToast")]
    public string? TargetRefusal =>
        Plan.TargetType switch
        {
            _ when IsShelteredByTerritory => Plan.TargetType == ETargetType.Rally
                ? "ServerError_FailedRallyStartInsideAllianceSvSTerritory"
                : "ServerError_FailedTargetInsideAllianceSvSTerritory",
            ETargetType.Rally when RallyManager.IsRallyTarget(Plan.TargetObjectId) => "FailedNotAlreadyRallyStart",
            ETargetType.Action => Plan.ChangeRefusal,
            ETargetType.RallyJoin => RallyManager.GetJoinRefusal(Plan.RallyToJoin, Formation.SoldierCount),
            _ => null,
        };

    // Whether the target is an enemy's city inside its alliance's territory. In the war of kingdoms such a city cannot be attacked.
    private bool IsShelteredByTerritory =>
        MyCharacterContextManager.Instance.InSvSServer()
        && Plan.Target is FieldObjectCity city
        && city.IsOpponentOrEnemy()
        && city.StandsOnAllianceLand();

    private Task Depart()
    {
        if (Plan.TargetType != ETargetType.RallyJoin)
            return Request(Plan.TargetType == ETargetType.Rally ? NotifyRallyToServer : RequestTroopMake);
        RallyManager.Instance.CheckRallyTime(Formation.MarchTime, () => Request(NotifyRallyJoinToServer).Forget());
        return Task.CompletedTask;
    }

    // Runs a request, but only one at a time. `request` returns true when the window can close: the troop has left, or cannot go at all.
    private async Task Request(Func<Task<bool>> request)
    {
        if (IsBusy)
            return;
        _isRequested = true;
        var isOver = false;
        try
        {
            isOver = await request();
        }
        finally
        {
            _isRequested = false;
        }
        if (!isWanted())
            return;
        if (isOver)
            done();
        else
            Refused?.Invoke();
    }

    private async Task<bool> RequestTroopMake()
    {
        var isAgainstPlayer = Plan.Target is FieldObjectCity or FieldObjectUserTroop && Plan.Target.IsOpponent();
        var reply = await FieldObjectPathUtil.RequestTroopMake(
            PrimaryId,
            SecondaryId,
            formation.GetSoldierList(),
            Plan.TargetPosition,
            Plan.TargetObjectId,
            TroopManager.Instance.ReturnOnNPCBattleEnd,
            FieldObjectPathUtil.MoveCameraToClosestPass
        );
        if (reply is null)
            return false;
        if (reply.result == EResultCS.Success)
        {
            if (isAgainstPlayer)
                ThirdPartyUtil.SendEventBattlePvp();
            return true;
        }
        UIManager.Instance.ShowServerError(reply.result);
        if (reply.result is EResultCS.FailedPassNotAttackAndRallyArea or EResultCS.FailedMaxTroopSizeExceed)
            return true;
        formation.Empty();
        return false;
    }

    private async Task<bool> NotifyGatherObjectToServer()
    {
        var condition = (Plan.Target as FieldObjectGatherable)?.DataNode?.GatherConditionNode;
        var reply = await FieldObjectPathUtil.RequestGather(Plan.TargetObjectId, FieldObjectPathUtil.MoveCameraToClosestPass);
        // If the player has closed the window meanwhile, the troop is not sent.
        if (reply is null || !isWanted())
            return false;
        if (reply.result == EResultCS.Success)
            return await RequestTroopMake();
        var research = DataContext.Tables.ResearchLevel.GetDataNode(condition?.ConditionLevelId ?? "")?.ResearchId;
        UIManager.Instance.ShowServerError(reply.result, StringTable.GetResearchNameString(research ?? "") ?? "");
        return true;
    }

    private async Task<bool> NotifyRallyToServer()
    {
        if (RallyManager.Instance.RallyReadyMinuteNode is not { } ready)
            return false;
        var reply = await FieldObjectPathUtil.RequestRallyStart(
            PrimaryId,
            SecondaryId,
            Formation.GetSoldierList(),
            Plan.TargetObjectId,
            Wanted(),
            ready.Minute,
            FieldObjectPathUtil.MoveCameraToClosestPass
        );
        return reply is not null;
    }

    private async Task<bool> NotifyRallyJoinToServer()
    {
        // The rally may have ended while the player was asked to confirm.
        if (Plan.RallyToJoin is not { } rally)
        {
            RallyManager.ShowJoinRefusal("FailedNotJoinRallyEnd", null);
            return true;
        }
        var reply = await FieldObjectPathUtil.RequestRallyJoin(
            PrimaryId,
            SecondaryId,
            Formation.GetSoldierList(),
            rally.ObjectId,
            rally.GetWorldPosition(),
            FieldObjectPathUtil.MoveCameraToClosestPass
        );
        if (reply is { result: not EResultCS.Success })
            UIManager.Instance.ShowServerError(reply.result);
        return reply is not null;
    }
}
