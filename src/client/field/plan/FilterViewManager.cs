using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Manages the markers on the map at the farthest zoom: it keeps the data of buildings and camps, asks the server for more, and shows those
/// in or near what the camera sees.
/// </summary>
public sealed class FilterViewManager : ComponentSingleton<FilterViewManager>
{
    // The server is asked again only if the view point has moved by at least this many map units within a second.
    private const float MinFilterViewRequestCameraDelta = 10;

    // After this many seconds, the next request asks the server for all buildings and camps, not only for the changed ones.
    private const int CacheResetDelayInSeconds = 30;

    // When the camera leaves the farthest zoom, icons replace the markers one by one. Markers without an icon stay until this many seconds
    // after the server has sent the objects and the nearer map is complete.
    private const double IconDelaySeconds = 0.7;

    // How many markers of each `EFilterViewLegend` appear at once at the farthest zoom. The others follow little by little.
    private const int FirstMarkers = 100;

    // Markers are also made a little beyond the screen's edges, so that they are there when the player moves the map. This is how far
    // beyond, as a fraction of the screen's width.
    private const float ViewMargin = 0.3f;

    private readonly Dictionary<EFilterViewLegend, FilterViewObjectContainer> _filterViewObjectContainers = [];

    // The server's data of each building or camp, by its id. Now and then the server sends a complete list; what is missing there is
    // removed.
    private readonly Dictionary<long, FilterViewData> _serverRecords = [];
    private EFilterViewLegend _currentFilterViewLegend = EFilterViewLegend.Alliance;
    private bool _isInWorld,
        _awaitsFullAnswer,
        _isStale,
        _wantsAll;
    private double _nextTick,
        _lastCacheReset,
        _leavesAt;
    private Vector2? _prevViewpointOnField;
    private Area _filledFor;
    private readonly MarkerCrowd _crowd = new();
    private int _gathered;
    private bool _isArranged;

    private bool IsAllDue => _wantsAll || GameClock.RealTime >= _lastCacheReset + CacheResetDelayInSeconds;

    public Signal<EFilterViewLegend> OnFilterViewLegendChanged { get; } = new();

    public EFilterViewLegend CurrentFilterViewLegend
    {
        get => _currentFilterViewLegend;
        set
        {
            _currentFilterViewLegend = value;
            _isStale = true;
            OnFilterViewLegendChanged.Raise(value);
        }
    }

    /// <summary>All markers that are on the map now.</summary>
    public IEnumerable<FilterMapFieldObjectBase> FilterMapObjectList =>
        _filterViewObjectContainers.Values.SelectMany(static container => container.ObjectList);

    /// <summary>The markers, with the most important first, in the order in which they were last checked for overlaps.</summary>
    internal ReadOnlySpan<FilterMapFieldObjectBase> Arranged => _crowd.Markers;

    /// <summary>
    /// Whether the camera has left the farthest zoom, but markers are still shown until the icons of the nearer map are there.
    /// </summary>
    public bool StandsForMap => _prevViewpointOnField is not null && !CameraManager.Instance.IsFilterView;

    /// <summary>
    /// Returns the position of the building or camp whose icon or name is at a point of the screen; null if none is, or if the map is not
    /// at the farthest zoom.
    /// </summary>
    public Vector2? FindPlaceAt(Vector2 screenPoint)
    {
        var camera = CameraManager.Instance;
        if (!camera.IsFilterView)
            return null;
        var ground = MathUtil.SwizzleXY(camera.ScreenToFieldPoint(screenPoint));
        return FilterMapObjectList
            .Where(marker => marker.IsAt(screenPoint, ground))
            .MaxBy(static marker => marker.Weight)
            ?.FilterViewData?.GetWorldPosition();
    }

    /// <summary>
    /// Begins to ask the server for buildings and camps, since the player has entered a world. Also adds the alliances' resource fields,
    /// whose positions are in the map's data.
    /// </summary>
    public void EnterWorld()
    {
        _isInWorld = true;
        _wantsAll = true;
        _prevViewpointOnField = null;
        foreach (var spot in FieldMapResource.GetStaticSpotGroupNode(EFieldObjectType.AllianceResourceObject)?.SpotDataList ?? [])
        {
            if (DataContext.Tables.FieldObjectAllianceResourceObject.GetDataNodeByIndex(spot.SpawnId) is not { } row)
                continue;
            SpawnOrUpdate(
                new AllianceResourceObjectFilterViewData
                {
                    type = EFieldObjectType.AllianceResourceObject,
                    objectId = spot.TemplateId,
                    position = MathUtil.SwizzleXY(spot.Position),
                    resourceObjectType = row.AllianceResourceObjectType,
                    templateId = row.TemplateId,
                }
            );
        }
    }

    /// <summary>Removes all data and markers, and asks the server for nothing until the next `EnterWorld`.</summary>
    public void ClearAll()
    {
        _isInWorld = false;
        foreach (var container in _filterViewObjectContainers.Values)
        {
            container.Stop();
            container.Clear();
        }
        _filterViewObjectContainers.Clear();
        _serverRecords.Clear();
    }

    /// <summary>
    /// Adds the data of a building or camp, or replaces the data with the same id. Kinds that the farthest zoom does not show and positions
    /// outside the world are ignored.
    /// </summary>
    public void SpawnOrUpdate(FilterViewData record)
    {
        var place = new FilterViewCommon(record);
        if (place.Legend is not { } legend || !FogData.IsValidFogIndex(FogData.IndexAt(record.position)))
            return;
        GetFilterViewObjectContainer(legend).SpawnOrUpdate(place);
        _isStale = true;
    }

    /// <summary>Removes a building or camp and its marker.</summary>
    public void Despawn(FilterViewData record)
    {
        var place = new FilterViewCommon(record);
        if (place.Legend is { } legend)
            _filterViewObjectContainers.GetValueOrDefault(legend)?.RemoveData(place);
    }

    public void OnSC_FILTER_VIEW_REQUEST(SC_FILTER_VIEW_REQUEST message)
    {
        if (_awaitsFullAnswer)
            DropMissingFrom(message.viewObjects);
        _awaitsFullAnswer = false;
        foreach (var record in message.viewObjects.OfType<FilterViewData>())
        {
            _serverRecords[record.objectId] = record;
            SpawnOrUpdate(record);
        }
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        ClearAll();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        CameraManager.Instance.OnCameraZoomedAfterSetCamera.Listen(Life, ScaleMarkers);
        AllianceManager.Instance.OnMyAllianceIdChanged.Listen(Life, _ => OnMyAllianceChanged());
        AllianceManager.Instance.OnVisionDataChanged.Listen(Life, RefreshMarkers);
    }

    protected override void OnFrame()
    {
        var camera = CameraManager.Instance;
        if (!_isInWorld)
            return;
        // When the camera leaves the farthest zoom, the icons of the nearer map replace the markers. The markers stay until these icons are
        // there.
        if (camera.IsFilterView || FieldObjectContextManager.Instance.IsAwaitingWord || !UISceneManager.IsViewWhole)
            _leavesAt = GameClock.RealTime + IconDelaySeconds;
        if (!camera.IsFilterView)
        {
            if (GameClock.RealTime >= _leavesAt || !LODViewResource.IsFieldMinimalizeView(camera.CurrentLod))
                LeavePlan();
            GiveWayToIcons();
            // The server is asked for the buildings and camps before the camera reaches the farthest zoom.
            if (IsAllDue && LODViewResource.IsFieldMinimalizeView(camera.CurrentLod))
                Ask(camera.ViewPointOnField);
            return;
        }
        var hasJustCome = _prevViewpointOnField is null;
        if (hasJustCome || GameClock.RealTime >= _nextTick)
            OnEverySecond(camera.ViewPointOnField);
        if (_isStale || camera.ViewBox2D.Intersect(_filledFor).Size.Length() < camera.ViewBox2D.Size.Length() - 1)
            UpdateContainers(camera.ViewBox2D.Grown(camera.ViewBox2D.Width * ViewMargin));
        if (hasJustCome)
            foreach (var container in _filterViewObjectContainers.Values)
                container.Work(FirstMarkers);
        ArrangeMarkers();
    }

    // Hides the marker of each building or camp whose icon on the nearer map has been made, since the icon replaces the marker.
    private void GiveWayToIcons()
    {
        foreach (var container in _filterViewObjectContainers.Values)
        foreach (var marker in container.ObjectList)
            if (FieldObjectManager.Instance.GetFieldObject(marker.FilterViewData!.GetObjectId()) is not null)
                marker.Room = 0;
    }

    // Shrinks or hides cities that would overlap more important markers, whenever markers or their sizes have changed.
    private void ArrangeMarkers()
    {
        var version = 0;
        foreach (var container in _filterViewObjectContainers.Values)
            version += container.Version;
        if (version == _gathered && _isArranged)
            return;
        if (version != _gathered)
            _crowd.Gather(FilterMapObjectList);
        (_gathered, _isArranged) = (version, true);
        _crowd.Arrange();
    }

    private void OnEverySecond(Vector2 viewpoint)
    {
        var hasMoved = _prevViewpointOnField is not { } last || Vector2.Distance(last, viewpoint) >= MinFilterViewRequestCameraDelta;
        _prevViewpointOnField = viewpoint;
        _nextTick = GameClock.RealTime + 1;
        // The fog may have changed, so the markers are checked again.
        _isStale = true;
        if (hasMoved || _wantsAll)
            Ask(viewpoint);
    }

    private void Ask(Vector2 viewpoint)
    {
        var resetCache = IsAllDue;
        _wantsAll = false;
        if (resetCache)
            _lastCacheReset = GameClock.RealTime;
        _awaitsFullAnswer |= resetCache;
        var request = new CS_FILTER_VIEW_REQUEST
        {
            filterType = EFilterViewType.Alliance,
            position = viewpoint,
            resetCache = resetCache,
        };
        NetworkManager.Instance.SendToServer(request, ignoreTimeoutMsg: true);
    }

    // Removes the buildings and camps that are missing from `all`, the server's complete list. Those of the player's alliance stay, since
    // other messages tell of them.
    private void DropMissingFrom(List<FilterViewData> all)
    {
        foreach (var record in all.OfType<FilterViewData>())
            _serverRecords.Remove(record.objectId);
        foreach (var record in _serverRecords.Values)
            if (!new FilterViewCommon(record).IsMineOrAlly())
                Despawn(record);
        _serverRecords.Clear();
    }

    // Updates the markers' colours, since other players have become friends or strangers.
    private void RefreshMarkers()
    {
        foreach (var marker in FilterMapObjectList)
            if (marker.FilterViewData is { } place)
                marker.UpdateData(place);
        _gathered = -1;
    }

    // Updates the markers for the player's new alliance. Also asks the server for all buildings and camps again: the markers of the former
    // alliance's forts are removed with the alliance's data, but the forts still stand.
    private void OnMyAllianceChanged()
    {
        RefreshMarkers();
        _wantsAll = true;
    }

    private void LeavePlan()
    {
        if (_prevViewpointOnField is null)
            return;
        _prevViewpointOnField = null;
        UpdateContainers(default);
    }

    private void UpdateContainers(Area ground)
    {
        _isStale = false;
        _filledFor = ground;
        foreach (var (legend, container) in _filterViewObjectContainers)
            container.Update(legend == EFilterViewLegend.Default || legend == CurrentFilterViewLegend ? ground : default);
    }

    private void ScaleMarkers()
    {
        _isArranged = false;
        var distance = CameraManager.Instance.DistanceFromViewPoint;
        foreach (var container in _filterViewObjectContainers.Values)
        foreach (var marker in container.ObjectList)
            marker.ApplyScale(distance);
    }

    private FilterViewObjectContainer GetFilterViewObjectContainer(EFilterViewLegend legend)
    {
        if (_filterViewObjectContainers.TryGetValue(legend, out var container))
            return container;
        container = new FilterViewObjectContainer(FieldTransformManager.Instance.MainField.Get(FieldTransform.EFlag.FilterView)?.Owner);
        container.Start();
        _filterViewObjectContainers[legend] = container;
        return container;
    }
}
