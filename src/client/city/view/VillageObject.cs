using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

public enum EBuildingState
{
    Moving,
    Select,
    Built,
}

/// <summary>Everything that stands on a city's grid. Its object is at the lower corner of the ground that it takes.</summary>
public abstract class VillageObject : Component, IFloatable, ICameraFocusable, IPooled
{
    private (int X, int Y)? _moveGridPosition;
    private ReactiveProperty<bool> _isActive = new(false);

    /// <summary>Below it stands the visual.</summary>
    [Required]
    protected SceneObject VisualRoot = null!;

    /// <summary>Where interface hangs that belongs to this object.</summary>
    private SceneObject? _floatingTargetTransform;

    protected long CharacterId { get; set; }
    protected EAge Age { get; set; }
    public BuildingVisual? Visual { get; private set; }
    public BuildingEvent? BuildingEvent => Visual.OrNull()?.Touch;

    public GridPosition GridPosition { get; protected set; }
    public short Index => GridPosition.Index;

    /// <summary>Where it was last accepted.</summary>
    public Vector3 ConfirmedPosition { get; private set; }
    public EBuildingState State { get; protected set; } = EBuildingState.Built;
    public ObjectIdType ObjectId { get; protected set; } = ObjectIdType.Null;

    public bool IsSelected { get; protected set; }

    /// <summary>Part of the castle: no visual of its own.</summary>
    public bool IsInvisible { get; protected set; }
    public bool IsUnderConstruction { get; protected set; }

    /// <summary>Being placed: the server does not know it yet.</summary>
    public bool IsTemporaryBuilding { get; private set; }
    public bool IsMainBuiling { get; protected set; }
    public bool IsHideNow { get; private set; }

    /// <summary>A finger drags it, or let it go where it cannot stand.</summary>
    public bool IsDragged { get; private set; }

    /// <summary>The server was asked to let it stand where it is seen.</summary>
    public bool IsMoveAsked { get; set; }

    public virtual bool IsDeco => false;
    public virtual EBuildingType BuildingType => EBuildingType.None;
    public virtual EBuildingCategory BuildingCategory => EBuildingCategory.None;
    public virtual int Size => 1;
    public virtual int TemplateId => 0;
    public virtual bool HasLevel => false;
    public virtual string BuildingName => "";

    /// <summary>The id of its row.</summary>
    public virtual string DataId => "";

    /// <summary>It would be seen above the clouds.</summary>
    ReadOnlyReactiveProperty<bool>? IFloatable.UIHideState => FindAbove<Village>()?.Tiler.IsClouded;

    /// <summary>For interface that follows it.</summary>
    public Signal<Vector3> OnPositionChanged { get; } = new();
    public ReadOnlyReactiveProperty<bool> OnActiveChanged => _isActive;

    public SceneObject? GetTargetTransform() => _floatingTargetTransform ?? Owner;

    // --- For the camera

    public CameraActionTargetType GetCameraActionTargetType() => CameraActionTargetType.MyVillageBuilding;

    public virtual long GetObjectId() => ObjectId.objectId;

    public Vector2 GetWorldPosition() => MathUtil.SwizzleXY(Owner.Position) + new Vector2(0, GridPosition.HeightCriterion * Size);

    // --- From its pool and back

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

    /// <summary>The cell below it while it is dragged.</summary>
    public void SetMoveGridPosition(int x, int y) => _moveGridPosition = (x, y);

    /// <summary>Its own cell unless it is dragged.</summary>
    public GridPosition GetMoveGridPosition() =>
        _moveGridPosition is var (x, y) ? new GridPosition(x, y, Size) : GridPosition with { Size = Size };

    /// <summary>It stands on that cell from now on.</summary>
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

    /// <summary>Makes the visual anew: for its first time, a new level or a new age.</summary>
    public virtual void UpdateBuildingVisualTemplate(ERelationship relationship)
    {
        if (relationship == ERelationship.None || TemplatePath is not { Length: > 0 } template)
            return;
        if (Visual.OrNull()?.Owner.MadeFrom?.Name != System.IO.Path.GetFileNameWithoutExtension(template))
        {
            DropVisual();
            // In the middle of the ground that it takes.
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

    /// <summary>Hidden where something more important stands for it.</summary>
    public void EnableByCollision(bool enable)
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

    // Takes away the colour and the order that the visual had in the player's hand.
    private void PutVisualDown()
    {
        Visual.OrNull()?.SetOnTop(false);
        Visual.OrNull()?.SetSelected(false);
    }

    // --- Touches

    /// <summary>Answers whether a touch selects it; whether it may move there; whether it may stand where it was let go.</summary>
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

    /// <summary>Selects it as a touch would.</summary>
    public virtual void ReverseSelector()
    {
        if (BuildingEvent is { } touch)
            FieldObjectTouchManager.Instance.SelectVillageBuilding(touch);
    }

    /// <summary>Begins a drag where it is.</summary>
    public bool ReverseMover() => BuildingEvent?.OnReversePan(Owner.Position) ?? false;

    public virtual void Select()
    {
        IsSelected = true;
        if (!IsMoveAsked)
            _moveGridPosition = null;
        State = EBuildingState.Select;
        Visual.OrNull()?.SetSelected(true);
    }

    /// <summary>What was dragged and not accepted goes back.</summary>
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

    /// <summary>The server has answered, or was not needed.</summary>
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

    /// <summary>A selected building near the screen's edge is brought inwards, and its foot to where its buttons have room.</summary>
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
