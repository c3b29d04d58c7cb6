using Engine;

namespace Verdanth;

/// <summary>The scrolling part of the troop bar. A troop that is pulled out of it to the left is taken up on the map.</summary>
public sealed class TroopBarScroll : ScrollView
{
    // Pixels beyond the bar's left edge.
    private const float LeaveDistance = 10;

    private UITroopIcon? _dragged;

    // The rest of this gesture is not the bar's.
    private bool _dragFocusLoose;

    public override void OnBeginDrag(Finger finger)
    {
        _dragged = FindAllBelow<UITroopIcon>().Find(icon => icon.IsActive && icon.Owner.MakeRect().Contains(finger.Start));
        _dragFocusLoose = _dragged?.FieldObjectTroop is not (null or FieldObjectUserTroop);
        if (!_dragFocusLoose)
            base.OnBeginDrag(finger);
    }

    public override void OnDrag(Finger finger)
    {
        if (_dragFocusLoose)
            return;
        if (finger.Point.X + LeaveDistance >= Owner.MakeRect().OnScreen.X)
        {
            base.OnDrag(finger);
            return;
        }
        if (_dragged?.FieldObjectTroop is not { } troop || !TroopManager.Instance.IsMyTroop(troop.ObjectId))
            return;
        _dragFocusLoose = true;
        EndDrag();
        FieldObjectTouchManager.Instance.GrabFieldTroops([troop]);
    }
}
