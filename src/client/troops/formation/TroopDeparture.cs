using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The last step of a march: the target is checked once more, and the formed troop is sent. The formation window does so, and the march list
/// with the troop that it proposes.
/// </summary>
/// <param name="isWanted">The player has not turned away meanwhile.</param>
/// <param name="done">The troop is on its way, or cannot go there at all.</param>
public sealed class TroopDeparture(Formation formation, Func<bool> isWanted, Action done)
{
    private bool _isRequested;

    /// <summary>The kinds of soldiers that the leader of a rally asks for.</summary>
    public Func<ERallyUnitRecommendFlag> Wanted { get; init; } = static () => default;

    private Formation Formation => formation;
    private MarchPlan Plan => formation.Plan;
    private int PrimaryId => formation.Primary?.TemplateId ?? 0;
    private int SecondaryId => formation.Secondary?.TemplateId ?? 0;
    private bool IsBusy => _isRequested || !isWanted();

    /// <summary>Sends a troop as it is proposed. Ends when it is on its way, or the player has been told why it is not.</summary>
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

    // A building may have changed hands, or lost its land, while the troop was formed. Tells the player if not.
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

    /// <summary>The toast that says why this troop cannot go there now; null when it can.</summary>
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

    // In the war of kingdoms a city is safe inside its alliance's land.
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

    /// <summary>One request at a time. It answers whether the march is settled.</summary>
    private async Task Request(Func<Task<bool>> request)
    {
        if (IsBusy)
            return;
        _isRequested = true;
        try
        {
            if (await request() && isWanted())
                done();
        }
        finally
        {
            _isRequested = false;
        }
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
        // Who has closed the window meanwhile does not want to march.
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
        // It may have ended while the player was asked.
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
