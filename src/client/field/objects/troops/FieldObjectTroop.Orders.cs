using System.Numerics;

namespace Verdanth;

/// <summary>Orders that the player can give to a troop, and how the troop reacts to touches.</summary>
public abstract partial class FieldObjectTroop
{
    public Signal OnHoldRequested { get; } = new();

    /// <summary>Raised when the troop's side has won a stage of the adventure, so that its figures raise their weapons.</summary>
    public Signal OnStageWon { get; } = new();
    public Signal<Vector2> OnMoveRequested { get; } = new();

    /// <summary>Whether the troop can be selected together with others.</summary>
    public virtual bool IsMultiSelectable() => false;

    public void RequestMove(IFieldObject target, Action<SC_FAILED_CALC_PATH>? onFailure = null)
    {
        if (
            target.GetObjectId() == ObjectId
            || !StayingInfo.CanMove
            || target.GetObjectType() is EFieldObjectType.Scout or EFieldObjectType.AssistCarriage
        )
            return;
        if (target is FieldObjectCity city && city.IsSvSSameKingdomOpponent() && city.StandsOnAllianceLand())
        {
            FieldGame.Current.ShowToast("ServerError_FailedTargetInsideAllianceSvSTerritory");
            return;
        }
        SendMove(target.GetObjectId(), target.GetWorldPosition(), onFailure);
        if (target.GetObjectType() is EFieldObjectType.City or EFieldObjectType.UserTroop && target.IsOpponent())
            ThirdPartyUtil.SendEventBattlePvp();
    }

    public void RequestMove(Vector2 position, Action<SC_FAILED_CALC_PATH>? onFailure = null) => SendMove(0, position, onFailure);

    /// <summary>Orders the troop to stop where it is.</summary>
    public void RequestHold()
    {
        NetworkManager.Instance.SendToServer(new CS_TROOP_STOP { objectId = ObjectId });
        OnHoldRequested.Raise();
    }

    public virtual void RequestMoveToHome()
    {
        if (MyCharacterContextManager.Instance.MyCityData is { } home)
            RequestMove(home);
    }

    public override void OnDropTo(Vector2 worldPosition)
    {
        base.OnDropTo(worldPosition);
        if (CurrentTroopState == TroopState.Defeating)
            FieldGame.Current.ShowToast("FailedOrderInDefeatUnit");
        else if (StayingInfo.CanMove && !(IsStay && RallyManager.IsJoinedRally(ObjectId)))
        {
            IndicatorManager.Instance.PlayEffect(null, worldPosition);
            RequestMove(worldPosition);
        }
    }

    /// <summary>The object that was selected instead of the troop, because the troop stays in it. Null otherwise.</summary>
    public FieldObjectCommon? SelectedPlace { get; private set; }

    /// <summary>Selects the troop, or the object in which it stays.</summary>
    public override IInputProcessable OnSelect2(Vector2 screenPosition)
    {
        SelectedPlace = IsStay ? FieldObjectContextManager.Instance.GetFieldObject(StayingInfo.StayAt) : null;
        if (SelectedPlace is not null)
            return SelectedPlace.OnSelect2(screenPosition);
        TroopManager.Instance.SelectTroop(this);
        return this;
    }

    public override void OnDeselect()
    {
        base.OnDeselect();
        // Deselects the object that was selected instead of the troop, even if the troop has left it meanwhile.
        var place = SelectedPlace;
        SelectedPlace = null;
        place?.OnDeselect();
        TroopManager.Instance.DeselectTroop(this);
    }

    public override bool IsTroop => true;

    public override bool IsCancellableSelectionWhenTouchBegin() => false;

    public override bool IsSelectCandidatable() => base.IsSelectCandidatable() && IsFieldView;

    private void SendMove(long targetId, Vector2 position, Action<SC_FAILED_CALC_PATH>? onFailure)
    {
        FieldObjectPathUtil.RequestMove(
            ObjectId,
            targetId,
            position,
            TroopManager.Instance.ReturnOnNPCBattleEnd,
            onFailure ?? FieldObjectPathUtil.ShowErrorToastMessage
        );
        OnMoveRequested.Raise(position);
    }
}
