using System.Numerics;

namespace Verdanth;

/// <summary>
/// Moves the camera with the player's fingers, lets the map slide on after them, and brings the view where the game wants it.
/// </summary>
public sealed partial class CameraManager
{
    // The camera's distance from the ground, in map units, from which on an object dragged to the screen's edge scrolls the map at full
    // speed. From nearer the map scrolls more slowly.
    private const float FullScrollDistance = 600;

    // The map scrolls by this many steps in a second. `ScreenScroller.ScrollSpeed` is the length of a step.
    private const float ScrollStepsPerSecond = 60;

    // The map scrolls by at most this many steps of `ScreenScroller.ScrollSpeed` in one frame, however long the frame takes.
    private const float MaxScrollSteps = 4;

    // Seconds that the finger must rest at the edge before the map scrolls. A finger that only passes by, or picks something up there,
    // doesn't scroll.
    private const float EdgeRestSeconds = 0.3f;

    // Centimetres on the screen by which a finger may move and still count as resting.
    private const float EdgeStrayCentimetres = 0.3f;

    /// <summary>Seconds in which the camera glides to a fight that begins.</summary>
    public const float FightSeconds = 0.9f;

    // When a fight begins, the camera moves there if less than this fraction of the fight is in view. If the fight is larger than the
    // screen, the camera moves if the fight fills less than this fraction of the screen.
    private const float MinFightInView = 0.6f;

    private readonly TweenSlot _smoothMoveTweener = new();

    // While the map slides on after a drag, it moves as if the finger were at this point of the screen.
    private Vector2 _updatePos;

    // Where the dragging finger rests at the screen's edge, since when, and the last frame in which it was at the edge.
    private (Vector2 Point, double Since, long Frame) _restAtEdge;
    private ScreenScroller? _screenScroller;

    /// <summary>Whether the camera is zooming in by itself. No new map objects are shown meanwhile.</summary>
    public bool CameraActionZoomIn { get; private set; }

    /// <summary>Seconds that the camera takes to glide to a selected building or a nearby target.</summary>
    public float AutoMoveDuration => CameraSettingResource.Instance.MoveDurationByBuildingSelection;

    /// <summary>
    /// Moves the map with the finger. `screenPoint` is where the finger is now, and `delta` is how far the finger has moved to get there.
    /// </summary>
    public bool OnPan(Vector2 screenPoint, Vector2 delta, bool isPinchState = false)
    {
        if (isPinchState)
            return true;
        DragWithin(MathUtil.SwizzleXY(ScreenToFieldPoint(screenPoint - delta) - ScreenToFieldPoint(screenPoint)));
        return true;
    }

    /// <summary>
    /// Lets the map slide on after the finger has let go. `delta` is the finger's movement at the end: the larger it is, the farther the
    /// map slides. `panningTime` is how many seconds the drag took.
    /// </summary>
    public bool OnEndPan(bool cameraMoved, Vector2 delta, float panningTime)
    {
        if (!cameraMoved || CameraSettingResource.Instance.AutoSmoothMoveSetting is not { Use: true } glide)
            return true;
        var swing = Math.Clamp(MathUtil.SafeDivide(glide.LimitTime - panningTime, glide.LimitTime, 0), 0, 1) * glide.TimeWeight;
        if (swing < 1f / Screen.FrameRate)
            return true;
        // The map slides as if the finger went on dragging it, more and more slowly.
        _updatePos = NewInputManager.Instance.CurrPrimaryTouch.CurrentPosition;
        _smoothMoveTweener.Start(() =>
            Tween
                .Vector(
                    _stay,
                    () => _updatePos,
                    point =>
                    {
                        OnPan(point, point - _updatePos);
                        _updatePos = point;
                    },
                    _updatePos + delta * (glide.Force * (1 + swing)),
                    glide.MoveTime
                )
                .Ease(glide.Ease)
        );
        return true;
    }

    /// <summary>
    /// Stops the map's sliding, and a zoom by the wheel that waits for pictures: a finger touches the map again, or the game moves the
    /// camera.
    /// </summary>
    public void StopAutoSmoothMove()
    {
        _smoothMoveTweener.Kill();
        if (_wheelWait > 0)
            _wheel = null;
    }

    /// <summary>
    /// Zooms as two fingers move from their earlier points of the screen to the later ones. Returns false when the camera did not move.
    /// </summary>
    public bool OnPinch(Vector2 prevScrTch0, Vector2 prevScrTch1, Vector2 scrTch0, Vector2 scrTch1)
    {
        if (ZoomLocks.IsHeld.CurrentValue)
            return false;
        var (before, now) = (Vector2.Distance(prevScrTch0, prevScrTch1), Vector2.Distance(scrTch0, scrTch1));
        if (MathF.Abs(before - now) < Geometry.NoLength || now < Geometry.NoLength)
            return false;
        _wheel = null;
        return NewZoom(
            ScreenToFieldPoint(prevScrTch0),
            ScreenToFieldPoint(prevScrTch1),
            ScreenToFieldPoint(scrTch0),
            ScreenToFieldPoint(scrTch1),
            before / now
        );
    }

    /// <summary>
    /// Multiplies the camera's distance, and keeps the ground between the two fingers where it is on the screen. Returns false when a limit
    /// stops the zoom.
    /// </summary>
    public bool NewZoom(Vector3 prevWorldCoord1, Vector3 prevWorldCoord2, Vector3 worldCoord1, Vector3 worldCoord2, float distMultiplier)
    {
        if (float.IsNaN(distMultiplier) || !ZoomByHand(DistanceFromViewPoint * distMultiplier))
            return false;
        var middle = MathUtil.SwizzleXY(worldCoord1 + worldCoord2) / 2;
        var nearer =
            1 - MathUtil.SafeDivide(Vector3.Distance(prevWorldCoord1, prevWorldCoord2), Vector3.Distance(worldCoord1, worldCoord2), 1);
        var end = ViewPointOnField + (middle - ViewPointOnField) * nearer;
        ViewPointOnField = HoldZoomWithin(end, DistanceFromViewPoint, isWayIn: distMultiplier < 1);
        return true;
    }

    /// <summary>
    /// Changes the camera's distance by `zoomOffset`, and keeps `targetPosition` where it is on the screen. While the camera follows an
    /// object, that object stays in the middle of the screen instead.
    /// </summary>
    public bool SmoothZoom(Vector3 targetPosition, float zoomOffset)
    {
        if (ZoomLocks.IsHeld.CurrentValue)
            return false;
        var old = DistanceFromViewPoint;
        DistanceFromViewPoint = old + zoomOffset;
        if (TargetFieldSpawnable is null && old > 0)
            ViewPointOnField += (MathUtil.SwizzleXY(targetPosition) - ViewPointOnField) * (1 - DistanceFromViewPoint / old);
        return true;
    }

    /// <summary>Brings the camera to a distance, and keeps the player from moving it meanwhile.</summary>
    public async Task Zoom(float targetDistanceFromViewPoint, float duration)
    {
        using (LockCamera("Zoom"))
        {
            CameraActionZoomIn = DistanceFromViewPoint > targetDistanceFromViewPoint;
            try
            {
                // The logarithm of the distance changes evenly, so that the ground seems to come nearer at a steady pace.
                if (duration > 0 && DistanceFromViewPoint > 0 && targetDistanceFromViewPoint > 0)
                    await Fly(
                        Tween
                            .Float(
                                _stay,
                                () => MathF.Log(DistanceFromViewPoint),
                                value => DistanceFromViewPoint = MathF.Exp(value),
                                MathF.Log(targetDistanceFromViewPoint),
                                duration
                            )
                            .Ease(Ease.InOutSine)
                    );
                DistanceFromViewPoint = targetDistanceFromViewPoint;
            }
            finally
            {
                CameraActionZoomIn = false;
            }
        }
    }

    /// <summary>Glides to a view point without asking the server about the positions on the way.</summary>
    public async Task MoveWithoutMapSync(Vector2 targetViewPointOnField, float duration)
    {
        using var _ = _mapSyncPauses.Take(_stay, "Glide");
        StopAutoSmoothMove();
        _wheel = null;
        await Fly(
            Tween
                .Vector(_stay, () => ViewPointOnField, point => SetViewPointOnField(point), targetViewPointOnField, duration)
                .Ease(Ease.InOutSine)
        );
    }

    // Waits for the end of a movement. Throws a cancellation when the player has left the field or the game meanwhile.
    private async Task Fly(Tween flight)
    {
        var stay = _stay.Token;
        await flight.Ended;
        stay.ThrowIfCancellationRequested();
        GameStarter.CancellationTokenOnGameExit.ThrowIfCancellationRequested();
    }

    /// <summary>Glides to a view point as `MoveWithoutMapSync` does, and keeps the player from moving the camera meanwhile.</summary>
    public async Task MoveToTarget(Vector2 targetPositionOnField, float durationSec)
    {
        using var _ = LockCamera("MoveToTarget");
        await MoveWithoutMapSync(targetPositionOnField, durationSec);
    }

    public Task MoveToTarget(Vector3 targetPositionOnField, float durationSec) =>
        MoveToTarget(MathUtil.SwizzleXY(targetPositionOnField), durationSec);

    /// <summary>
    /// Moves the camera so that a selected building near the screen's edge comes inwards. `building` is the middle of its ground. `lift`
    /// and `aside` are the pixels that the building must at least move up and to the right; 0 or less asks for nothing.
    /// </summary>
    public void MoveCameraBoundaryFor(Vector2 building, float lift = 0, float aside = 0)
    {
        if (!CameraSettingResource.TryGetInstance(out var settings))
            return;
        var ratios = new Vector2(settings.AutomoveBoundaryRatioXByBuildingSelection, settings.AutomoveBoundaryRatioYByBuildingSelection);
        var margin = (Vector2.One - ratios) * Screen.Size;
        var seen = FieldToScreenPoint(new Vector3(building, _field?.OffsetPosition.Z ?? 0));
        var shift = new Vector2(Side(seen.X, Screen.Size.X, margin.X), Side(seen.Y, Screen.Size.Y, margin.Y));
        if (lift > 0)
            shift.Y = MathF.Min(shift.Y, -lift);
        if (aside > 0)
            shift.X = MathF.Min(shift.X, -aside);
        if (shift != Vector2.Zero)
            MoveToTarget(ScreenToFieldPoint(Screen.Size / 2 + shift), AutoMoveDuration).Forget();

        static float Side(float at, float size, float margin)
        {
            if (at < margin && at < size / 2)
                return -margin;
            return at >= size - margin && at > size / 2 ? margin : 0;
        }
    }

    /// <summary>
    /// Returns the view point that brings an object to the middle of the screen's free part, between the main screen's buttons. `cover` is
    /// the part of the screen that the object covers now.
    /// </summary>
    public Vector2 FindViewOf(in Area cover)
    {
        var free = HudRim.FreePart(UIManager.Instance.RootCanvas.Scale);
        var aside = ScreenToFieldPoint(Screen.Size / 2) - ScreenToFieldPoint(free.Centre);
        return MathUtil.SwizzleXY(ScreenToFieldPoint(cover.Centre) + aside);
    }

    /// <summary>
    /// Whether enough of a fight is seen between the main screen's buttons. `cover` is the part of the screen that the fight covers.
    /// </summary>
    public static bool IsFightSeen(in Area cover)
    {
        var free = HudRim.FreePart(UIManager.Instance.RootCanvas.Scale);
        var parts = cover.Intersect(free).Size / Vector2.Min(cover.Size, free.Size);
        return parts.X * parts.Y >= MinFightInView;
    }

    /// <summary>
    /// Moves the view to a fight that begins, if too little of it is in view or `isWhole` asks for all of it. Does nothing while the player
    /// is busy, or when the fight's middle is off the screen. `cover` is the part of the screen that the fight covers.
    /// </summary>
    public void ShowFight(in Area cover, bool isWhole = false)
    {
        var isFree =
            QuietMoment.IsPlayerIdle
            && TargetFieldSpawnable is null
            && !Fingers.AllDown.Any()
            && !_smoothMoveTweener.IsBusy
            && _wheel is null;
        if (isFree && (isWhole || !IsFightSeen(cover)) && Area.Between(default, Screen.Size).Contains(cover.Centre))
            MoveToTarget(FindViewOf(cover), FightSeconds).Forget();
    }

    /// <summary>
    /// Scrolls the map once the finger that drags an object has come to rest at the screen's edge. Must be called in each frame of the
    /// drag.
    /// </summary>
    public void TryMoveByReachEdgeOfScreen(Vector2 pointer)
    {
        if (_screenScroller.OrNull()?.GetScreenScrollDirection(pointer) is not { } step || step == Vector2.Zero || !RestsAtEdge(pointer))
            return;
        var part = MathF.Min(MaxScrollSteps, TimeUtil.DeltaTime * ScrollStepsPerSecond);
        MoveWithin(step * (MathF.Min(1, DistanceFromViewPoint / FullScrollDistance) * part));
    }

    // Whether the finger has rested at the edge for long enough. Once the map scrolls, the finger may slide along the edge.
    private bool RestsAtEdge(Vector2 pointer)
    {
        var isNew = _restAtEdge.Frame < GameClock.Frame - 1;
        var hasRested = !isNew && GameClock.Time - _restAtEdge.Since >= EdgeRestSeconds;
        var strays = InputStatics.ToScreenCentimeters(Vector2.Distance(pointer, _restAtEdge.Point)) > EdgeStrayCentimetres;
        if (isNew || strays && !hasRested)
            _restAtEdge = (pointer, GameClock.Time, GameClock.Frame);
        else
            _restAtEdge.Frame = GameClock.Frame;
        return hasRested;
    }

    [Listed]
    public bool IsInEdgeScreenMoveSpace(Vector2 pointer) =>
        _screenScroller.OrNull()?.IsInEdgeScreenMoveSpace(pointer - Screen.Size / 2) ?? false;

    // Changes the camera's distance as far as the player is allowed to. Returns false when the distance stays as it was.
    private bool ZoomByHand(float distance)
    {
        var old = DistanceFromViewPoint;
        DistanceFromViewPoint = Math.Max(distance, Math.Min(old, NearestByHand));
        return old != DistanceFromViewPoint;
    }
}
