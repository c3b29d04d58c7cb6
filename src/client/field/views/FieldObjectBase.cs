using System.Numerics;
using R3;

namespace Verdanth;

/// <summary>
/// The component that draws one map object. `FieldObjectManager` takes it from a pool and gives it the object to show. It then follows the
/// object's changes until it returns to the pool.
/// </summary>
public abstract partial class FieldObjectBase : Component, IPooled, IInputReceiver, IRelationShip, IObject, IFloatable
{
    private static readonly Signal<IFieldObject> NeverRaised = new();

    private FieldObjectChangerByLOD? _changer;

    // How far below the object's position its tag hangs, in map units.
    private float _tagDepth;

    // The full drawing of the object, which is shown when the camera is near. When the camera is far away, an icon replaces it.
    [Required]
    private SceneObject _model;

    // The circle in which taps select the object.
    [Required]
    private AreaCircle _collider;

    // The point from which the object's tag hangs. It is below the full drawing or the icon, whichever is shown.
    [Required]
    private SceneObject _tagPoint;

    [Required]
    private FieldObjectCollision _collision;

    [Below]
    private List<WorldSprite> _sprites = [];

    /// <summary>The object that is shown; null while this component waits in its pool.</summary>
    public FieldObjectCommon? FieldObjectData { get; private set; }

    public bool IsDeinitializing { get; private set; }

    /// <summary>
    /// Whether the object is shown. False if it belongs to another field than the one that the player is in, while a city teleports, and
    /// while a troop is inside a city or waits to appear.
    /// </summary>
    public ReactiveProperty<bool> OnActiveChanged { get; } = new(false);
    ReadOnlyReactiveProperty<bool> IFloatable.OnActiveChanged => OnActiveChanged;
    ReadOnlyReactiveProperty<bool>? IFloatable.UIHideState => _changer?.UIHideState;

    public SceneObject? GetTargetTransform() => IsDead ? null : _tagPoint;

    public ICameraFocusable? GetDirectionTarget() =>
        FieldObjectData is { } data ? FieldObjectContextManager.Instance.GetFieldObject(data.BattleTargetObjectId) : null;

    public bool IsInBattle() => FieldObjectData?.IsInBattle ?? false;

    public Signal<Vector3> OnPositionChanged { get; } = new();

    /// <summary>Raised with the reason when the object's drawing leaves the map.</summary>
    public Signal<FieldObjectCommon.EObjectDespawnReason> OnDespawn { get; } = new();

    public EVisualState GetVisualState() => _changer?.VisualState ?? EVisualState.ZoomInOut;

    /// <summary>Map units around the object's middle in which nothing else can be placed.</summary>
    public virtual float CollisionRadius => FieldObjectData?.GetSize(EFieldObjectSizeType.Collision) ?? 0;

    /// <summary>
    /// The ring around the ground on which nothing else can be placed. It is shown while the player places something on the map.
    /// </summary>
    public FieldObjectCollision FieldObjectCollision => _collision;

    /// <summary>
    /// The scale of the object's full drawing, which is shown when the camera is near. At scale 1 the drawing is as large as in the
    /// object's template.
    /// </summary>
    protected virtual float Size => 1;

    /// <summary>Half the width of what is drawn, and how far it reaches down from the object's position, in map units.</summary>
    protected virtual Vector2 Reach => new(2);

    /// <summary>Whether trees and rocks near the object are hidden.</summary>
    public virtual bool DoesOccludeDeco => false;

    /// <summary>The distance from `DecoPlace` within which trees and rocks are hidden, in map units.</summary>
    public virtual float DecoRadius => CollisionRadius;

    /// <summary>The middle of the ground on which trees and rocks are hidden.</summary>
    public virtual Vector2 DecoPlace => GetWorldPosition();

    protected SceneObject Model => _model;

    protected override void OnCreated()
    {
        // The circle is only there for taps, and does not react to the circles of other objects.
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

    // Whether the camera is about to enter the player's city. If so, the city is drawn in full at once, and not as an icon, since clouds
    // are about to close over it.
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

    /// <summary>Called after `Initialize`, when `FieldObjectManager` can find this component.</summary>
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
                Morph(state);
                OnVisualStateChanged(state);
            }
        );
        OnVisualStateChanged(_changer.VisualState);
    }

    public virtual void Deinitialize(FieldObjectCommon.EObjectDespawnReason reason)
    {
        IsDeinitializing = true;
        if (IsMorphing)
            EndMorph();
        _press.Kill();
        _pressedSize = 1;
        SetSelected(false);
        ShowIconFire(false);
        _collision.Owner.Active = false;
        UnbindBattles();
        OnActiveChanged.Value = false;
        if (FieldObjectData is { } data)
            data.GetRadius = null;
        OnDespawn.Raise(reason);
    }

    /// <summary>Replaces the object's full drawing by its icon, or the icon by the full drawing.</summary>
    protected virtual void OnVisualStateChanged(EVisualState state)
    {
        RefreshIcon();
        ShowWholeOrIcon(state);
    }

    /// <summary>Gives the object's icon its present picture and colour, if the icon is shown.</summary>
    protected void RefreshIcon()
    {
        if (GetVisualState() == EVisualState.Minimalize)
            _changer?.MinimalizeInstance?.Initialize(FieldObjectData);
    }

    // Shows the object's full drawing or its icon, never both.
    private void ShowWholeOrIcon(EVisualState state)
    {
        var isWhole = state == EVisualState.ZoomInOut || IsMorphing;
        ShowModel(isWhole);
        _changer?.MinimalizeInstance?.Owner.Active = !isWhole;
        ApplySize();
    }

    /// <summary>Shows or hides the object's full drawing.</summary>
    protected virtual void ShowModel(bool isShown) => _model.Active = isShown;

    /// <summary>Shows or hides flames over the object's icon, which replaces the object when the camera is far away.</summary>
    protected void ShowIconFire(bool burns) => _changer?.MinimalizeInstance?.ShowFire(burns);

    /// <summary>Gives the drawing the colour of its owner's side, which may have changed.</summary>
    protected virtual void Recolor()
    {
        var side = BuildingResource.Instance.GetBuildingRelationshipColor(RelationshipHelper.GetShownRelationship(FieldObjectData));
        foreach (var sprite in _sprites)
            sprite.Banner = side;
        _changer?.MinimalizeInstance?.UpdateSpriteColor();
    }

    /// <summary>The drawing that gets a bright line around it while the object is selected; null for none.</summary>
    protected virtual WorldSprite? MainSprite => null;

    public void SetSelected(bool isSelected)
    {
        IsSelected = isSelected;
        MainSprite?.Outline = isSelected ? VillageResource.Instance.SelectColor : default;
    }

    public bool IsSelected { get; private set; }

    public virtual void OnLodChanged(ELevelOfDetail level) => _changer?.OnUpdate(level);

    /// <summary>Called when the camera's distance changes.</summary>
    public virtual void OnZoomChanged(ZoomChange change) => ApplySize();

    /// <summary>
    /// Fits the object's drawing to the camera's distance. As the camera moves away, the full drawing is enlarged on the map, so that it
    /// shrinks less on the screen than the ground does. The circle in which taps select the object is enlarged as well, and the tag stays
    /// below the drawing.
    /// </summary>
    protected virtual void ApplySize()
    {
        Vector2 reach;
        var icon = _changer?.MinimalizeInstance;
        // Sets the icon's size even while the icon is hidden, so that it never appears in the size of an earlier zoom level. At the
        // farthest zoom, icons are many times as large.
        icon?.ApplyScale();
        if (icon is not null && GetVisualState() == EVisualState.Minimalize && !IsMorphing)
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

    /// <summary>
    /// Moves the object's full drawing by `shift` from the object's position on the map, with the circle for taps and the tag.
    /// </summary>
    protected virtual void MoveModel(Vector2 shift)
    {
        _model.LocalPosition = new Vector3(shift, 0);
        _collider.Offset = shift;
        _tagPoint.LocalPosition = new Vector3(shift.X, shift.Y - _tagDepth, 0);
    }

    /// <summary>
    /// Returns the vector from a position on the object's ground straight out to the ground's edge, where troops begin or end their march.
    /// It is zero if the position is outside. From the exact middle it points in the direction `ahead`. `room` is a distance that is added
    /// to the size of the ground.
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

    /// <summary>The radius of the circle in which taps select the object, in map units.</summary>
    public float ShownRadius => _collider.Radius;

    /// <summary>Returns how far from the object's middle troops stop to act on it, in map units.</summary>
    public virtual float GetRadius() => FieldObjectData?.GetSizeNode(EFieldObjectSizeType.Interaction)?.Size ?? 1;

    // Members of `IRelationShip`, which tells whose the object is. While no object is shown, the owner is nobody.

    public Signal<IFieldObject> OnRelationShipChanged => FieldObjectData?.OnRelationShipChanged ?? NeverRaised;

    public IRelationShip.ERelationshipOnwerType GetOwnerType() =>
        FieldObjectData is null
            ? IRelationShip.ERelationshipOnwerType.FieldObjectBase
            : IRelationShip.ERelationshipOnwerType.FieldObjectCommmon;

    public ERelationship GetRelationship(bool withStay = true) => FieldObjectData?.GetRelationship(withStay) ?? ERelationship.None;

    // Members of `IInputReceiver`, which tells whether a tap meets the object.

    public virtual float GetPickPriority(Vector2 fieldPoint) => Vector2.DistanceSquared(GetWorldPosition(), fieldPoint);

    public bool IsInteractable(Vector2 screenPoint) =>
        CameraManager.Instance.CurrentLod <= FieldObjectResource.Instance.FieldObjectInputInteractionMaxLod;

    public virtual IInputProcessable? CreateProxy() => IsDeinitializing ? null : FieldObjectData;
}
