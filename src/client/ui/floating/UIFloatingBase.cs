using System.Numerics;
using R3;

namespace Verdanth;

/// <summary>
/// A small piece of interface that hangs over something in the world and follows it: a name tag, a progress bar, a balloon to touch. Its
/// row in `UIFloatingResource` says when it is there; a class fills in what it shows.
/// </summary>
[FrameOrder(100)]
public abstract partial class UIFloatingBase : UIBase
{
    // The square of the distance that the target must move before this interface follows, in map units.
    private const float LeastMoveSquared = 0.001f;

    /// <summary>Subscriptions that last until this closes or gets another target.</summary>
    protected Lifetime Bound { get; } = new();

    /// <summary>How far from the target's position on the screen this is placed, in canvas units.</summary>
    protected Vector2 _offsetFromTarget;

    // The scale, and the shift to the right and up in canvas units. All three depend on `UIFloatingManager.Zoom`.
    private Curve? _curve,
        _posXCurve,
        _posYCurve;

    // The zoom levels at which this is shown; all when the list is empty.
    private List<ELevelOfDetail> _visibleLODs = [];

    private Vector3 _latestTargetPosition;

    public ScriptableFloatingData? FloatingData { get; private set; }
    public EFloatingId FloatingId => FloatingData?.Id ?? 0;
    public IFloatable? Target => FloatingData?.Target;
    public EFloatingTargetCanvas CurrentTargetCanvas { get; private set; }

    /// <summary>The values of the event that opened this.</summary>
    protected object[] ParamList => FloatingData?.ParamList ?? [];

    public void SetOffsetFromTarget(Vector2 offset) => _offsetFromTarget = offset;

    /// <summary>Shows this for a target, and forgets an earlier one.</summary>
    public void SetData(ScriptableFloatingData data, EFloatingTargetCanvas canvas)
    {
        ReleaseFloating();
        (FloatingData, CurrentTargetCanvas) = (data, canvas);
        OnTarget(data.Target);
        data.Target.OnActiveChanged?.Skip(1).Subscribe(Bound, _ => UpdateActive());
        data.Target.UIHideState?.Skip(1).Subscribe(Bound, _ => UpdateActive());
        CloseWith(data.Target.GetTargetTransform());
        if (data.Row.Duration > 0)
            Bound.Run(async token =>
            {
                await Wait.Seconds(data.Row.Duration, token);
                Close();
            });
        BindActive(Bound);
        BindProperty(Bound);
        UpdateProperty();
        UpdateActive();
        if (Find<ITutorialUITrigger>() is { } trigger)
            Guard(() => trigger.TryStartTutorial(this));
    }

    /// <summary>
    /// Shows or hides this. It is visible while its target is, at the zoom levels that its template names, and when `CheckActive` returns
    /// true.
    /// </summary>
    public void UpdateActive()
    {
        if (FloatingData is not { } data || IsClosingOrClosed)
            return;
        Owner.Active =
            (data.Row.IgnoreFloatableActiveChange || data.Target.OnActiveChanged?.CurrentValue != false)
            && data.Target.UIHideState?.CurrentValue != true
            && (_visibleLODs.Count == 0 || _visibleLODs.Contains(CameraManager.Instance.CurrentLod))
            && CheckActive();
        Place();
    }

    protected virtual void ReleaseFloating()
    {
        Bound.Clear();
        FloatingData = null;
        ReleaseDirection();
    }

    protected virtual void OnTarget(IFloatable target) { }

    /// <summary>
    /// Lets `UpdateActive` be called whenever the result of `CheckActive` may have changed. A new zoom level calls it in any case.
    /// </summary>
    protected virtual void BindActive(Lifetime until) { }

    protected virtual bool CheckActive() => true;

    /// <summary>Lets `UpdateProperty` be called whenever what this shows may have changed.</summary>
    protected virtual void BindProperty(Lifetime until) { }

    protected abstract void UpdateProperty();

    /// <summary>
    /// Returns where this is placed, in pixels of the screen. `point` is the usual place, and `unit` the size of a canvas unit in pixels.
    /// </summary>
    protected virtual Vector2 Settle(Vector2 point, float unit) => point;

    /// <summary>The position on the screen of what this follows, in pixels.</summary>
    protected Vector2 FollowedOnScreen => CameraManager.Instance.MainCamera.OrNull()?.ToScreen(_latestTargetPosition) ?? Vector2.Zero;

    /// <summary>The object that this follows.</summary>
    protected virtual SceneObject? Followed => Target?.GetTargetTransform();

    protected override void HandleClose()
    {
        base.HandleClose();
        ReleaseFloating();
    }

    protected override void OnDestroyed()
    {
        Bound.Dispose();
        base.OnDestroyed();
    }

    // Runs in every frame, after the camera has moved. If this waited for spare time, it would lag behind the map.
    protected override void OnLateFrame()
    {
        if (Followed is not { IsDead: false } target || CameraManager.Instance.MainCamera.OrNull() is not { } lens)
            return;
        if (lens.Moved || Vector3.DistanceSquared(target.Position, _latestTargetPosition) > LeastMoveSquared)
            Place();
        else
            MoveDirection();
    }

    /// <summary>
    /// Places this anew. Called when `Settle` would return another place although neither the camera nor the target has moved.
    /// </summary>
    protected void Place()
    {
        if (!Owner.ActiveInTree || Followed is not { IsDead: false } target || CameraManager.Instance.MainCamera.OrNull() is not { } lens)
            return;
        _latestTargetPosition = target.Position;
        MoveDirection();
        var shift = _offsetFromTarget;
        if (_curve is not null || _posXCurve is not null || _posYCurve is not null)
        {
            var zoom = UIFloatingManager.Instance.Zoom;
            shift += new Vector2(_posXCurve?.At(zoom) ?? 0, _posYCurve?.At(zoom) ?? 0);
            Owner.LocalScale = new Vector3(_curve?.At(zoom) ?? 1);
        }
        // Rounded to whole pixels, since texts would tremble otherwise.
        var unit = UIManager.Instance.RootCanvas.Scale;
        var point = Settle(lens.ToScreen(_latestTargetPosition) + shift * unit, unit);
        Owner.Position = new Vector3(MathF.Round(point.X), MathF.Round(point.Y), 0);
        var canvas = FloatingData!.GetTargetCanvasType();
        if (canvas != CurrentTargetCanvas)
        {
            CurrentTargetCanvas = canvas;
            UIFloatingManager.Instance.ChangeTargetCanvas(this, canvas);
        }
    }

    // Closes this when the target is destroyed or goes back to its pool.
    private void CloseWith(SceneObject? target)
    {
        if (target is null)
            return;
        var end = target.Use.OnEnd(() => Close());
        Bound.OnEnd(() => target.Use.Remove(end));
    }
}

/// <summary>Floating interface for targets of one class.</summary>
public abstract class UIFloatingTypeBase<T> : UIFloatingBase
    where T : class, IFloatable
{
    /// <summary>The target; null when it is of another class.</summary>
    protected T? Floatable { get; private set; }

    protected override void OnTarget(IFloatable target) => Floatable = target as T;

    protected override void ReleaseFloating()
    {
        base.ReleaseFloating();
        Floatable = null;
    }
}
