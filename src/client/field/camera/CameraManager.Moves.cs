using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>How the camera moves: with the player's fingers and wheel, by itself after them, and where the game sends it.</summary>
public sealed partial class CameraManager
{
    // Nearer than this a dragged object moves the map more slowly at the screen's edge, or it would race.
    private const float FullScrollDistance = 600;

    // The scroller's speed is that of a screen with so many pictures a second; a long frame counts as so many of them at most.
    private const float ScrollRate = 60;
    private const float MostScrolls = 4;

    // Whoever only comes by the edge, or takes up something there, wants no other place. It must have rested for so many seconds, and strays
    // by so many centimetres meanwhile.
    private const float EdgeRestSeconds = 0.3f;
    private const float EdgeStray = 0.3f;

    /// <summary>In which the view glides to a fight that begins: not in haste, while so much moves there.</summary>
    public const float FightSeconds = 0.9f;

    // The view stays where it is when so much of a fight is seen there.
    private const float LeastOfFight = 0.6f;

    private readonly TweenSlot _smoothMoveTweener = new();
    private Vector2 _updatePos;
    private (Vector2 Point, double Since, long Frame) _edgeRest;
    private ScreenScroller? _screenScroller;

    /// <summary>An animated zoom is on its way in.</summary>
    public bool CameraActionZoomIn { get; private set; }

    /// <summary>Seconds of the glides that the camera makes by itself.</summary>
    public float AutoMoveDuration => CameraSettingResource.Instance.MoveDurationByBuildingSelection;

    /// <summary>The map follows the finger, which came by `delta` to the point.</summary>
    public bool OnPan(Vector2 screenPoint, Vector2 delta, bool isPinchState = false)
    {
        if (isPinchState)
            return true;
        PullWithin(MathUtil.SwizzleXY(ScreenToFieldPoint(screenPoint - delta) - ScreenToFieldPoint(screenPoint)));
        return true;
    }

    /// <summary>
    /// The finger has let the map go. `delta` is how far it would go on in a moment, `panningTime` for how long it had been moving.
    /// </summary>
    public bool OnEndPan(bool cameraMoved, Vector2 delta, float panningTime)
    {
        if (!cameraMoved || CameraSettingResource.Instance.AutoSmoothMoveSetting is not { Use: true } glide)
            return true;
        var swing = Math.Clamp(MathUtil.SafeDivide(glide.LimitTime - panningTime, glide.LimitTime, 0), 0, 1) * glide.TimeWeight;
        if (swing < 1f / Screen.FrameRate)
            return true;
        // A finger that goes on dragging, with less and less force.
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

    /// <summary>A new finger holds the map.</summary>
    public void StopAutoSmoothMove()
    {
        _smoothMoveTweener.Kill();
        if (_wheelWait > 0)
            _wheel = null;
    }

    /// <summary>Two fingers went from their earlier points to the later ones. False when the camera did not move.</summary>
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

    /// <summary>Multiplies the distance and keeps what lies between two points of the ground where it is seen.</summary>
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
    /// Changes the distance and keeps a point of the ground where it is seen. A followed target stays in the middle instead.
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

    /// <summary>Brings the camera to a distance and keeps the player's fingers off meanwhile.</summary>
    public async Task Zoom(float targetDistanceFromViewPoint, float duration)
    {
        using (LockCamera("Zoom"))
        {
            CameraActionZoomIn = DistanceFromViewPoint > targetDistanceFromViewPoint;
            try
            {
                // By the distance's logarithm, so that the ground comes nearer evenly.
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

    /// <summary>Brings the view point to a place; what lies on the way is not asked for.</summary>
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

    // Ends with a cancellation when the field or the game has been left meanwhile.
    private async Task Fly(Tween flight)
    {
        var stay = _stay.Token;
        await flight.Ended;
        stay.ThrowIfCancellationRequested();
        GameStarter.CancellationTokenOnGameExit.ThrowIfCancellationRequested();
    }

    /// <summary>The same with the player's fingers kept off.</summary>
    public async Task MoveToTarget(Vector2 targetPositionOnField, float durationSec)
    {
        using var _ = LockCamera("MoveToTarget");
        await MoveWithoutMapSync(targetPositionOnField, durationSec);
    }

    public Task MoveToTarget(Vector3 targetPositionOnField, float durationSec) =>
        MoveToTarget(MathUtil.SwizzleXY(targetPositionOnField), durationSec);

    /// <summary>
    /// Brings a selected building inwards that is seen near the screen's edge. The place is the middle of its ground. `lift` is how many
    /// pixels it must rise at least, and `aside` how many it must go to the right; zero or less asks for nothing.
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

    /// <summary>Where the camera looks when what covers this of the screen shall stand in the middle of what the main screen's buttons leave free.</summary>
    public Vector2 FindViewOf(in Area cover)
    {
        var free = HudRim.FreePart(UIManager.Instance.RootCanvas.Scale);
        var aside = ScreenToFieldPoint(Screen.Size / 2) - ScreenToFieldPoint(free.Centre);
        return MathUtil.SwizzleXY(ScreenToFieldPoint(cover.Centre) + aside);
    }

    /// <summary>Most of a fight that covers this of the screen, or of what there is room for, stands between the main screen's buttons.</summary>
    public static bool IsFightSeen(in Area cover)
    {
        var free = HudRim.FreePart(UIManager.Instance.RootCanvas.Scale);
        var parts = cover.Intersect(free).Size / Vector2.Min(cover.Size, free.Size);
        return parts.X * parts.Y >= LeastOfFight;
    }

    /// <summary>
    /// A fight begins that covers this of the screen. If it would hardly be seen, or is to be seen whole, the view goes there, unless the player is busy.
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

    /// <summary>A dragged object moves the map when the finger has come to rest at the screen's edge. To be called in each frame.</summary>
    public void TryMoveByReachEdgeOfScreen(Vector2 pointer)
    {
        if (_screenScroller.OrNull()?.GetScreenScrollDirection(pointer) is not { } step || step == Vector2.Zero || !RestsAtEdge(pointer))
            return;
        var part = MathF.Min(MostScrolls, TimeUtil.DeltaTime * ScrollRate);
        MoveWithin(step * (MathF.Min(1, DistanceFromViewPoint / FullScrollDistance) * part));
    }

    // Once the map moves, the finger may slide along the edge.
    private bool RestsAtEdge(Vector2 pointer)
    {
        var isNew = _edgeRest.Frame < GameClock.Frame - 1;
        var hasRested = !isNew && GameClock.Time - _edgeRest.Since >= EdgeRestSeconds;
        var strays = InputStatics.ToScreenCentimeters(Vector2.Distance(pointer, _edgeRest.Point)) > EdgeStray;
        if (isNew || strays && !hasRested)
            _edgeRest = (pointer, GameClock.Time, GameClock.Frame);
        else
            _edgeRest.Frame = GameClock.Frame;
        return hasRested;
    }

    [Listed]
    public bool IsInEdgeScreenMoveSpace(Vector2 pointer) =>
        _screenScroller.OrNull()?.IsInEdgeScreenMoveSpace(pointer - Screen.Size / 2) ?? false;

    /// <summary>False when a limit leaves the camera where it is.</summary>
    private bool ZoomByHand(float distance)
    {
        var old = DistanceFromViewPoint;
        DistanceFromViewPoint = Math.Max(distance, Math.Min(old, NearestByHand));
        return old != DistanceFromViewPoint;
    }
}
