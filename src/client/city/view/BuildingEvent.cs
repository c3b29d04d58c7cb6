using System.Numerics;

namespace Verdanth;

/// <summary>The area in which a building or decoration takes touches. `BuildingTiler` sets what they do.</summary>
public sealed class BuildingEvent : Component, IInputProcessable, IInputReceiver
{
    // Seconds after a tap has selected an object in which the next one still means that object: it is the second half of a double tap.
    private const double DoubleTapSeconds = 0.4;

    private static BuildingEvent? _selected;
    private static double _selectedAt;

    public Func<Vector3, bool, bool>? SelectEvent { get; set; }
    public Func<Vector3, bool>? OnMovingEvent { get; set; }
    public Func<bool>? OnMovingEndEvent { get; set; }

    /// <summary>True while another piece of the same line of road takes this piece's touches.</summary>
    public bool IsCovered { get; set; }

    private bool IsSelected => _selected == this;

    /// <summary>Sets the outline of the area that takes touches, in map units from the object's position.</summary>
    public void SetShape(IReadOnlyList<Vector2> points)
    {
        if (Find<AreaPolygon>() is { } shape)
            shape.Points = points;
    }

    /// <summary>Moves the object as if a finger dragged it to this position.</summary>
    public bool OnReversePan(Vector3 position) => OnMovingEvent?.Invoke(position) ?? false;

    protected override void OnDestroyed()
    {
        if (IsSelected)
            _selected = null;
    }

    public void OnPress(bool isDown)
    {
        if (!IsDead)
            FindAbove<BuildingVisual>()?.Press(isDown);
    }

    public IInputProcessable OnSelect2(Vector2 screenPosition)
    {
        if (FindAbove<VillageObject>() is not { IsSelected: true })
            _selectedAt = GameClock.RealTime;
        _selected = this;
        SelectEvent?.Invoke(new Vector3(screenPosition, 0), false);
        return this;
    }

    public void OnDeselect()
    {
        if (IsSelected)
            _selected = null;
        VillageManager.Instance.MyVillageUnselect();
    }

    public void OnMove(Vector2 worldPosition, Vector2 deltaScreen) => OnMovingEvent?.Invoke(new Vector3(worldPosition, 0));

    public void OnDropTo(Vector2 worldPosition) => OnMovingEndEvent?.Invoke();

    public bool IsGrabbableAtBeginTouch() => IsSelected;

    public bool IsCancellableSelectionWhenTouchBegin() => false;

    public bool IsIgnoreSelectRotation() => true;

    public bool IsCancelSelectionOnDblTouch() => false;

    public bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => false;

    public bool CanDropBy(IReadOnlyList<IInputVisualizableProxy> grab) => false;

    public bool IsMovableAtGrabbed() => true;

    public long GetIdentification() => Id;

    public Vector2 GetWorldPosition() => MathUtil.SwizzleXY(Owner.Position);

    public float GetVisualRadius() => 0;

    /// <summary>
    /// Decides which of several objects under a finger is touched: the one with the lowest value. That is the one being dragged, else the
    /// one in front; the selected one comes last, but first during a double tap.
    /// </summary>
    public float GetPickPriority(Vector2 fieldPoint)
    {
        var isDoubleTap = IsSelected && GameClock.RealTime - _selectedAt < DoubleTapSeconds;
        if (isDoubleTap || FindAbove<VillageObject>() is { IsDragged: true })
            return 0;
        return (IsSelected ? 2 : 1) + Math.Clamp((Owner.Position.Y - fieldPoint.Y) / 100, -0.4f, 0.4f);
    }

    public bool IsInteractable(Vector2 screenPoint) => !IsCovered && LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    public IInputProcessable? CreateProxy() => this;
}

/// <summary>A part of the castle that takes touches for a building without a view of its own: the wall or the guard post.</summary>
public sealed class CastlePartEvent : Component, IInputProcessable, IInputReceiver
{
    private const float GuardPostPriority = 1;
    private const float WallPriority = 5;

    public bool IsWall;

    /// <summary>Called with the touched position on the wall, or else with `Owner.Position`.</summary>
    public Func<Vector3, bool>? SelectEvent { get; set; }

    public IInputProcessable OnSelect2(Vector2 screenPosition)
    {
        var touched = CameraManager.Instance.ScreenToFieldPoint(NewInputManager.Instance.CurrPrimaryTouch.CurrentPosition);
        SelectEvent?.Invoke(IsWall && Find<AreaShape>()?.Contains(MathUtil.SwizzleXY(touched)) == true ? touched : Owner.Position);
        return this;
    }

    public void OnDeselect()
    {
        VillageManager.Instance.MyVillageUnselect();
    }

    public bool IsCancellableSelectionWhenTouchBegin() => false;

    public bool IsCancelSelectionOnDblTouch() => false;

    public bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => false;

    public bool CanDropBy(IReadOnlyList<IInputVisualizableProxy> grab) => false;

    public long GetIdentification() => Id;

    public Vector2 GetWorldPosition() => MathUtil.SwizzleXY(Owner.Position);

    public float GetVisualRadius() => 0;

    public float GetPickPriority(Vector2 fieldPoint) => IsWall ? WallPriority : GuardPostPriority;

    public bool IsInteractable(Vector2 screenPoint) => CameraManager.Instance.CurrentLod < LODViewResource.Instance.EventLOD;

    public IInputProcessable? CreateProxy() => this;
}
