using System.Numerics;

namespace Verdanth;

/// <summary>
/// How a player's troop reacts to touches. The player's own troops can be dragged and sent, and other players' troops are targets.
/// </summary>
public sealed partial class FieldObjectUserTroop
{
    // When several troops are sent to another troop of the player or an ally, each goes to a random position near it. On each axis, that
    // position is at most this many map units away from that troop.
    private const float MaxOffset = 8;

    private FieldObjectCommon? PlaceOfStay => IsStay ? FieldObjectContextManager.Instance.GetFieldObject(StayingInfo.StayAt) : null;

    public override bool IsGrabbableAtBeginTouch() => !IsStay && this.IsMine();

    public override bool IsGrabbableAtLongpressed() => IsStay && IsFieldView && this.IsMine();

    public override bool IsReleaseGrabWhenTargetingByCamera() => false;

    public override bool CanGrab() => StayingInfo.CanMove && this.IsMine();

    public override bool IsDroppable() => true;

    public override bool IsCancelSelectionOnDblTouch() => !this.IsMine();

    public override bool CanSelectAtGrabbed() => !IsStay && this.IsMine();

    public override bool CanDblTouch() => !IsStay && this.IsMine();

    public override bool IsMultiSelectTarget() => !IsDefeated && this.IsOpponentOrEnemy();

    public override bool IsMultiSelectable() =>
        CurrentTroopState != TroopState.Defeating && !RallyManager.IsJoinedRally(ObjectId) && this.IsMine();

    public override bool IsSelectCandidatable() => FieldGame.Current.CanControlMyTroop && base.IsSelectCandidatable();

    public override IReadOnlyList<IInputProcessable> GetTroopsToSelectWith() => TroopManager.Instance.GetTroopsWithinFrustum(this);

    public override bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) =>
        CurrentTroopState != TroopState.Defeating && (IsStay ? PlaceOfStay?.IsDropTargetable(grab) ?? false : base.IsDropTargetable(grab));

    // The marker around a troop is smaller than the circle that can be touched, since the figures don't fill that circle.
    public override float GetVisualRadius() =>
        PlaceOfStay?.GetVisualRadius() ?? base.GetVisualRadius() * TroopResource.Instance.ScaleFactorForTroopsTouch;

    public override void OnGrab()
    {
        if (!this.IsMine())
            return;
        base.OnGrab();
        TroopManager.Instance.GrabTroop(this);
    }

    public override void OnReleaseGrab()
    {
        base.OnReleaseGrab();
        TroopManager.Instance.ReleaseGrabTroop(this);
    }

    protected internal override bool OnDropInner(IReadOnlyList<IInputVisualizableProxy> grab)
    {
        if (PlaceOfStay is { } place && this.IsMine())
            place.OnDropInner(grab);
        else if (grab.FirstOrDefault() is not FieldObjectUserTroop)
            MarchHere(ETargetType.Action);
        else if (!this.IsMineOrAlly())
            SendTroops(grab);
        else
        {
            foreach (var troop in grab)
                troop.OnDropTo(grab.Count > 1 ? GetWorldPosition() + RandomOffset() : GetWorldPosition());
        }
        return true;
    }

    // Returns a random offset, so that several troops that are sent to the same target don't stand on the same point.
    private static Vector2 RandomOffset() => new(Chance.Between(-MaxOffset, MaxOffset), Chance.Between(-MaxOffset, MaxOffset));
}
