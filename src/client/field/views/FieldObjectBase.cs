using System.Numerics;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// What is seen of one map object. `FieldObjectManager` takes a view from its pool, binds it to the object and puts it back; until then the
/// view listens to the object.
/// </summary>
public abstract partial class FieldObjectBase : Component, IPooled, IInputReceiver, IRelationShip, IObject, IFloatable
{
    private static readonly Signal<IFieldObject> Never = new();

    private FieldObjectChangerByLOD? _changer;

    // How far below what is shown the tag hangs.
    private float _tagDepth;

    /// <summary>The full look, in place of which an icon stands far out.</summary>
    [Required]
    private SceneObject _model = null!;

    /// <summary>Fingers meet it here.</summary>
    [Required]
    private AreaCircle _collider = null!;

    /// <summary>Tags hang here, below whatever the view shows.</summary>
    [Required]
    private SceneObject _tagPoint = null!;

    [Required]
    private FieldObjectCollision _collision = null!;

    [Below]
    private List<WorldSprite> _sprites = [];

    /// <summary>Null while the view waits for its next use.</summary>
    public FieldObjectCommon? FieldObjectData { get; private set; }

    public bool IsDeinitializing { get; private set; }

    /// <summary>Belongs to the field that the player is in.</summary>
    public ReactiveProperty<bool> OnActiveChanged { get; } = new(false);
    ReadOnlyReactiveProperty<bool> IFloatable.OnActiveChanged => OnActiveChanged;
    ReadOnlyReactiveProperty<bool>? IFloatable.UIHideState => _changer?.UIHideState;

    public SceneObject? GetTargetTransform() => IsDead ? null : _tagPoint;

    public ICameraFocusable? GetDirectionTarget() =>
        FieldObjectData is { } data ? FieldObjectContextManager.Instance.GetFieldObject(data.BattleTargetObjectId) : null;

    public bool IsInBattle() => FieldObjectData?.IsInBattle ?? false;

    public Signal<Vector3> OnPositionChanged { get; } = new();

    /// <summary>Why it goes; those who listen are forgotten with the view's use.</summary>
    public Signal<FieldObjectCommon.EObjectDespawnReason> OnDespawn { get; } = new();

    public EVisualState GetVisualState() => _changer?.VisualState ?? EVisualState.ZoomInOut;

    /// <summary>Nothing else can stand so near to its middle.</summary>
    public virtual float CollisionRadius => FieldObjectData?.GetSize(EFieldObjectSizeType.Collision) ?? 0;

    /// <summary>Shown while something is being placed on the map.</summary>
    public FieldObjectCollision FieldObjectCollision => _collision;

    /// <summary>
    /// How large its look is drawn, and how wide and deep that is then, from its place to its edges in map units. The tag hangs below.
    /// </summary>
    protected virtual float Size => 1;
    protected virtual Vector2 Reach => new(2);

    /// <summary>Trees and rocks give way to it.</summary>
    public virtual bool DoesOccludeDeco => false;

    /// <summary>How far from its middle they do.</summary>
    public virtual float DecoRadius => CollisionRadius;

    /// <summary>The middle of that.</summary>
    public virtual Vector2 DecoPlace => GetWorldPosition();

    protected SceneObject Model => _model;

    protected override void OnCreated()
    {
        // Only for fingers.
        _collider.ContactLayers = 0;
        _changer = Find<FieldObjectChangerByLOD>();
        _changer?.IsLookThere = () => FieldObjectData is not { } data || ViewPictures.ExpectPlace(data) || IsAboutToBeEntered(data);
        OnActiveChanged.Subscribe(
            Life,
            active =>
            {
                if (FieldObjectData is not null && !IsDeinitializing)
                    Owner.Active = active;
            }
        );
    }

    // Clouds can only close over the player's city once that has taken its icon's place.
    private static bool IsAboutToBeEntered(FieldObjectCommon data) =>
        data is FieldObjectCity { IsMyCity: true } && CameraManager.Instance.IsEnteringCity;

    public virtual void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        IsDeinitializing = false;
        FieldObjectData = data;
        OnActiveChanged.Value = true;
        data.GetRadius = GetRadius;
        UpdatePosition(new Vector3(data.GetWorldPosition(), 0));
        _collision.Owner.Active = FieldObjectManager.Instance.ShowsCollisionBoundaries;
        data.OnRelationShipChanged.Listen(Use, _ => Recolor());
        data.OnBattleChanged.Listen(Use, _ => Recolor());
    }

    /// <summary>The manager knows the view by now.</summary>
    public virtual void PostInitialize(FieldObjectCommon.EObjectSpawnReason reason)
    {
        BindBattles(FieldObjectData!);
        Recolor();
        if (_changer is null)
        {
            OnVisualStateChanged(EVisualState.ZoomInOut);
            return;
        }
        _changer.OnUpdate(CameraManager.Instance.CurrentLod);
        _changer.OnVisualStateChanged.Listen(
            Use,
            state =>
            {
                if (IsDeinitializing)
                    return;
                Pass(state);
                OnVisualStateChanged(state);
            }
        );
        OnVisualStateChanged(_changer.VisualState);
    }

    public virtual void Deinitialize(FieldObjectCommon.EObjectDespawnReason reason)
    {
        IsDeinitializing = true;
        if (IsPassing)
            EndPass();
        _press.Kill();
        _pressedSize = 1;
        SetSelected(false);
        ShowIconFire(false);
        UnbindBattles();
        OnActiveChanged.Value = false;
        if (FieldObjectData is { } data)
            data.GetRadius = null;
        OnDespawn.Raise(reason);
    }

    /// <summary>The icon takes the full look's place, or gives it back.</summary>
    protected virtual void OnVisualStateChanged(EVisualState state)
    {
        if (state == EVisualState.Minimalize)
            _changer?.MinimalizeInstance?.Initialize(FieldObjectData);
        ShowWholeOrIcon(state);
    }

    // Never both.
    private void ShowWholeOrIcon(EVisualState state)
    {
        var isWhole = state == EVisualState.ZoomInOut || IsPassing;
        ShowModel(isWhole);
        _changer?.MinimalizeInstance?.Owner.Active = !isWhole;
        ApplySize();
    }

    /// <summary>Its full look is seen.</summary>
    protected virtual void ShowModel(bool isShown) => _model.Active = isShown;

    /// <summary>Flames over its icon, which is seen far out.</summary>
    protected void ShowIconFire(bool burns) => _changer?.MinimalizeInstance?.ShowFire(burns);

    /// <summary>Whose it is may have changed.</summary>
    protected virtual void Recolor()
    {
        var side = BuildingResource.Instance.GetBuildingRelationshipColor(RelationshipHelper.GetShownRelationship(FieldObjectData));
        foreach (var sprite in _sprites)
            sprite.Banner = side;
        _changer?.MinimalizeInstance?.UpdateSpriteColor();
    }

    /// <summary>What gets a bright line around it while it is selected; null for nothing.</summary>
    protected virtual WorldSprite? MainSprite => null;

    public void SetSelected(bool isSelected)
    {
        IsSelected = isSelected;
        MainSprite?.Outline = isSelected ? VillageResource.Instance.SelectColor : default;
    }

    public bool IsSelected { get; private set; }

    public virtual void OnLodChanged(ELevelOfDetail level) => _changer?.OnUpdate(level);

    /// <summary>The camera goes in or out.</summary>
    public virtual void OnZoomChanged(ZoomChange change) => ApplySize();

    /// <summary>What is seen shrinks more slowly than the ground does. Fingers meet all of it, and its tag stays below.</summary>
    protected virtual void ApplySize()
    {
        Vector2 reach;
        var icon = _changer?.MinimalizeInstance;
        // Also while it waits for the full look: the camera may come from the plan of the world within a frame, where icons are many times as large.
        icon?.ApplyScale();
        if (icon is not null && GetVisualState() == EVisualState.Minimalize && !IsPassing)
            reach = new Vector2(icon.Height / 2, icon.Depth);
        else
        {
            _model.LocalScale = new Vector3(new Vector2(Size * _pressedSize), 1);
            reach = Reach;
        }
        _collider.Radius = MathF.Max(GetRadius(), reach.X);
        _tagDepth = reach.Y;
        MoveModel(MathUtil.SwizzleXY(_model.LocalPosition));
    }

    /// <summary>Shows the full look beside its place on the map. Fingers meet it there, and its tag goes along.</summary>
    protected virtual void MoveModel(Vector2 shift)
    {
        _model.LocalPosition = new Vector3(shift, 0);
        _collider.Offset = shift;
        _tagPoint.LocalPosition = new Vector3(shift.X, shift.Y - _tagDepth, 0);
    }

    /// <summary>
    /// From a place within its ground straight out to the rim, where those wait who have just set out from here or arrive; nothing for a place
    /// outside. From the very middle they go ahead.
    /// </summary>
    public Vector2 FindWayOut(Vector2 place, Vector2 ahead, Vector2 room)
    {
        var rim = Reach + room;
        var from = (place - GetWorldPosition()) / rim;
        var part = from.Length();
        if (part >= 1)
            return Vector2.Zero;
        return rim * (part < 0.05f ? Geometry.Direction(ahead / rim) : from * (1 / part - 1));
    }

    public virtual void UpdatePosition(Vector3 position)
    {
        Owner.Position = position;
        OnPositionChanged.Raise(position);
    }

    public void OnReused()
    {
        _changer?.StartAnew();
        StartAnew();
    }

    public void OnReturn() => FieldObjectData = null;

    public long GetObjectId() => FieldObjectData?.ObjectId ?? 0;

    public EFieldObjectType GetObjectType() => FieldObjectData?.FieldObjectType ?? EFieldObjectType.None;

    public Vector2 GetWorldPosition() => MathUtil.SwizzleXY(Owner.Position);

    /// <summary>What fingers meet.</summary>
    public float ShownRadius => _collider.Radius;

    /// <summary>Where troops stop to act on it.</summary>
    public virtual float GetRadius() => FieldObjectData?.GetSizeNode(EFieldObjectSizeType.Interaction)?.Size ?? 1;

    // Whose it is, as the object says. Without one the answers are those for nobody's.

    public Signal<IFieldObject> OnRelationShipChanged => FieldObjectData?.OnRelationShipChanged ?? Never;

    public IRelationShip.ERelationshipOnwerType GetOwnerType() =>
        FieldObjectData is null
            ? IRelationShip.ERelationshipOnwerType.FieldObjectBase
            : IRelationShip.ERelationshipOnwerType.FieldObjectCommmon;

    public ERelationship GetRelationship(bool withStay = true) => FieldObjectData?.GetRelationship(withStay) ?? ERelationship.None;

    // Touches.

    public virtual float GetPickPriority(Vector2 fieldPoint) => Vector2.DistanceSquared(GetWorldPosition(), fieldPoint);

    public bool IsInteractable(Vector2 screenPoint) =>
        CameraManager.Instance.CurrentLod <= FieldObjectResource.Instance.FieldObjectInputInteractionMaxLod;

    public virtual IInputProcessable? CreateProxy() => IsDeinitializing ? null : FieldObjectData;
}
