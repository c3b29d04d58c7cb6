using System.Numerics;
using R3;

namespace Verdanth;

/// <summary>
/// Keeps the components that draw the objects on the map. An object calls it to be shown or hidden. All other code finds a component here
/// by the id of its object.
/// </summary>
public sealed partial class FieldObjectManager : ComponentSingleton<FieldObjectManager>
{
    private const string Icons = "small";

    private readonly Dictionary<long, FieldObjectBase> _fieldObjects = [];
    private readonly ListenerObserver<FieldObjectCommon> _onSpawnedView = new();
    private readonly Lifetime _field = new(),
        _iconsCome = new();
    private ELevelOfDetail _shownLevel;

    public FieldChangeFieldObjectDataBase? CurrentFieldChangeFieldObjectData { get; private set; }
    public IReadOnlyDictionary<long, FieldObjectBase> FieldObjects => _fieldObjects;

    /// <summary>The components that draw all objects. A loop over them allocates no memory, so it may run often.</summary>
    public Dictionary<long, FieldObjectBase>.ValueCollection Views => _fieldObjects.Values;

    // The subjects below are raised when the component that draws an object is ready, and when it is about to be removed. `GetFieldObject`
    // still returns the component at that time. Only `OnSpawnGatherObject` is raised some frames later, when the component may have been
    // removed again.

    public Subject<FieldObjectBase> OnSpawnTroop { get; } = new();
    public Subject<FieldObjectBase> OnDespawnTroop { get; } = new();
    public Subject<FieldObjectBase> OnSpawnCity { get; } = new();
    public Subject<FieldObjectBase> OnDespawnCity { get; } = new();
    public Subject<FieldObjectBase> OnUpdateCity { get; } = new();
    public ThrottlingSubject<FieldObjectBase> OnSpawnGatherObject { get; } = new();
    public Subject<FieldObjectBase> OnDespawnGatherObject { get; } = new();
    public Subject<FieldObjectBase> OnUpdateGatherObject { get; } = new();
    public Subject<FieldObjectBase> OnUpdateNpcTroop { get; } = new();

    /// <summary>Raised for nests, memorials, resource fields, and the buildings that alliances put up or conquer.</summary>
    public Subject<FieldObjectBase> OnSpawnPlace { get; } = new();
    public Subject<FieldObjectBase> OnDespawnPlace { get; } = new();

    /// <summary>Raised when the server has changed an object other than a city, a gather point or a troop of monsters.</summary>
    public Subject<(FieldObjectBase View, FieldObjectUpdateData Change)> OnUpdatePlace { get; } = new();

    /// <summary>Sizes icons by the camera's distance.</summary>
    public FieldObjectScaler Scaler { get; } = new();

    /// <summary>True while the player places something on the map.</summary>
    public bool ShowsCollisionBoundaries { get; private set; }

    /// <summary>
    /// Shows or hides the rings around the ground that objects keep free. `withMyCity` is false while the player's own city is the one that
    /// is being placed.
    /// </summary>
    public void ShowCollisionBoundaries(bool shown, bool withMyCity = true)
    {
        ShowsCollisionBoundaries = shown;
        foreach (var view in _fieldObjects.Values)
            view.FieldObjectCollision.Owner.Active = shown && (withMyCity || view is not City { CityObjectData.IsMyCity: true });
    }

    /// <summary>
    /// For one kind of map object: the template that draws it, the parent of these drawings in the scene, and the subjects that are raised
    /// when one appears or disappears.
    /// </summary>
    private readonly record struct Kind(
        AssetRef<Template> Template,
        FieldTransform.EFlag Parent,
        ISubject<FieldObjectBase> Spawned,
        Subject<FieldObjectBase> Despawned
    );

    [Listed]
    public ComponentListenerHandleBase AddSpawnedListener(Action<FieldObjectCommon> listener) => _onSpawnedView.AddListener(listener);

    public FieldObjectBase? GetFieldObject(long id) => _fieldObjects.GetValueOrDefault(id);

    public T? GetFieldObject<T>(long id)
        where T : FieldObjectBase => GetFieldObject(id) as T;

    public IEnumerable<T> GetFieldObjects<T>()
        where T : FieldObjectBase => _fieldObjects.Values.OfType<T>();

    /// <summary>
    /// Whether a player's army stands on the city's ground or marches across it. Armies that are beaten or on their way home don't count.
    /// </summary>
    public bool IsCollidingWithTroop(FieldObjectCity city)
    {
        var reach = city.ServerRadius * city.ServerRadius;
        foreach (var view in _fieldObjects.Values)
            if (
                view
                    is Troop
                    {
                        IsCollidingIgnore: false,
                        TroopObjectData.CurrentTroopState: not (TroopState.Defeating or TroopState.ReturningHome)
                    }
                && Vector2.DistanceSquared(view.GetWorldPosition(), city.GetWorldPosition()) < reach
            )
                return true;
        return false;
    }

    /// <summary>
    /// Shows an object. Returns the component that draws it; null if the object is shown already, or if nothing draws objects of its kind.
    /// </summary>
    public FieldObjectBase? Spawn(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        if (KindOf(data) is not { } kind || _fieldObjects.ContainsKey(data.ViewId))
            return null;
        if (
            ObjectPool.Take(kind.Template, CurrentFieldChangeFieldObjectData?.Parents.Get(kind.Parent)?.Owner) is not { } made
            || made.Find<FieldObjectBase>() is not { } view
        )
            return null;
        view.Initialize(data, reason);
        _fieldObjects[data.ViewId] = view;
        view.PostInitialize(reason);
        // Objects are prepared a little before they come into sight, so their pictures are loaded now. While the player can only wait, as
        // at the login, they are not: the pictures that he will see first must not wait for them.
        if (view.GetVisualState() == EVisualState.ZoomInOut && !Assets.IsHurried)
            ViewPictures.ExpectPlace(data);
        if (view.DoesOccludeDeco)
            DecoUpdater.Instance.AddFieldObjectToCullDeco(view);
        kind.Spawned.OnNext(view);
        if (FieldManager.Instance.GetCurrFieldStateMachine()?.CanCreateSpawnEffect() ?? true)
            Play(FieldObjectResource.Instance.GetEffect(data.FieldObjectType, reason), data);
        if (
            data is not FieldObjectTroop
            && view.GetVisualState() == EVisualState.ZoomInOut
            && FieldObjectResource.Instance.GetFadeIn(data.FieldObjectType, reason) is { } time
        )
            view.FadeIn(time);
        _onSpawnedView.Invoke(data);
        return view;
    }

    /// <summary>Removes an object's drawing. `GetFieldObject` no longer returns it, though it may still fade for a while.</summary>
    public void Despawn(FieldObjectCommon data, FieldObjectCommon.EObjectDespawnReason reason)
    {
        if (GetFieldObject(data.ViewId) is not { } view || view.FieldObjectData != data)
            return;
        var kind = data.FieldObjectType;
        var fades = data is not FieldObjectTroop && view.GetVisualState() == EVisualState.ZoomInOut;
        view.Deinitialize(reason);
        KindOf(data)?.Despawned.OnNext(view);
        _fieldObjects.Remove(data.ViewId);
        FieldObjectTouchManager.Instance.OnDespawned(data, reason == FieldObjectCommon.EObjectDespawnReason.Stayed);
        DecoUpdater.Instance.RemoveFieldObjectToCullDeco(view);
        Play(FieldObjectResource.Instance.GetEffect(kind, reason), data);
        if (fades && FieldObjectResource.Instance.GetFadeOut(kind, reason) is { } time)
            // A beaten nest begins to fade late, since its dragon is still falling in front of it.
            view.FadeOut(
                time,
                reason == FieldObjectCommon.EObjectDespawnReason.Defeat ? Ease.InExpo : Ease.OutQuad,
                () => ObjectPool.Keep(view.Owner)
            );
        else
            ObjectPool.Keep(view.Owner);
    }

    /// <summary>
    /// Prepares for showing the objects of another field. Each field has its own scene objects, below which its map objects are placed.
    /// `field` is null if there is no field.
    /// </summary>
    public void ChangeField(FieldChangeFieldObjectDataBase? field)
    {
        CurrentFieldChangeFieldObjectData = field;
        _field.Clear();
        LatestFieldSearchInfo = new LatestFieldSearchInfo();
        FieldObjectConstructionManager.Instance.EndAll();
        if (field is null)
            return;
        CameraManager.Instance.CurrentLodReactive.Subscribe(_field, OnLodChanged);
        CameraManager.Instance.OnZoomChanged.Listen(_field, OnZoomChanged);
        FieldObjectContextManager.Instance.OnUpdated.Listen(_field, OnUpdated);
        OnLodChanged(CameraManager.Instance.CurrentLod);
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        _field.Clear();
        _iconsCome.Clear();
    }

    // Shows the map as it looks at a new zoom level. If the level needs icons, waits until they are loaded. Otherwise the player would see
    // the numbers of the objects' levels without any icons.
    private void OnLodChanged(ELevelOfDetail level)
    {
        _iconsCome.Clear();
        if (!LODViewResource.IsFieldMinimalizeView(level) || Assets.AreThere(Icons))
            ShowLevel(level);
        else
            _iconsCome.Run(async token =>
            {
                Assets.Expect(Icons);
                await Wait.Until(static () => Assets.AreThere(Icons), token);
                ShowLevel(level);
            });
    }

    private void ShowLevel(ELevelOfDetail level)
    {
        _shownLevel = level;
        ShowParents(level);
        foreach (var one in _fieldObjects.Values)
            one.OnLodChanged(level);
    }

    private void ShowParents(ELevelOfDetail level)
    {
        var view = LODViewResource.IsFilterView(level)
            ? FieldTransform.EVisibleOption.FilterView
            : FieldTransform.EVisibleOption.NormalView;
        foreach (var parent in CurrentFieldChangeFieldObjectData!.Parents.All)
            if (parent.IsAlive())
                parent.Owner.Active = (parent.VisibleOption & view) != 0;
    }

    private void OnZoomChanged(ZoomChange change)
    {
        Scaler.Update(change.Current, change.Distance);
        // Shows or hides each kind of object at once when the camera comes to the farthest zoom, or leaves it. Otherwise icons would cover
        // one another there for a moment.
        if (LODViewResource.IsFilterView(change.Current) || LODViewResource.IsFilterView(_shownLevel))
            ShowParents(change.Current);
        // Loads what the next zoom level shows before the camera comes there.
        var camera = CameraManager.Instance;
        var goal = camera.GetLODByDistance(camera.WheelGoal ?? change.Distance);
        if (IsNear(change.Current) && !Assets.IsHurried)
            Assets.Expect(Icons);
        if (LODViewResource.IsFieldMinimalizeView(change.Current) || LODViewResource.IsFilterView(goal))
            Assets.Expect("clouds");
        foreach (var one in _fieldObjects.Values)
            one.OnZoomChanged(change);
        // Replaces full drawings by icons, or icons by full drawings, at once. `CurrentLodReactive` reports the new zoom level a little too
        // late for this.
        if (IsNear(change.Current) != IsNear(_shownLevel))
            OnLodChanged(change.Current);

        static bool IsNear(ELevelOfDetail level) => LODViewResource.IsWithinLODRange(LODViewResource.ELODRangeType.VillageToField, level);
    }

    // Tells those who listen to this kind of object that the server has changed one. The object already has its new values.
    private void OnUpdated((FieldObjectCommon Object, FieldObjectUpdateData Change) update)
    {
        if (GetFieldObject(update.Object.ViewId) is not { } view)
            return;
        switch (update.Change)
        {
            case UpdateCityData:
                OnUpdateCity.OnNext(view);
                break;
            case UpdateGatherObjectData:
                OnUpdateGatherObject.OnNext(view);
                break;
            case UpdateNPCData:
                OnUpdateNpcTroop.OnNext(view);
                break;
            default:
                OnUpdatePlace.OnNext((view, update.Change));
                break;
        }
    }

    private Kind? KindOf(FieldObjectCommon data)
    {
        if (!FieldObjectResource.TryGetInstance(out var templates))
            return null;
        return data switch
        {
            FieldObjectCity => new Kind(
                templates.CityTemplate,
                data.IsMine() ? FieldTransform.EFlag.MyCity : FieldTransform.EFlag.OtherCity,
                OnSpawnCity,
                OnDespawnCity
            ),
            FieldObjectMonsterNest => Place(templates.PlaceTemplate, FieldTransform.EFlag.MonsterNest),
            FieldObjectAllianceResource => Place(templates.AllianceResourceTemplate, FieldTransform.EFlag.AllianceResource),
            FieldObjectAllianceBuilding => Place(templates.AllianceBuildingTemplate, FieldTransform.EFlag.AllianceBuilding),
            FieldObjectOccupiedBuilding { FieldObjectType: EFieldObjectType.Pass } => Place(
                templates.PassTemplate,
                FieldTransform.EFlag.OccupiedBuilding
            ),
            FieldObjectOccupiedBuilding => Place(templates.OccupiedBuildingTemplate, FieldTransform.EFlag.OccupiedBuilding),
            FieldObjectMemorial => Place(templates.MemorialTemplate, FieldTransform.EFlag.Memorial),
            FieldObjectGatherable => new Kind(
                templates.GatherTemplate,
                FieldTransform.EFlag.GatherObject,
                OnSpawnGatherObject,
                OnDespawnGatherObject
            ),
            FieldObjectTroop when TroopResource.Instance.GetTroopObject(ViewKindOf(data)) is { } template => new Kind(
                template,
                data.IsMine() ? FieldTransform.EFlag.MyTroop : FieldTransform.EFlag.OtherTroop,
                OnSpawnTroop,
                OnDespawnTroop
            ),
            _ => null,
        };

        Kind Place(AssetRef<Template> template, FieldTransform.EFlag parent) => new(template, parent, OnSpawnPlace, OnDespawnPlace);
    }

    // Returns the object type whose template is used to draw a troop. The monsters of a nest use that of `MonsterNest`, except for a
    // dragon.
    private static EFieldObjectType ViewKindOf(FieldObjectCommon data) =>
        data is FieldObjectNestBand { IsDragon: false } ? EFieldObjectType.MonsterNest : data.FieldObjectType;

    // Plays an effect at the object's position. The effect stays there, even if the object moves or disappears.
    private static void Play(FieldObjectResource.EffectInfo? effect, FieldObjectCommon data)
    {
        if (effect is null)
            return;
        var place = new Vector3(data.GetWorldPosition(), 0);
        var radius = data.GetSize(EFieldObjectSizeType.Collision);
        EffectManager.Instance.PlayParticle(
            new EffectManager.EffectItemCreateParam
            {
                RefPath = effect.AddressPath.Address,
                Duration = effect.Duration,
                StartPosition = () => place,
                InitialLocalScale = new Vector3(radius, radius, 1),
            }
        );
    }
}
