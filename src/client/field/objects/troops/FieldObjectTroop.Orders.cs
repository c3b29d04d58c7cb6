using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What the player can tell a troop to do, and how it takes touches.</summary>
public abstract partial class FieldObjectTroop
{
    public Signal OnHoldRequested { get; } = new();

    /// <summary>Its side has won a stage of the adventure: everybody raises the weapon.</summary>
    public Signal OnStageWon { get; } = new();
    public Signal<Vector2> OnMoveRequested { get; } = new();

    /// <summary>Several of its kind can be selected together.</summary>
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

    /// <summary>Stops it where it is.</summary>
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

    /// <summary>Where it stayed when it was selected: that place is selected for it. Else null.</summary>
    public FieldObjectCommon? SelectedPlace { get; private set; }

    /// <summary>What stays somewhere leaves the selection to that place.</summary>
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
        // It may have left by now.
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
