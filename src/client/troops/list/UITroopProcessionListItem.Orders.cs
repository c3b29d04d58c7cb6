using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The row's buttons: march, form a new troop, start or join a rally.</summary>
public sealed partial class UITroopProcessionListItem
{
    [Required]
    private UIORVEKButton _btnRow = null!,
        _btnDetailInfo = null!,
        _btnOrganizeTroop = null!,
        _btnMarchAsProposed = null!,
        _btnMarchOrGather = null!,
        _btnRally = null!;

    /// <summary>A rally's waiting times, in the order of their rows.</summary>
    [Required]
    private UITab _tabRally = null!;

    private void BindButtons()
    {
        _btnRow.OnClick.Listen(_bound, OnRowClicked);
        _btnDetailInfo.OnClick.Listen(_bound, ToggleDetail);
        _btnOrganizeTroop.OnClick.Listen(_bound, () => Organize());
        _btnMarchAsProposed.OnClick.Listen(_bound, MarchAsProposed);
        _btnMarchOrGather.OnClick.Listen(_bound, OnMarchOrGatherClicked);
        _btnRally.OnClick.Listen(_bound, () => OnRallyClicked().Forget());
        if (_target.Type != ETargetType.Rally)
            return;
        var times = DataContext.Tables.RallyBasic.RallyReadyMinuteList.OrderBy(static row => row.Order).ToList();
        _tabRally
            .FindAllBelow<UITabItem>()
            .ShowEach(times, static (tab, row) => tab.Text = StringUtil.FormatUI("RallyMinutes", row.Minute));
        foreach (var tab in _tabRally.FindAllBelow<UITabItem>())
            tab.SetText(tab.Text);
    }

    // A new troop that is unfolded already is put together.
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
        _btnMarchOrGather.Text = StringTable.GetUIString(caption) ?? "";
    }

    private (EUIButtonState State, string Caption) GetMarchButton(FieldObjectUserTroop troop)
    {
        if (RallyManager.IsJoinedRally(troop.ObjectId))
            return (EUIButtonState.Dimmed, "AnotherRallyJoin");
        if (IsStationedThere(troop))
            return (EUIButtonState.Dimmed, "TroopStation");
        if (IsFull(troop) || IsStationFull(troop))
            return (EUIButtonState.Dimmed, "March");
        if (_target.RallyToJoin is { } rally && rally.Room < troop.CurrentSoldierCount)
            return (EUIButtonState.Dimmed, "RallyTroopUnitOver");
        if (_target.Type == ETargetType.RallyJoin && RallyManager.GetJoinRefusal(_target.RallyToJoin, 0) is not null)
            return (EUIButtonState.Dimmed, "March");
        return (EUIButtonState.Normal, "March");
    }

    private bool IsFull(FieldObjectUserTroop troop) =>
        _target is { Type: ETargetType.Action, Object: FieldObjectGatherable { CanGather: true } point } && troop.IsFullFor(point);

    private bool IsStationedThere(FieldObjectUserTroop troop) =>
        _target.Type == ETargetType.Stay && (troop.StayingInfo.StayAt == _target.ObjectId || troop.MoveTargetObjectId == _target.ObjectId);

    private bool IsStationFull(FieldObjectUserTroop troop) => RoomInStation < troop.TotalSoldierCount;

    // Null where any number may stay, and for marches of other kinds.
    private long? RoomInStation =>
        _target is { Type: ETargetType.Stay, Object: IFieldObjectStayable place } ? AllianceUtil.GetRoom(_target.Station, place) : null;

    private void OnMarchOrGatherClicked()
    {
        if (UserTroop is not { } troop)
            return;
        // The tutorial moves its troop by itself.
        if (ForcedTutorialManager.IsLeading)
            Acted?.Invoke();
        // The player may choose another troop.
        else if (RallyManager.IsJoinedRally(troop.ObjectId))
            UIToastManager.Instance.ShowToast("Fail_TroopInRally");
        else if (IsStationedThere(troop))
            FieldGame.Current.ShowToast("FailedStation_AlreadyStationed");
        else if (IsStationFull(troop))
            UIToastManager.Instance.ShowToastFormat("MaxTroopSizeExceed", (RoomInStation ?? 0).ToThousandSeperated());
        else if (_target.Type == ETargetType.RallyJoin)
            JoinRally(troop);
        else if (GetRefusal(troop) is { } toast)
            Refuse(toast);
        else if (_target.Type == ETargetType.Stay && _target.Object?.IsMineOrAlly() != true)
            Acted?.Invoke();
        else
            Send(troop);
    }

    /// <summary>The toast that says why the troop cannot attack or gather there; null when it can.</summary>
    private string? GetRefusal(FieldObjectUserTroop troop)
    {
        if (_target is not { Type: ETargetType.Action, Object: { } target })
            return null;
        if (IsFull(troop))
            return "FullOfLoadage";
        if (_target.IsGone)
            return "FailedNotAttackObjectDisappear";

        // A stranger who begins to fight the player's side meanwhile is the same target as before.
        var now = target.GetRelationship();
        var isStillHostile = now >= ERelationship.Opponent && _target.Relationship >= ERelationship.Opponent;
        if (now == ERelationship.None || isStillHostile || now != ERelationship.Ally && now == _target.Relationship)
            return null;
        var isOccupied = target.GetObjectType() is EFieldObjectType.Crack or EFieldObjectType.Pass or EFieldObjectType.LokiSanctuary;
        return isOccupied ? "FailedAttackAndRallyTargetAlly" : "Fail_AllianceAttack";
    }

    private void Refuse([RowOf("UIToast")] string toast)
    {
        FieldGame.Current.ShowToast(toast);
        Acted?.Invoke();
    }

    private void Send(FieldObjectUserTroop troop)
    {
        var (target, troopId) = (_target, troop.ObjectId);
        target.AskWarFrenzy(() =>
        {
            if (!troop.IsStill(troopId) || target.IsGone)
                return;
            if (target.Object is null)
                troop.RequestMove(target.Position);
            else
                troop.ProcessRequestMoveWithConditionCheck(target.Object);
            Report(target);
        });
    }

    // The row may belong to another list by now.
    private void Report(MarchTarget target)
    {
        if (ReferenceEquals(_target, target))
            Acted?.Invoke();
    }

    private void Organize()
    {
        var target = _target;
        MyCharacterContextManager.Instance.MyCityData?.MarchToTarget(
            target.Destination,
            target.Object,
            target.Type,
            target.Station,
            () => Report(target)
        );
    }

    // The list goes at once: it would offer the new troop as soon as that is there, before the server's answer.
    private void MarchAsProposed()
    {
        var target = _target;
        MyCharacterContextManager.Instance.MyCityData?.MarchToTarget(
            target.Destination,
            target.Object,
            target.Type,
            target.Station,
            asProposed: true
        );
        Report(target);
    }

    private void JoinRally(FieldObjectUserTroop troop)
    {
        var (target, troopId, time) = (_target, troop.ObjectId, _latestEstimatedArrivalTime);
        var rally = _target.RallyToJoin;
        var refusal = RallyManager.GetJoinRefusal(rally, troop.CurrentSoldierCount);
        if (refusal is not null)
            RallyManager.ShowJoinRefusal(refusal, rally);
        if (
            refusal is not null
            || UIItemUsePopupHelper.OpenCurrencyChargePopup(
                "ActionPoint",
                troop.CalcCorrectNeedActionPoint(target.Object as INeedActionPoint)
            )
        )
        {
            Report(target);
            return;
        }
        target.AskWarFrenzy(() => RallyManager.Instance.CheckRallyTime(time, Join));

        void Join()
        {
            FieldObjectRallyTroop.JoinRally(rally!.ObjectId, troopId).Forget();
            Report(target);
        }
    }

    private async Task OnRallyClicked()
    {
        var target = _target;
        var order = _tabRally.GetSelectedItemIndex() + 1;
        if (
            target.Object is null
            || Array.Find(DataContext.Tables.RallyBasic.RallyReadyMinuteList, row => row.Order == order) is not { } wait
        )
            return;
        if (target.IsGone)
        {
            Refuse("FailedNotRallyObjectDisappear");
            return;
        }
        if (RallyManager.GetRefusalToast(RallyManager.Instance.CheckForStartRally(target.ObjectId)) is { } refusal)
        {
            Refuse(refusal);
            return;
        }
        if (target.Object is FieldObjectStayableBase place && !await place.TryToOrganizeTroopToEnemy(static () => { }, isRally: true))
        {
            Report(target);
            return;
        }
        if (!ReferenceEquals(_target, target))
            return;
        RallyManager.Instance.RallyReadyMinuteNode = wait;
        Organize();
    }
}
