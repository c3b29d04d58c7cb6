using System.Numerics;
using Engine;
using R3;

namespace Verdanth;

/// A small piece of interface that hangs over something in the world and follows it. `UIFloatingManager` opens and closes it; a class fills in what it shows, and when.
[FrameOrder(100)]
public abstract class UIFloatingBase : UIBase
{
    /// Ends with the target that is shown.
    protected Lifetime Bound { get; } = new();

    /// From the target's place on the screen, in units of the canvas.
    protected Vector2 _offsetFromTarget;

    /// The zoom levels at which it may be seen; all when there are none.
    private List<ELevelOfDetail> _visibleLODs = [];

    private Vector3 _latestTargetPosition;
    private bool _isPlaced;

    public IFloatable? Target { get; private set; }

    /// What it is opened with.
    public object[] ParamList { get; private set; } = [];

    /// Fills it for a target. An earlier one is forgotten.
    public void SetData(IFloatable target, params object[] paramList)
    {
        ReleaseFloating();
        (Target, ParamList) = (target, paramList);
        OnTarget(target);
        target.OnActiveChanged?.Skip(1).Subscribe(Bound, _ => UpdateActive());
        CameraManager.Instance.CurrentLodReactive.Subscribe(Bound, _ => UpdateActive());
        BindActive(Bound);
        BindProperty(Bound);
        UpdateProperty();
        UpdateActive();
    }

    /// It is shown while its target is, at the levels that its template names, and when `CheckActive` agrees.
    public void UpdateActive()
    {
        if (Target is null || IsClosingOrClosed) return;
        var level = CameraManager.Instance.CurrentLod;
        Owner.Active = Target.OnActiveChanged?.CurrentValue != false && (_visibleLODs.Count == 0 || _visibleLODs.Contains(level)) && CheckActive();
        if (!Owner.Active) return;
        _isPlaced = false;
        Follow();
    }

    protected virtual void ReleaseFloating()
    {
        Bound.Clear();
        Target = null;
        _isPlaced = false;
    }

    protected virtual void OnTarget(IFloatable target) { }

    /// Whatever should ask `CheckActive` again calls `UpdateActive`.
    protected virtual void BindActive(Lifetime until) { }
    protected virtual bool CheckActive() => true;

    /// Whatever changes what is shown calls `UpdateProperty`.
    protected virtual void BindProperty(Lifetime until) { }
    protected abstract void UpdateProperty();

    /// What it is placed over.
    protected virtual SceneObject? Followed => Target?.GetTargetTransform();

    protected override void HandleClose()
    {
        base.HandleClose();
        ReleaseFloating();
    }

    protected override void OnLateFrame() => Follow();

    private void Follow()
    {
        if (Followed is not { IsDead: false } target || CameraManager.Instance?.MainCamera.OrNull() is not { } lens) return;
        var place = target.Position;
        if (_isPlaced && place == _latestTargetPosition && !lens.Moved) return;
        (_isPlaced, _latestTargetPosition) = (true, place);
        var point = lens.ToScreen(place) + _offsetFromTarget * (Owner.MakeRect().Canvas?.Scale ?? 1);
        // Whole pixels, or texts would swim.
        Owner.Position = new Vector3(MathF.Round(point.X), MathF.Round(point.Y), 0);
    }
}

/// One that hangs over things of one class.
public abstract class UIFloatingTypeBase<T> : UIFloatingBase where T : class, IFloatable
{
    /// Null for a target of another class.
    protected T? Floatable { get; private set; }

    protected override void OnTarget(IFloatable target) => Floatable = target as T;

    protected override void ReleaseFloating()
    {
        base.ReleaseFloating();
        Floatable = null;
    }
}
