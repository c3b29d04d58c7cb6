using System.Numerics;
using Engine;
using R3;

namespace Verdanth;

/// <summary>
/// A small piece of interface that hangs over something in the world and follows it: a name tag, a progress bar, a balloon to touch. Its
/// row in `UIFloatingResource` says when it is there; a class fills in what it shows.
/// </summary>
[FrameOrder(100)]
public abstract partial class UIFloatingBase : UIBase
{
    private const float SeenMove = 0.001f;

    /// <summary>Ends with the target that is shown.</summary>
    protected Lifetime Bound { get; } = new();

    /// <summary>From the target's place on the screen, in units of the canvas.</summary>
    protected Vector2 _offsetFromTarget;

    /// <summary>Scale and shift over the zoom: 0 is the nearest, each level counts one.</summary>
    private Curve? _curve,
        _posXCurve,
        _posYCurve;

    /// <summary>The zoom levels at which it may be seen; all when there are none.</summary>
    private List<ELevelOfDetail> _visibleLODs = [];

    private Vector3 _latestTargetPosition;

    public ScriptableFloatingData? FloatingData { get; private set; }
    public EFloatingId FloatingId => FloatingData?.Id ?? 0;
    public IFloatable? Target => FloatingData?.Target;
    public EFloatingTargetCanvas CurrentTargetCanvas { get; private set; }

    /// <summary>What the event told that opened it.</summary>
    protected object[] ParamList => FloatingData?.ParamList ?? [];

    public void SetOffsetFromTarget(Vector2 offset) => _offsetFromTarget = offset;

    /// <summary>Fills it for a target. An earlier one is forgotten.</summary>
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

    /// <summary>It is shown while its target is, at the levels that its template names, and when `CheckActive` agrees.</summary>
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

    /// <summary>Whatever should ask `CheckActive` again calls `UpdateActive`. A new zoom level does so by itself.</summary>
    protected virtual void BindActive(Lifetime until) { }

    protected virtual bool CheckActive() => true;

    /// <summary>Whatever changes what is shown calls `UpdateProperty`.</summary>
    protected virtual void BindProperty(Lifetime until) { }

    protected abstract void UpdateProperty();

    /// <summary>Where it stands when its target asks for that point of the screen. The size of a unit of the canvas is in pixels.</summary>
    protected virtual Vector2 Settle(Vector2 point, float unit) => point;

    /// <summary>Where what it is placed over is on the screen, in pixels.</summary>
    protected Vector2 FollowedOnScreen => CameraManager.Instance.MainCamera.OrNull()?.ToScreen(_latestTargetPosition) ?? Vector2.Zero;

    /// <summary>What it is placed over.</summary>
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

    // After the camera has moved. Whoever waited for spare time would swim behind the map.
    protected override void OnLateFrame()
    {
        if (Followed is not { IsDead: false } target || CameraManager.Instance.MainCamera.OrNull() is not { } lens)
            return;
        if (lens.Moved || Vector3.DistanceSquared(target.Position, _latestTargetPosition) > SeenMove)
            Place();
        else
            MoveDirection();
    }

    /// <summary>To be called when `Settle` would answer otherwise although neither the view nor the target has moved.</summary>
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
        // Whole pixels, or texts would swim.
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

    // The target dies, or goes back to its pool.
    private void CloseWith(SceneObject? target)
    {
        if (target is null)
            return;
        var end = target.Use.OnEnd(() => Close());
        Bound.OnEnd(() => target.Use.Remove(end));
    }
}

/// <summary>One that hangs over things of one class.</summary>
public abstract class UIFloatingTypeBase<T> : UIFloatingBase
    where T : class, IFloatable
{
    /// <summary>Null for a target of another class.</summary>
    protected T? Floatable { get; private set; }

    protected override void OnTarget(IFloatable target) => Floatable = target as T;

    protected override void ReleaseFloating()
    {
        base.ReleaseFloating();
        Floatable = null;
    }
}
