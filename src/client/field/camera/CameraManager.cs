using System.Numerics;
using Engine;
using R3;

namespace Verdanth;

/// <summary>
/// The one camera over city and map. It looks at a view point on the ground from a distance, and everything whose look depends on the
/// distance hangs on its zoom level.
/// </summary>
[FrameOrder(Order)]
public sealed partial class CameraManager : ComponentSingleton<CameraManager>
{
    public enum ECameraControlMode
    {
        /// <summary>The interface covers the screen: no map to be seen.</summary>
        FullscreenUI,
        Field,
    }

    /// <summary>After the touches of the frame, before everything that looks where the camera is.</summary>
    internal const int Order = -100;

    // What lies this far beyond the view is kept ready.
    private const float Margin = 50;

    private const float SeenMove = 0.001f;

    // Ends with the field.
    private readonly Lifetime _stay = new();

    private FieldChangeCameraDataBase? _field;
    private Vector2 _viewPoint,
        _lastViewPoint;
    private float _lastDistance;
    private Vector3 _lastPosition;

    public Lens? MainCamera { get; private set; }

    /// <summary>Looks at what is shown in place of the map, such as a commander.</summary>
    public Lens? OverrideCamera { get; set; }

    /// <summary>The one that touches are seen through.</summary>
    [Listed]
    public Lens? TargetCamera => OverrideCamera.OrNull() ?? MainCamera.OrNull();

    public ECameraControlMode CameraControlMode { get; private set; } = ECameraControlMode.Field;

    /// <summary>Where the view point may go; the terrain sets it with each field.</summary>
    public Area WorldBounds { get; set; } = new(0, 0, WorldUtil.WorldSize, WorldUtil.WorldSize);

    /// <summary>Where the player's city stands; null while nobody knows.</summary>
    public Vector2? MyCityPosition { get; set; }

    /// <summary>How far the camera shows what lies beyond those bounds.</summary>
    public float Shore { get; set; } = OpenSea;

    /// <summary>What the view point follows.</summary>
    public ICameraFocusable? TargetFieldSpawnable { get; set; }

    /// <summary>The camera stands anew after its view point, or its distance, has changed: once a frame.</summary>
    public Signal OnCameraMovedAfterSetCamera { get; } = new();
    public Signal OnCameraZoomedAfterSetCamera { get; } = new();

    /// <summary>How far the camera moved in this frame.</summary>
    public float CurFrameMoveDistance { get; private set; }

    [Listed]
    public bool CameraTransformChanged => CurFrameMoveDistance > SeenMove;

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

    // False for what only a faulty server tells: no number, or a place that is far beyond any world.
    private static bool IsAnywhere(Vector2 place) => place.Length() < 100 * WorldUtil.WorldSize;

    /// <summary>With `teleport` the camera stands there at once, not only in the next frame.</summary>
    public void SetViewPointOnField(Vector2 viewPoint, bool setedTarget = false, bool teleport = false)
    {
        if (!setedTarget)
            TargetFieldSpawnable = null;
        ViewPointOnField = viewPoint;
        if (teleport)
            Place();
    }

    /// <summary>The view point follows it until the player moves the map; null lets it go.</summary>
    public void SetCameraTrackingTarget(ICameraFocusable? target) => TargetFieldSpawnable = target;

    /// <summary>The camera stays where its target is now.</summary>
    public void StopTracking()
    {
        _viewPoint = ViewPointOnField;
        TargetFieldSpawnable = null;
    }

    /// <summary>Where the camera stands to see a point from a distance.</summary>
    public Vector3 CalcCameraPosition(Vector3 point, float distance) =>
        MainCamera.IsAlive() ? point - MainCamera.Forward * distance : Vector3.Zero;

    /// <summary>A field is entered: its limits, ground and first view hold from now on. Flights and locks from before are void.</summary>
    public void ChangeField(FieldChangeCameraDataBase? field)
    {
        _field = field;
        _stay.Clear();
        _wheel = null;
        _pointed = null;
        _pull = Vector2.Zero;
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

    private const float CameraFollowSpeed = 8;

    /// <summary>The camera trails behind its place. A switch of the cheat menu.</summary>
    public bool UseCameraLag { get; set; }

    /// <summary>A field was entered; before that the camera shows nothing.</summary>
    public bool IsInField => _field is not null;

    public bool HasFogInField() => _field?.HasFogInField ?? true;

    /// <summary>A screen of the interface covers the map.</summary>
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
        DrawBack();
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

    // The camera goes that share of its way.
    private void Place(float share = 1)
    {
        if (!MainCamera.IsAlive())
            return;
        var ground = _field?.OffsetPosition ?? default;
        var wanted = CalcCameraPosition(new Vector3(ViewPointOnField + Give + Tremor, 0) + ground, DistanceFromViewPoint);
        MainCamera.Owner.Position = share < 1 ? Vector3.Lerp(MainCamera.Owner.Position, wanted, share) : wanted;
        ViewBox2D = MainCamera.GroundInView(ground.Z);
        InjectionBoundRect = ViewBox2D.Grown(Margin);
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
