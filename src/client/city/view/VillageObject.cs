using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

public enum EBuildingState
{
    Moving,
    Select,
    Built,
}

/// <summary>A building or decoration on a city's grid. Its scene object is at the lower corner of the ground that it takes.</summary>
public abstract class VillageObject : Component, IFloatable, ICameraFocusable, IPooled
{
    private (int X, int Y)? _moveGridPosition;
    private ReactiveProperty<bool> _isActive = new(false);

    /// <summary>Parent of the visual.</summary>
    [Required]
    protected SceneObject VisualRoot;

    // The point above the roof at which the object's balloons and bars hang. The buttons hang there only at the wall and the guard post.
    private SceneObject? _floatingTargetTransform;

    protected long CharacterId { get; set; }
    protected EAge Age { get; set; }
    public BuildingVisual? Visual { get; private set; }
    public BuildingEvent? BuildingEvent => Visual.OrNull()?.Touch;

    public GridPosition GridPosition { get; protected set; }
    public short Index => GridPosition.Index;

    /// <summary>The position that was last accepted. The object returns there when a move fails.</summary>
    public Vector3 ConfirmedPosition { get; private set; }
    public EBuildingState State { get; protected set; } = EBuildingState.Built;
    public ObjectIdType ObjectId { get; protected set; } = ObjectIdType.Null;

    public bool IsSelected { get; protected set; }

    /// <summary>Whether the object is a part of the castle without a visual of its own: the wall or the guard post.</summary>
    public bool IsInvisible { get; protected set; }
    public bool IsUnderConstruction { get; protected set; }

    /// <summary>Whether the player is still placing the object, so that the server does not know it.</summary>
    public bool IsTemporaryBuilding { get; private set; }
    public bool IsMainBuiling { get; protected set; }
    public bool IsHideNow { get; private set; }

    /// <summary>Whether a finger drags the object, or has released it and its new place is not accepted yet.</summary>
    public bool IsDragged { get; private set; }

    /// <summary>
    /// Whether the server has been asked to move the object, and has not replied yet. The player may have dragged the object on since.
    /// </summary>
    public bool IsMoveAsked { get; set; }

    public virtual bool IsDeco => false;
    public virtual EBuildingType BuildingType => EBuildingType.None;
    public virtual EBuildingCategory BuildingCategory => EBuildingCategory.None;
    public virtual int Size => 1;
    public virtual int TemplateId => 0;
    public virtual bool HasLevel => false;
    public virtual string BuildingName => "";

    /// <summary>Id of the object's row in the tables.</summary>
    public virtual string DataId => "";

    /// <summary>Hides the balloons over the object while clouds cover the city.</summary>
    ReadOnlyReactiveProperty<bool>? IFloatable.UIHideState => FindAbove<Village>()?.Tiler.IsClouded;

    /// <summary>Raised with the new position, for the interface that hangs over the object.</summary>
    public Signal<Vector3> OnPositionChanged { get; } = new();
    public ReadOnlyReactiveProperty<bool> OnActiveChanged => _isActive;

    public SceneObject? GetTargetTransform() => _floatingTargetTransform ?? Owner;

    // --- For the camera

    public CameraActionTargetType GetCameraActionTargetType() => CameraActionTargetType.MyVillageBuilding;

    public virtual long GetObjectId() => ObjectId.objectId;

    public Vector2 GetWorldPosition() => MathUtil.SwizzleXY(Owner.Position) + new Vector2(0, GridPosition.HeightCriterion * Size);

    // --- Taken from the pool and returned to it

    public virtual void OnReused()
    {
        (State, ObjectId) = (EBuildingState.Built, ObjectIdType.Null);
        IsSelected = IsInvisible = IsUnderConstruction = IsTemporaryBuilding = IsMainBuiling = IsHideNow = IsDragged = IsMoveAsked = false;
        _moveGridPosition = null;
        VisualRoot.Active = true;
    }

    public virtual void OnReturn() => DropVisual();

    protected override void OnActivated() => _isActive.Value = true;

    protected override void OnDeactivated()
    {
        if (GameStarter.GameWillExit)
            return;
        _isActive.Value = false;
        _moveGridPosition = null;
    }

    // --- Place

    public void SetWorldPosition(Vector3 position, bool isInit = false)
    {
        Owner.Position = position;
        if (isInit)
            ConfirmedPosition = position;
        OnPositionChanged.Raise(position);
    }

    public virtual void ChangeBuildingLocalScale(float scale) => Owner.LocalScale = new Vector3(scale, scale, 1);

    /// <summary>Sets the cell over which the object is dragged now.</summary>
    public void SetMoveGridPosition(int x, int y) => _moveGridPosition = (x, y);

    /// <summary>Returns the square over which the object is dragged now, or its own square if it is not dragged.</summary>
    public GridPosition GetMoveGridPosition() =>
        _moveGridPosition is var (x, y) ? new GridPosition(x, y, Size) : GridPosition with { Size = Size };

    /// <summary>Makes `place` the object's own square, to which it returns when a later move fails.</summary>
    public void SubmitMovePositionToPosition(GridPosition place, Vector3 position)
    {
        GridPosition = place;
        ConfirmedPosition = position;
        _moveGridPosition = null;
    }

    public void SetTemporaryBuilding()
    {
        IsTemporaryBuilding = true;
        State = EBuildingState.Moving;
    }

    protected void ConvertToNormalBuilding()
    {
        IsTemporaryBuilding = false;
        State = EBuildingState.Built;
        IsDragged = false;
        _moveGridPosition = null;
        PutVisualDown();
    }

    // --- Visual

    /// <summary>Takes the visual from its pool when there is none yet, or when another template is needed, as for a new age.</summary>
    public virtual void UpdateBuildingVisualTemplate(ERelationship relationship)
    {
        if (relationship == ERelationship.None || TemplatePath is not { Length: > 0 } template)
            return;
        if (Visual.OrNull()?.Owner.MadeFrom?.Name != System.IO.Path.GetFileNameWithoutExtension(template))
        {
            DropVisual();
            // The middle of the object's ground.
            Visual = ObjectPool.Take(template, VisualRoot, new Vector3(0, GridPosition.HeightCriterion * Size, 0))?.Find<BuildingVisual>();
            if (_floatingTargetTransform is { } top)
                top.LocalPosition = new Vector3(0, GridPosition.HeightCriterion * Size, 0);
        }
    }

    protected abstract string? TemplatePath { get; }

    protected void PlaceFloatingTarget(float height)
    {
        if (_floatingTargetTransform is { } top)
            top.LocalPosition = new Vector3(0, GridPosition.HeightCriterion * Size + height, 0);
    }

    /// <summary>Shows or hides the visual. It is hidden while the map's picture of the city replaces the buildings.</summary>
    public virtual void EnableByCollision(bool enable)
    {
        IsHideNow = !enable;
        VisualRoot.Active = enable;
    }

    private void DropVisual()
    {
        PutVisualDown();
        var old = Visual;
        Visual = null;
        if (old.IsAlive())
            ObjectPool.Keep(old.Owner);
    }

    // Removes the colour and the sorting order that the visual has while it is dragged.
    private void PutVisualDown()
    {
        Visual.OrNull()?.SetOnTop(false);
        Visual.OrNull()?.SetSelected(false);
    }

    // --- Touches

    /// <summary>Sets what touches on the object do. Each function returns true when it has taken the touch.</summary>
    public void BindEvent(
        Func<VillageObject, bool, bool>? select,
        Func<VillageObject, Vector3, bool>? moving,
        Func<VillageObject, bool>? movingEnd
    )
    {
        if (BuildingEvent is not { } touch)
            return;
        touch.SelectEvent = select is null ? null : (_, force) => select(this, force);
        touch.OnMovingEvent = moving is null ? null : position => moving(this, position);
        touch.OnMovingEndEvent = movingEnd is null ? null : () => movingEnd(this);
    }

    /// <summary>Selects the object as a touch would.</summary>
    public virtual void ReverseSelector()
    {
        if (BuildingEvent is { } touch)
            FieldObjectTouchManager.Instance.SelectVillageBuilding(touch);
    }

    /// <summary>Starts dragging the object at its current position, without a finger.</summary>
    public bool ReverseMover() => BuildingEvent?.OnReversePan(Owner.Position) ?? false;

    public virtual void Select()
    {
        IsSelected = true;
        if (!IsMoveAsked)
            _moveGridPosition = null;
        State = EBuildingState.Select;
        Visual.OrNull()?.SetSelected(true);
    }

    /// <summary>Unselects the object. If it was dragged and its new place was not accepted, it returns to the old one.</summary>
    public virtual void Unselect()
    {
        IsSelected = false;
        State = EBuildingState.Built;
        Visual.OrNull()?.SetSelected(false);
        if (IsDragged && !IsMoveAsked)
            MoveBackToStart();
    }

    public virtual void Moving()
    {
        if (!IsDragged)
            Visual.OrNull()?.SetOnTop(true);
        IsDragged = true;
        State = EBuildingState.Moving;
    }

    /// <summary>Ends a move. `moved` is true when the object keeps its new place, and false when it returns to the old one.</summary>
    public virtual void MoveEndResult(bool moved)
    {
        IsMoveAsked = false;
        if (moved)
        {
            State = IsSelected ? EBuildingState.Select : EBuildingState.Built;
            IsDragged = false;
            Visual.OrNull()?.SetOnTop(false);
            Visual.OrNull()?.SetSelected(IsSelected);
            PlayDustEffect();
        }
        else
            MoveBackToStart();
    }

    public void MoveBackToStart()
    {
        State = IsSelected ? EBuildingState.Select : EBuildingState.Built;
        IsDragged = false;
        _moveGridPosition = null;
        SetWorldPosition(ConfirmedPosition);
        Visual.OrNull()?.SetOnTop(false);
        Visual.OrNull()?.SetSelected(IsSelected);
    }

    /// <summary>
    /// Moves the camera when a selected building is near the screen's edge, so that the building and the buttons below it have room.
    /// </summary>
    public void MoveCameraBoundaryForThis()
    {
        var camera = CameraManager.Instance;
        if (IsTemporaryBuilding)
        {
            camera.MoveCameraBoundaryFor(GetWorldPosition());
            return;
        }
        var unit = UIManager.Instance.RootCanvas.Scale;
        var foot = camera.FieldToScreenPoint(Owner.Position);
        var isBesideStory = Screen.Size.Y - foot.Y < (HudRim.LeftColumnHeight + UIBuildingBalloonButtonsFloating.RoomBelowStory) * unit;
        camera.MoveCameraBoundaryFor(
            GetWorldPosition(),
            lift: UIBuildingBalloonButtonsFloating.RoomBelow * unit - foot.Y,
            aside: isBesideStory ? UIBuildingBalloonButtonsFloating.RoomBesideStory * unit - foot.X : 0
        );
    }

    protected virtual void PlayDustEffect() =>
        ShortEffect.Play("CityDust", Owner.Position + new Vector3(0, GridPosition.HeightCriterion * Size, 0), Size);

    public virtual void OnLodChanged(ELevelOfDetail newLod) { }
}
