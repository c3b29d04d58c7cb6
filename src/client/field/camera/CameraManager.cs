using System.Numerics;
using R3;

namespace Verdanth;

/// <summary>
/// The one camera over city and map. It looks at a view point on the ground from a distance, which decides the zoom level and so what is
/// drawn.
/// </summary>
[FrameOrder(Order)]
public sealed partial class CameraManager : ComponentSingleton<CameraManager>
{
    public enum ECameraControlMode
    {
        /// <summary>The interface covers the screen, so that the map is not drawn.</summary>
        FullscreenUI,
        Field,
    }

    /// <summary>
    /// The camera's position in the order in which components are updated in each frame: after the touches, and before everything that
    /// depends on the camera's position.
    /// </summary>
    internal const int Order = -100;

    // Map units beyond the view's edges in which things are made ready before they come into view.
    private const float ReadyMargin = 50;

    // When the camera moves by less than this many map units in a frame, it counts as not moved.
    private const float MinMove = 0.001f;

    // Ends when the player leaves the field. The camera's flights and locks end with it.
    private readonly Lifetime _stay = new();

    private FieldChangeCameraDataBase? _field;
    private Vector2 _viewPoint,
        _lastViewPoint;
    private float _lastDistance;
    private Vector3 _lastPosition;

    public Lens? MainCamera { get; private set; }

    /// <summary>A camera that `TargetCamera` returns in place of `MainCamera`; null for none.</summary>
    public Lens? OverrideCamera { get; set; }

    [Listed]
    public Lens? TargetCamera => OverrideCamera.OrNull() ?? MainCamera.OrNull();

    public ECameraControlMode CameraControlMode { get; private set; } = ECameraControlMode.Field;

    /// <summary>The ground on which the view point may be. The terrain sets it with each field.</summary>
    public Area WorldBounds { get; set; } = new(0, 0, WorldUtil.WorldSize, WorldUtil.WorldSize);

    /// <summary>The position of the player's city; null while it is unknown.</summary>
    public Vector2? MyCityPosition { get; set; }

    /// <summary>Map units beyond `WorldBounds` that can come into view.</summary>
    public float Shore { get; set; } = OpenSea;

    /// <summary>The object that the view point follows; null for none.</summary>
    public ICameraFocusable? TargetFieldSpawnable { get; set; }

    /// <summary>Raised at most once a frame, when the camera has been placed for a new view point.</summary>
    public Signal OnCameraMovedAfterSetCamera { get; } = new();

    /// <summary>Raised at most once a frame, when the camera has been placed for a new distance.</summary>
    public Signal OnCameraZoomedAfterSetCamera { get; } = new();

    /// <summary>Map units by which the camera moved in this frame.</summary>
    public float CurFrameMoveDistance { get; private set; }

    [Listed]
    public bool CameraTransformChanged => CurFrameMoveDistance > MinMove;

    public Vector2 ViewPointOnField
    {
        get
        {
            if (TargetFieldSpawnable?.GetViewPoint() is { } followed && IsAnywhere(followed))
                _viewPoint = followed;
            return _viewPoint;
        }
        set
        {
            if (IsAnywhere(value))
                _viewPoint = value;
        }
    }

    // Returns false for a position that is not a number or lies far beyond any world. Only a faulty server sends such positions.
    private static bool IsAnywhere(Vector2 place) => place.Length() < 100 * WorldUtil.WorldSize;

    /// <summary>
    /// Moves the view point. The camera stops following its target, unless `setedTarget` is true. With `teleport` the camera is placed at
    /// once, not only in the next frame.
    /// </summary>
    public void SetViewPointOnField(Vector2 viewPoint, bool setedTarget = false, bool teleport = false)
    {
        if (!setedTarget)
            TargetFieldSpawnable = null;
        ViewPointOnField = viewPoint;
        if (teleport)
            Place();
    }

    /// <summary>Lets the view point follow a target until the player moves the map; null ends that.</summary>
    public void SetCameraTrackingTarget(ICameraFocusable? target) => TargetFieldSpawnable = target;

    /// <summary>Stops following the target, and keeps the view where it is.</summary>
    public void StopTracking()
    {
        _viewPoint = ViewPointOnField;
        TargetFieldSpawnable = null;
    }

    /// <summary>Returns where the camera must be to see a point from a distance.</summary>
    public Vector3 CalcCameraPosition(Vector3 point, float distance) =>
        MainCamera.IsAlive() ? point - MainCamera.Forward * distance : Vector3.Zero;

    /// <summary>
    /// Prepares the camera for a field that is entered: its limits, its ground and its first view. Flights and locks from before end.
    /// </summary>
    public void ChangeField(FieldChangeCameraDataBase? field)
    {
        _field = field;
        _stay.Clear();
        _wheel = null;
        _pointedAt = null;
        _overshoot = Vector2.Zero;
        if (!MainCamera.IsAlive() || field?.InitData is not { } data)
            return;
        _minDistance = data.MinDistanceFromViewPoint;
        _maxDistance = data.MaxDistanceFromViewPoint;
        MainCamera.Owner.Angles = data.Rotation;
        SetViewPointOnField(MathUtil.SwizzleXY(field.OffsetPosition));
        DistanceFromViewPoint = data.StartDistanceFromViewPoint;
        ApplyLevel();
        Place();
    }

    // While `UseCameraLag` is true, the camera covers only a part of the remaining distance in each frame: this number times the seconds of
    // the frame.
    private const float CameraFollowSpeed = 8;

    /// <summary>Whether the camera comes to its new positions gradually instead of at once. The cheat menu switches it.</summary>
    public bool UseCameraLag { get; set; }

    /// <summary>Whether a field has been entered; before that the camera shows nothing.</summary>
    public bool IsInField => _field is not null;

    public bool HasFogInField() => _field?.HasFogInField ?? true;

    /// <summary>Stops drawing the map while a screen of the interface covers it.</summary>
    public void EnterFullScreenUIMode() => SetControlMode(ECameraControlMode.FullscreenUI);

    public void EnterFieldMode() => SetControlMode(ECameraControlMode.Field);

    protected override void OnCreated()
    {
        if (BaseManagerObject.GetManagerObject(typeof(CameraManager)) is null && Assets.Has<Template>(nameof(CameraManagerObject)))
            Assets.Make(nameof(CameraManagerObject))?.MakePersistent();
        base.OnCreated();
        Life.Add(_stay);
        _distance.Skip(1).Subscribe(Life, UpdateLod);
        _cameraLocks.IsHeld.Skip(1).Subscribe(Life, OnCameraLock);
        _mapSyncPauses.IsHeld.Skip(1).Subscribe(Life, _ => AnnounceLevel());
    }

    protected override void BindManagerObject()
    {
        if (_managerObject is not CameraManagerObject scene)
            return;
        MainCamera = scene.MainCamera;
        _screenScroller = scene.ScreenScroller;
    }

    protected override void OnFrame()
    {
        if (!DoneInitialize || _field is null)
            return;
        MoveByKeys();
        TurnWheelOn();
        SpringBack();
        Place(UseCameraLag ? Math.Min(1, TimeUtil.UnscaledDeltaTime * CameraFollowSpeed) : 1);
        var viewPoint = ViewPointOnField + Give;
        if (!Geometry.Same(viewPoint, _lastViewPoint))
        {
            _lastViewPoint = viewPoint;
            OnCameraMovedAfterSetCamera.Raise();
        }
        if (DistanceFromViewPoint != _lastDistance)
        {
            _lastDistance = DistanceFromViewPoint;
            OnCameraZoomedAfterSetCamera.Raise();
        }
        TrySyncChunk();
        if (_field.IsExistMyCity)
            UpdateInCity();
        var position = MainCamera.OrNull()?.Owner.Position ?? default;
        CurFrameMoveDistance = Vector3.Distance(position, _lastPosition);
        _lastPosition = position;
    }

    // Places the camera for its view point and distance; with a `share` below 1 it moves only by that part of the way.
    private void Place(float share = 1)
    {
        if (!MainCamera.IsAlive())
            return;
        var ground = _field?.OffsetPosition ?? default;
        var wanted = CalcCameraPosition(new Vector3(ViewPointOnField + Give + Tremor, 0) + ground, DistanceFromViewPoint);
        MainCamera.Owner.Position = share < 1 ? Vector3.Lerp(MainCamera.Owner.Position, wanted, share) : wanted;
        ViewBox2D = MainCamera.GroundInView(ground.Z);
        InjectionBoundRect = ViewBox2D.Grown(ReadyMargin);
        var ahead = MathF.Min(Vector2.Distance(ViewPointOnField, _lastViewPoint) * FieldObjectUpdater.FramesBetweenLooks, ViewBox2D.Height);
        CullingOptimazionVPRect = Area.Around(
            new Vector2(0.5f),
            new Vector2(1 + 2 * (CullingRatio - 100) / 100f)
                + new Vector2(2 * (LargestObject + ahead)) / Vector2.Max(ViewBox2D.Size, Vector2.One)
        );
    }

    private void SetControlMode(ECameraControlMode mode)
    {
        CameraControlMode = mode;
        if (MainCamera.IsAlive())
            MainCamera.Draws = mode == ECameraControlMode.Field;
    }
}
