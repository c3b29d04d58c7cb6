using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The formation window's last step: the target is checked once more, and the troop is sent, or stored for an adventure.</summary>
public sealed partial class UIOrganizeTroopPopup
{
    [Required]
    private UIORVEKButton _btnMarch = null!,
        _btnConfirm = null!;

    /// <summary>The kinds of soldiers that the leader of a rally asks for.</summary>
    private Map<ERallyUnitRecommendFlag, Toggle> _unitCategoryToggles = [];

    // The formation whose request is out.
    private Formation? _requested;

    private MarchPlan Plan => Formation.Plan;
    private int PrimaryId => Formation.Primary?.TemplateId ?? 0;
    private int SecondaryId => Formation.Secondary?.TemplateId ?? 0;
    private bool IsBusy => IsClosingOrClosed || _requested == Formation;

    private void BindSending()
    {
        _btnMarch.Owner.Active = Formation.Slot is null;
        _btnConfirm.Owner.Active = Formation.Slot is not null;
        _btnMarch.OnClick.Listen(_disposables, OnMarchTroopClicked);
        _btnConfirm.OnClick.Listen(_disposables, OnConfirmClicked);
        foreach (var toggle in _unitCategoryToggles.Values)
            toggle.SetQuietly(true);
    }

    public void OnMarchTroopClicked()
    {
        // The tutorial makes its troop by itself.
        if (ForcedTutorialManager.IsLeading)
        {
            Close();
            return;
        }
        if (IsBusy)
            return;
        if (Formation.SoldierRefusal is { } refusal)
            UIToastManager.Instance.ShowToast(refusal);
        else if (!UIItemUsePopupHelper.OpenCurrencyChargePopup(nameof(EPointType.ActionPoint), Formation.ActionPoints))
            March().Forget();
    }

    private async Task March()
    {
        var formation = Formation;
        var isOpenToTroop = await TryToReachBuilding();
        if (IsBusy || formation != Formation)
            return;
        if (!isOpenToTroop)
            Close();
        else if ((Plan.Target as FieldObjectCity)?.GetMoveRefusal(Plan.TargetType) is { } closed)
        {
            closed.Show();
            Close();
        }
        else if (TargetRefusal is { } refusal)
        {
            if (Plan.TargetType == ETargetType.RallyJoin)
                RallyManager.ShowJoinRefusal(refusal, Plan.RallyToJoin);
            else
                UIToastManager.Instance.ShowToast(refusal);
            Close();
        }
        else if (BuffManager.Instance.NeedActiveWarFrenzyBuff(Plan.TargetObjectId))
            BuffManager.Instance.ActiveWarFrenzy(Depart);
        else if (Plan.Target is not FieldObjectGatherable)
            Depart();
        else if (Formation.Load == 0)
            UIToastManager.Instance.ShowToast("FullOfLoadage");
        else
            Request(NotifyGatherObjectToServer).Forget();
    }

    private void OnConfirmClicked()
    {
        if (IsBusy)
            return;
        if (Formation.SoldierRefusal is { } refusal)
        {
            UIToastManager.Instance.ShowToast(refusal);
            return;
        }
        var soldiers = Formation.GetSoldierList().Where(static group => group.amount > 0);
        Formation.Slot?.SetTroop(
            PrimaryId,
            SecondaryId,
            soldiers.ToDictionary(static group => group.templateId, static group => group.amount)
        );
        Close();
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
    private string? TargetRefusal =>
        Plan.TargetType switch
        {
            _ when IsShelteredByTerritory => Plan.TargetType == ETargetType.Rally
                ? "ServerError_FailedRallyStartInsideAllianceSvSTerritory"
                : "ServerError_FailedTargetInsideAllianceSvSTerritory",
            ETargetType.Rally when RallyManager.IsRallyTarget(Plan.TargetObjectId) => "FailedNotAlreadyRallyStart",
            ETargetType.RallyJoin => RallyManager.GetJoinRefusal(Plan.RallyToJoin, Formation.SoldierCount),
            _ => null,
        };

    // In the war of kingdoms a city is safe inside its alliance's land.
    private bool IsShelteredByTerritory =>
        MyCharacterContextManager.Instance.InSvSServer()
        && Plan.Target is FieldObjectCity city
        && city.IsOpponentOrEnemy()
        && city.StandsOnAllianceLand();

    private void Depart()
    {
        if (Plan.TargetType == ETargetType.RallyJoin)
            RallyManager.Instance.CheckRallyTime(GetTimeToRally(), () => Request(NotifyRallyJoinToServer).Forget());
        else
            Request(Plan.TargetType == ETargetType.Rally ? NotifyRallyToServer : RequestTroopMake).Forget();
    }

    /// <summary>One request at a time. It answers whether the window has done its work, which then closes.</summary>
    private async Task Request(Func<Task<bool>> request)
    {
        if (IsBusy)
            return;
        var formation = Formation;
        _requested = formation;
        try
        {
            if (await request() && formation == Formation)
                Close();
        }
        finally
        {
            _requested = null;
        }
    }

    private async Task<bool> RequestTroopMake()
    {
        var formation = Formation;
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
        var formation = Formation;
        var condition = (Plan.Target as FieldObjectGatherable)?.DataNode?.GatherConditionNode;
        var reply = await FieldObjectPathUtil.RequestGather(Plan.TargetObjectId, FieldObjectPathUtil.MoveCameraToClosestPass);
        // Who has closed the window meanwhile does not want to march.
        if (reply is null || IsClosingOrClosed || formation != Formation)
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
        var wanted = _unitCategoryToggles
            .Where(static one => one.Value.IsOn)
            .Aggregate(default(ERallyUnitRecommendFlag), static (all, one) => all | one.Key);
        var reply = await FieldObjectPathUtil.RequestRallyStart(
            PrimaryId,
            SecondaryId,
            Formation.GetSoldierList(),
            Plan.TargetObjectId,
            wanted,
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

    // Straight to the leader's city, at the pace of the slowest who go.
    private TimeSpan GetTimeToRally()
    {
        var meeting = Plan.RallyToJoin?.LeaderCity.GetWorldPosition() ?? Plan.TargetPosition;
        var kinds = Formation.Rows.Where(static row => row.CurrentAmount > 0).Select(static row => row.Soldier.TemplateId);
        return FieldObjectTimeUtil.GetEstimatedArrivalTime(kinds, MyCharacterContextManager.Instance.CityPosition, meeting);
    }

    /// <summary>For the tutorial to point at.</summary>
    public UIORVEKButton MarchButton => _btnMarch;
}
