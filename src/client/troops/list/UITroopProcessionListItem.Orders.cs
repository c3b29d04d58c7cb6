using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The buttons of a row: march, form a new troop, start or join a rally.</summary>
public sealed partial class UITroopProcessionListItem
{
    [Required]
    private UIORVEKButton _btnRow,
        _btnDetailInfo,
        _btnOrganizeTroop,
        _btnMarchAsProposed,
        _btnMarchOrGather,
        _btnRally;

    // The times that a new rally can wait for its members, in the order of the table's rows.
    [Required]
    private UITab _tabRally;

    private void BindButtons()
    {
        _btnRow.OnClick.Listen(_bound, OnRowClicked);
        _btnDetailInfo.OnClick.Listen(_bound, ToggleDetail);
        _btnOrganizeTroop.OnClick.Listen(_bound, () => Organize());
        _btnMarchAsProposed.OnClick.Listen(_bound, MarchAsProposed);
        _btnMarchOrGather.OnClick.Listen(_bound, OnMarchOrGatherClicked);
        _btnRally.OnClick.Listen(_bound, () => OnRallyClicked().Forget());
        if (_plan.TargetType != ETargetType.Rally)
            return;
        var times = DataContext.Tables.RallyBasic.RallyReadyMinuteList.OrderBy(static row => row.Order).ToList();
        _tabRally
            .FindAllBelow<UITabItem>()
            .ShowEach(times, static (tab, row) => tab.Text = StringUtil.FormatUI("RallyMinutes", row.Minute));
        foreach (var tab in _tabRally.FindAllBelow<UITabItem>())
            tab.SetText(tab.Text);
    }

    // Unfolds the row. If it is the row of a new troop and unfolded already, opens the formation window.
    private void OnRowClicked()
    {
        if (_isUnfolded && GetPanelIndex() == EPanelIndex.NewTroop)
            Organize();
        else
            Clicked?.Invoke();
    }

    private void ToggleDetail()
    {
        _isShowDetail = !_isShowDetail;
        UpdateProperty();
    }

    private void UpdateButtons(FieldObjectUserTroop troop)
    {
        var (state, caption) = GetMarchButton(troop);
        _btnMarchOrGather.State = state;
        _btnMarchOrGather.Text = StringTable.GetUIString(caption);
    }

    private (EUIButtonState State, string Caption) GetMarchButton(FieldObjectUserTroop troop)
    {
        if (RallyManager.IsJoinedRally(troop.ObjectId))
            return (EUIButtonState.Dimmed, "AnotherRallyJoin");
        if (IsStationedThere(troop))
            return (EUIButtonState.Dimmed, "TroopStation");
        if (IsFull(troop) || IsStationFull(troop))
            return (EUIButtonState.Dimmed, "March");
        if (_plan.RallyToJoin is { } rally && rally.Room < troop.CurrentSoldierCount)
            return (EUIButtonState.Dimmed, "RallyTroopUnitOver");
        if (_plan.TargetType == ETargetType.RallyJoin && RallyManager.GetJoinRefusal(_plan.RallyToJoin, 0) is not null)
            return (EUIButtonState.Dimmed, "March");
        return (EUIButtonState.Normal, "March");
    }

    private bool IsFull(FieldObjectUserTroop troop) =>
        _plan is { TargetType: ETargetType.Action, Target: FieldObjectGatherable { CanGather: true } point } && troop.IsFullFor(point);

    private bool IsStationedThere(FieldObjectUserTroop troop) =>
        _plan.TargetType == ETargetType.Stay
        && (troop.StayingInfo.StayAt == _plan.TargetObjectId || troop.MoveTargetObjectId == _plan.TargetObjectId);

    private bool IsStationFull(FieldObjectUserTroop troop) => RoomInStation < troop.TotalSoldierCount;

    // How many more soldiers the target takes as a station; null when any number may stay, and for other kinds of marches.
    private long? RoomInStation =>
        _plan is { TargetType: ETargetType.Stay, Target: IFieldObjectStayable place } ? AllianceUtil.GetRoom(_plan.Station, place) : null;

    private void OnMarchOrGatherClicked()
    {
        if (UserTroop is not { } troop)
            return;
        // The tutorial sends its troop by itself.
        if (ForcedTutorialManager.IsLeading)
            Acted?.Invoke();
        // The list stays open, so that the player can choose another troop.
        else if (RallyManager.IsJoinedRally(troop.ObjectId))
            UIToastManager.Instance.ShowToast("Fail_TroopInRally");
        else if (IsStationedThere(troop))
            FieldGame.Current.ShowToast("FailedStation_AlreadyStationed");
        else if (IsStationFull(troop))
            UIToastManager.Instance.ShowToastFormat("MaxTroopSizeExceed", (RoomInStation ?? 0).ToThousandSeperated());
        else if (_plan.TargetType == ETargetType.RallyJoin)
            JoinRally(troop);
        else if (GetRefusal(troop) is { } toast)
            Refuse(toast);
        else if (_plan.TargetType == ETargetType.Stay && _plan.Target?.IsMineOrAlly() != true)
            Acted?.Invoke();
        else
            Send(troop);
    }

    // Returns the toast that says why the troop cannot attack the target or gather there; null when it can.
    private string? GetRefusal(FieldObjectUserTroop troop)
    {
        if (IsFull(troop))
            return "FullOfLoadage";
        return _plan is { TargetType: ETargetType.Action, HasLostTarget: true } ? "FailedNotAttackObjectDisappear" : _plan.ChangeRefusal;
    }

    private void Refuse([RowOf("UIToast")] string toast)
    {
        FieldGame.Current.ShowToast(toast);
        Acted?.Invoke();
    }

    private void Send(FieldObjectUserTroop troop)
    {
        var (plan, troopId) = (_plan, troop.ObjectId);
        plan.AskWarFrenzy(() =>
        {
            if (!troop.IsStill(troopId) || plan.HasLostTarget)
                return;
            if (plan.Target is null)
                troop.RequestMove(plan.TargetPosition);
            else
                troop.ProcessRequestMoveWithConditionCheck(plan.Target);
            Report(plan);
        });
    }

    // Lets the march list close once the row's order was sent, refused or given up. Does nothing if the row shows another target by now.
    private void Report(MarchPlan plan)
    {
        if (ReferenceEquals(_plan, plan))
            Acted?.Invoke();
    }

    private void Organize()
    {
        var plan = _plan;
        MyCharacterContextManager.Instance.MyCityData?.MarchToTarget(plan, () => Report(plan));
    }

    // Sends the new troop as it is proposed, and closes the list at once. Otherwise the list would already offer that troop while the
    // server's answer is still on its way.
    private void MarchAsProposed()
    {
        var plan = _plan;
        MyCharacterContextManager.Instance.MyCityData?.MarchToTarget(plan with { IsAsProposed = true });
        Report(plan);
    }

    private void JoinRally(FieldObjectUserTroop troop)
    {
        var (plan, troopId, time) = (_plan, troop.ObjectId, _latestEstimatedArrivalTime);
        var rally = _plan.RallyToJoin;
        var refusal = RallyManager.GetJoinRefusal(rally, troop.CurrentSoldierCount);
        if (refusal is not null)
            RallyManager.ShowJoinRefusal(refusal, rally);
        if (
            refusal is not null
            || UIItemUsePopupHelper.OpenCurrencyChargePopup(
                "ActionPoint",
                troop.CalcCorrectNeedActionPoint(plan.Target as INeedActionPoint)
            )
        )
        {
            Report(plan);
            return;
        }
        plan.AskWarFrenzy(() => RallyManager.Instance.CheckRallyTime(time, Join));

        void Join()
        {
            FieldObjectRallyTroop.JoinRally(rally!.ObjectId, troopId).Forget();
            Report(plan);
        }
    }

    private async Task OnRallyClicked()
    {
        var plan = _plan;
        var order = _tabRally.GetSelectedItemIndex() + 1;
        if (
            plan.TargetObjectId == 0
            || Array.Find(DataContext.Tables.RallyBasic.RallyReadyMinuteList, row => row.Order == order) is not { } wait
        )
            return;
        if (plan.HasLostTarget)
        {
            Refuse("FailedNotRallyObjectDisappear");
            return;
        }
        if (RallyManager.Instance.GetStartRefusal(plan.TargetObjectId) is { } refusal)
        {
            refusal.Show();
            Acted?.Invoke();
            return;
        }
        if (plan.Target is FieldObjectStayableBase place && !await place.TryToOrganizeTroopToEnemy(static () => { }, isRally: true))
        {
            Report(plan);
            return;
        }
        if (!ReferenceEquals(_plan, plan))
            return;
        RallyManager.Instance.RallyReadyMinuteNode = wait;
        Organize();
    }
}
