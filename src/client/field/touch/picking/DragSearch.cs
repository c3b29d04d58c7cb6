using System.Numerics;

namespace Verdanth;

/// <summary>What a drag would do: the target under the finger and, if it is far, how far. Null when there is nothing to tell.</summary>
public readonly record struct DragIndicator(IInputVisualizableProxy Target, long? Distance);

/// <summary>Follows the finger while things are held: looks for a target, and draws the lines that show where they would go.</summary>
internal sealed class DragSearch
{
    private bool _shownGrabCancelNotifier,
        _hasStartedDrag;

    /// <summary>What lies under the finger, whether or not it would take what is held.</summary>
    public IInputProcessable? DropTarget { get; private set; }

    /// <summary>What lies under the finger would take what is held: the map stays, so that it keeps lying there.</summary>
    public bool HasTaker { get; private set; }

    private static FieldObjectTouchManager Manager => FieldObjectTouchManager.Instance;

    public void Begin() => (_shownGrabCancelNotifier, _hasStartedDrag, DropTarget, HasTaker) = (false, false, null, false);

    public void StartDrag() => _hasStartedDrag = true;

    public void Forget() => DropTarget = null;

    /// <summary>Says once how to give up, when the drag has lasted.</summary>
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

    /// <summary>The drag is over. What lies under the finger is still known, for a drop.</summary>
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
