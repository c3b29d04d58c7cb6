/*
 * Turns one finger's touches into selecting, grabbing, dragging and dropping. `OnTouchBegin`
 * chooses what a tap would select and either prepares a long press or grabs at once; `Update`
 * completes the long press, and `OnTouchMoving` tells a drag from panning. `OnTouchEnd` then
 * settles the touch as a drop, a selection or nothing. The fields carry this state from call to
 * call, and a selection or a grab can outlast the touch.
 */
using System.Numerics;

namespace Verdanth;

public sealed partial class InputManager_CommanderSceneTest
{
    /// <summary>
    /// Keeps what one finger has selected and grabbed. The `candidates` are the objects under the finger, the most likely target first.
    /// </summary>
    private sealed class InputControl
    {
        private const float MostPixelsOfTap = 2;
        private const double DoubleTapSeconds = 0.3;

        private IInputProcessable? _grabbed,
            _droppingTarget,
            _longpressCandidate,
            _tapCandidate,
            _selected;
        private float _longpressAcc;
        /// <summary>
        /// Starts at negative infinity so that the very first tap can't count as the second of a
        /// double tap.
        /// </summary>
        private double _lastSelectedTime = double.NegativeInfinity;
        private bool _isDragging,
            _isPanning;

        public void Update(float deltaTime)
        {
            if (_longpressCandidate is not { } candidate)
                return;
            _longpressAcc += deltaTime;
            if (_longpressAcc <= InputStatics.TermOfLongpressFire)
                return;
            // Clearing first ends the preparation with `OnReleaseGrab`, so the object gets that
            // call before its `OnGrab`.
            ClearLongpress();
            OnGrab(candidate);
        }

        public void OnPinchStart() => OnGrabEnd();

        public void OnTouchBegin(List<IInputProcessable> candidates)
        {
            // Must come before the deselection below, since the choice of the next object depends
            // on the present selection.
            _tapCandidate = GetNextSelectionCandidate(candidates);
            if (_selected?.IsCancellableSelectionWhenTouchBegin() == true)
                OnDeselect();
            // Only the foremost object can be grabbed by a long press. If it can't, the first
            // object that allows it is grabbed at once, unless one is still held.
            _longpressCandidate = candidates is [var first, ..] && first.IsGrabbableAtLongpressed() ? first : null;
            if (_longpressCandidate is not null)
                _longpressCandidate.OnPrepareGrab();
            else if (_grabbed is null && candidates.Find(static one => one.IsGrabbableAtBeginTouch()) is { } grabbable)
                OnGrab(grabbable);
        }

        public void OnTouchMoving(List<IInputProcessable> candidates, Finger finger, Vector2 worldPosition)
        {
            _tapCandidate = null;
            // A drag begins only while the grabbed object is under the finger. A movable object
            // needs no minimum distance, others need more than two pixels. Once begun, the drag
            // lasts until the finger is lifted, even if the object is left behind.
            if (_grabbed is not null && candidates.Contains(_grabbed))
                _isDragging |= HasMoved(finger) || _grabbed.IsMovableAtGrabbed();
            // Movement without a drag is panning: it gives up the long press, and if no drag
            // follows, `OnTouchEnd` selects nothing.
            if (!_isDragging)
            {
                ClearLongpress();
                _droppingTarget = null;
                _isPanning = true;
                return;
            }
            // Compares with the target of the previous movement, so this must run before the
            // target is replaced below.
            if (_droppingTarget is { } left && !candidates.Contains(left) && CanDropOn(left))
                left.OnDroppingTargetOut();
            _droppingTarget = candidates.Find(static one => one.IsDroppable());
            if (_grabbed is null)
                return;
            // A movable object follows the finger. Any other stays where it is, and the target
            // under the finger is told instead, on each movement and not just the first.
            if (_grabbed.IsMovableAtGrabbed())
                _grabbed.OnMove(worldPosition, finger.Delta);
            else if (_droppingTarget is not null && CanDropOn(_droppingTarget))
                _droppingTarget.OnDroppingTargetIn([_grabbed]);
        }

        public void OnTouchEnd(List<IInputProcessable> candidates, Finger finger, Vector2 worldPosition)
        {
            // The flag is reset before any of the returns below, so the next touch never starts as
            // a drag.
            var wasDragging = _isDragging;
            _isDragging = false;
            if (!wasDragging && _isPanning)
            {
                _isPanning = false;
                ClearLongpress();
                return;
            }
            if (!HasMoved(finger) && !candidates.Exists(static one => one.IsSelectCandidatable()))
            {
                // On purpose, a long press that has begun isn't cancelled: its object is grabbed when the time for that has passed,
                // although the finger is up.
                OnGrabEnd();
                OnDeselect();
                return;
            }
            // Runs before the drop or the tap, so that the old selection is gone when a new one is
            // made.
            if (_selected?.IsReleaseGrabNSelectWhenDrop() == true)
                OnDeselect();
            if (wasDragging)
                Drop(candidates, finger, worldPosition);
            else if (_longpressCandidate is not null)
                OnSelect(_longpressCandidate, finger);
            else if (candidates.Count > 0)
                Tap(candidates, finger);
            ClearLongpress();
        }

        private static bool HasMoved(Finger finger) => Vector2.Distance(finger.Start, finger.Point) > MostPixelsOfTap;

        private bool CanDropOn(IInputProcessable target) => _grabbed is not null && _grabbed != target && _grabbed.IsDroppable();

        // Returns the object that a tap would select. Repeated taps at one place select the objects there in turn.
        private IInputProcessable? GetNextSelectionCandidate(List<IInputProcessable> candidates)
        {
            var selectable = candidates.FindAll(static one => one.IsSelectCandidatable());
            var present = selectable.FindIndex(one => one.GetIdentification() == _selected?.GetIdentification());
            // With three objects, the second selected, this gives the third; with the third
            // selected, it starts over at the first. If none of them is selected, the index is -1
            // and the first is chosen.
            return selectable.Count == 0 ? null : selectable[(present + 1) % selectable.Count];
        }

        private void Drop(List<IInputProcessable> candidates, Finger finger, Vector2 worldPosition)
        {
            if (_grabbed is not { } grabbed)
                return;
            var isUnderFinger = candidates.Contains(grabbed);
            if (isUnderFinger && grabbed.IsMovableAtGrabbed())
            {
                grabbed.OnDropTo(worldPosition);
                // An object that keeps its grab and selection is still held after the drop, so the
                // next touch on it can go on moving it.
                if (!grabbed.IsReleaseGrabNSelectWhenDrop())
                {
                    OnSelect(grabbed, finger);
                    return;
                }
                OnGrabEnd();
                OnDeselect();
                return;
            }
            var target = candidates.Find(static one => one.IsDroppable());
            // Without a target, or over a movable one, the object lands at the finger's position.
            // Another target receives it, and an object dropped on itself is merely released.
            if (target is null || target.IsMovableAtGrabbed())
                grabbed.OnDropTo(worldPosition);
            else if (target != grabbed)
                target.OnDrop([grabbed]);
            OnGrabEnd();
        }

        private void Tap(List<IInputProcessable> candidates, Finger finger)
        {
            // Such an object, when foremost, is selected by each tap, instead of taking turns with
            // those beneath it.
            if (candidates[0].IsIgnoreSelectRotation())
                _tapCandidate = candidates[0];
            if (_tapCandidate is { } tapped && candidates.Contains(tapped))
            {
                OnDeselect();
                OnSelect(tapped, finger);
                // Releases what the touch had grabbed; after a single tap, an object that can be
                // grabbed at once is then grabbed anew and stays held.
                OnGrabEnd();
                if (GameClock.RealTime - _lastSelectedTime < DoubleTapSeconds)
                    tapped.OnDblTouched();
                else if (tapped.IsGrabbableAtBeginTouch())
                    OnGrab(tapped);
            }
            else if (candidates.Find(static one => one.IsSelectCandidatable()) is { } first)
                OnSelect(first, finger);
            // Set last, because the test for a double tap above needs the time of the previous
            // tap.
            _lastSelectedTime = GameClock.RealTime;
        }

        private void OnSelect(IInputProcessable one, Finger finger)
        {
            one.OnSelect2(finger.Point);
            _selected = one;
        }

        private void OnDeselect()
        {
            _selected?.OnDeselect();
            _selected = null;
        }

        private void OnGrab(IInputProcessable one)
        {
            // Releasing first keeps at most one object grabbed, and pairs each `OnGrab` with an
            // `OnReleaseGrab`.
            OnGrabEnd();
            _grabbed = one;
            one.OnGrab();
        }

        private void OnGrabEnd()
        {
            _grabbed?.OnReleaseGrab();
            _grabbed = null;
        }

        private void ClearLongpress()
        {
            // Answers the `OnPrepareGrab` of `OnTouchBegin`. Without a candidate, only the time is
            // reset, so this can be called repeatedly.
            _longpressCandidate?.OnReleaseGrab();
            _longpressCandidate = null;
            _longpressAcc = 0;
        }
    }
}
