using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The markers on the plan of the world: it keeps their records, asks the server for more, and shows those near the view.</summary>
public sealed class FilterViewManager : ComponentSingleton<FilterViewManager>
{
    // The server is asked once a second while the view point moves at least this far in it.
    private const float MinFilterViewRequestCameraDelta = 10;
    private const int CacheResetDelayInSeconds = 30;

    // Seconds from the moment when the map is laid, and the server has told what stands there, until that is seen.
    private const double Overlap = 0.7;

    // So many markers of each legend are there with the plan itself; the others follow little by little.
    private const int MarkersAtOnce = 100;

    // Of the view's width: markers are made this far beyond its edges, so that a pan finds them there.
    private const float Margin = 0.3f;

    private readonly Dictionary<EFilterViewLegend, FilterViewObjectContainer> _filterViewObjectContainers = [];

    // No message tells that something of this has gone: it has when an answer that tells everything leaves it out.
    private readonly Dictionary<long, FilterViewData> _told = [];
    private EFilterViewLegend _currentFilterViewLegend = EFilterViewLegend.Alliance;
    private bool _isInWorld,
        _awaitsAll,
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

    /// <summary>The markers that stand on the plan now.</summary>
    public IEnumerable<FilterMapFieldObjectBase> FilterMapObjectList =>
        _filterViewObjectContainers.Values.SelectMany(static container => container.ObjectList);

    /// <summary>The same as they were last given room among one another.</summary>
    internal ReadOnlySpan<FilterMapFieldObjectBase> Arranged => _crowd.Markers;

    /// <summary>The camera has left the plan, whose markers are still there until the map's own icons are.</summary>
    public bool StandsForMap => _prevViewpointOnField is not null && !CameraManager.Instance.IsFilterView;

    /// <summary>The place whose icon or name is seen at a point of the screen; null beside all of them, and away from the plan.</summary>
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

    /// <summary>A world has been entered, the player's own or another: from now on its server is asked.</summary>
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

    /// <summary>Forgets all records, and asks nobody until the next `EnterWorld`.</summary>
    public void ClearAll()
    {
        _isInWorld = false;
        foreach (var container in _filterViewObjectContainers.Values)
        {
            container.Stop();
            container.Clear();
        }
        _filterViewObjectContainers.Clear();
        _told.Clear();
    }

    /// <summary>Adds a record, or replaces the one of its id. Kinds that the plan does not show, and places outside the world, are left out.</summary>
    public void SpawnOrUpdate(FilterViewData record)
    {
        var place = new FilterViewCommon(record);
        if (place.Legend is not { } legend || !FogData.IsValidFogIndex(FogData.IndexAt(record.position)))
            return;
        GetFilterViewObjectContainer(legend).SpawnOrUpdate(place);
        _isStale = true;
    }

    /// <summary>Takes a record and its marker away.</summary>
    public void Despawn(FilterViewData record)
    {
        var place = new FilterViewCommon(record);
        if (place.Legend is { } legend)
            _filterViewObjectContainers.GetValueOrDefault(legend)?.RemoveData(place);
    }

    public void OnSC_FILTER_VIEW_REQUEST(SC_FILTER_VIEW_REQUEST message)
    {
        if (_awaitsAll)
            DropMissingFrom(message.viewObjects);
        _awaitsAll = false;
        foreach (var record in message.viewObjects.OfType<FilterViewData>())
        {
            _told[record.objectId] = record;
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
        // On the way down each marker stays until the map's own icon is there.
        if (camera.IsFilterView || FieldObjectContextManager.Instance.IsAwaitingWord || !UISceneManager.IsViewWhole)
            _leavesAt = GameClock.RealTime + Overlap;
        if (!camera.IsFilterView)
        {
            if (GameClock.RealTime >= _leavesAt || !LODViewResource.IsFieldMinimalizeView(camera.CurrentLod))
                LeavePlan();
            GiveWayToIcons();
            // What the plan shows is known before the camera comes there.
            if (IsAllDue && LODViewResource.IsFieldMinimalizeView(camera.CurrentLod))
                Ask(camera.ViewPointOnField);
            return;
        }
        var hasJustCome = _prevViewpointOnField is null;
        if (hasJustCome || GameClock.RealTime >= _nextTick)
            OnEverySecond(camera.ViewPointOnField);
        if (_isStale || camera.ViewBox2D.Intersect(_filledFor).Size.Length() < camera.ViewBox2D.Size.Length() - 1)
            UpdateContainers(camera.ViewBox2D.Grown(camera.ViewBox2D.Width * Margin));
        if (hasJustCome)
            foreach (var container in _filterViewObjectContainers.Values)
                container.Work(MarkersAtOnce);
        ArrangeMarkers();
    }

    private void GiveWayToIcons()
    {
        foreach (var container in _filterViewObjectContainers.Values)
        foreach (var marker in container.ObjectList)
            if (FieldObjectManager.Instance.GetFieldObject(marker.FilterViewData!.GetObjectId()) is not null)
                marker.Room = 0;
    }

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
        // The fog may have changed.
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
        _awaitsAll |= resetCache;
        var request = new CS_FILTER_VIEW_REQUEST
        {
            filterType = EFilterViewType.Alliance,
            position = viewpoint,
            resetCache = resetCache,
        };
        NetworkManager.Instance.SendToServer(request, ignoreTimeoutMsg: true);
    }

    // What belongs to the own alliance comes and goes with its vision.
    private void DropMissingFrom(List<FilterViewData> all)
    {
        foreach (var record in all.OfType<FilterViewData>())
            _told.Remove(record.objectId);
        foreach (var record in _told.Values)
            if (!new FilterViewCommon(record).IsMineOrAlly())
                Despawn(record);
        _told.Clear();
    }

    /// <summary>Friends have become strangers, or the other way round: the markers that stand take their new colours.</summary>
    private void RefreshMarkers()
    {
        foreach (var marker in FilterMapObjectList)
            if (marker.FilterViewData is { } place)
                marker.UpdateData(place);
        _gathered = -1;
    }

    /// <summary>The old alliance's forts have left the plan with its vision, so the server is asked for everything anew.</summary>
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
