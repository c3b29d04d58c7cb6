namespace Verdanth;

/// <summary>The scrolling part of the troop bar. A troop whose icon is dragged out of the bar to the left is grabbed on the map.</summary>
public sealed class TroopBarScroll : ScrollView
{
    // How far the finger must go beyond the bar's left edge to grab the troop, in pixels.
    private const float LeaveDistance = 10;

    private UITroopIcon? _dragged;

    // True when the rest of the drag no longer scrolls the bar.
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
