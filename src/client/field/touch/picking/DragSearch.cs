using System.Numerics;

namespace Verdanth;

/// <summary>
/// What a drop would do now. `Target` is the object under the finger, or the finger's own position over open ground. `Distance` leads from
/// the held object to the target, in map units; it is null when several troops are held.
/// </summary>
public readonly record struct DragIndicator(IInputVisualizableProxy Target, long? Distance);

/// <summary>Finds the target under the finger while objects are dragged, and draws lines from the dragged objects to the target.</summary>
internal sealed class DragSearch
{
    private bool _shownGrabCancelNotifier,
        _hasStartedDrag;

    /// <summary>The object under the finger, even if the held objects could not be dropped on it; null over open ground.</summary>
    public IInputProcessable? DropTarget { get; private set; }

    /// <summary>
    /// Whether the object under the finger accepts the held objects. If so, the map does not scroll at the screen's edge, so that the
    /// target stays under the finger.
    /// </summary>
    public bool HasTaker { get; private set; }

    private static FieldObjectTouchManager Manager => FieldObjectTouchManager.Instance;

    public void Begin() => (_shownGrabCancelNotifier, _hasStartedDrag, DropTarget, HasTaker) = (false, false, null, false);

    public void StartDrag() => _hasStartedDrag = true;

    public void Forget() => DropTarget = null;

    /// <summary>Shows once, after a while of dragging, how the drag can be cancelled.</summary>
    public void HandleGrabNotifier(IReadOnlyList<IInputProcessable> held, float activeTime)
    {
        if (
            _shownGrabCancelNotifier
            || !_hasStartedDrag
            || activeTime < InputStatics.GrabCancelNotifyDelay
            || !held.Any(static one => one.ShowGrabCancelNotifier())
        )
            return;
        _shownGrabCancelNotifier = true;
        FieldObjectTouchManager.ShowGrabCancelNotifier();
    }

    public void Update(Vector2 screenTouchPosition, IInputProcessable lead, IReadOnlyList<IInputProcessable> held)
    {
        var point = MathUtil.SwizzleXY(CameraManager.Instance.ScreenToFieldPoint(screenTouchPosition));
        Manager.FieldInputGrabbableProxy.UpdatePosition(point);
        var found = Manager.GetDropTarget(screenTouchPosition, point);
        if (DropTarget != found)
            DropTarget?.OnDroppingTargetOut();
        DropTarget = found;

        var takes = HasTaker = found?.IsDropTargetable(held) == true;
        if (takes)
            found!.OnDroppingTargetIn(held);
        IInputVisualizableProxy end = takes ? found! : Manager.FieldInputGrabbableProxy;
        foreach (var one in held)
            SpatialUIManager.Instance.ShowPathPreview(one, end);

        if (takes || found is null && held.Any(static one => one.ShowPathPreviewWhenDropTargetNull()))
            Manager.ShowDragIndicator(
                new DragIndicator(end, held.Count == 1 ? (long)Vector2.Distance(lead.GetWorldPosition(), end.GetWorldPosition()) : null)
            );
        else
            Manager.ShowDragIndicator(null);
    }

    /// <summary>Removes the lines at the end of a drag. `DropTarget` stays known for the drop.</summary>
    public void Hide(IReadOnlyList<IInputProcessable> held)
    {
        DropTarget?.OnDroppingTargetOut();
        foreach (var one in held)
            SpatialUIManager.Instance.ClearPathPreview(one);

        Manager.ShowDragIndicator(null);
        if (_shownGrabCancelNotifier)
            UIToastManager.Instance.CloseToast("DragCancel");
    }
}
