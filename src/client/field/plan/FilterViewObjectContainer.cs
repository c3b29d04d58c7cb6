using System.Numerics;

namespace Verdanth;

/// <summary>
/// Keeps the buildings and camps of one `EFilterViewLegend`, and shows markers at the farthest zoom for those that are near what the camera
/// sees and out of the fog.
/// </summary>
public sealed class FilterViewObjectContainer(SceneObject? parent)
    : QueuedQuadTreeSpawner<FilterViewCommon>(new FilterViewQuadTree(), UpdaterPresetType.FilterView, GetCurrBatchCount)
{
    private const string MarkerTemplate = "FilterMapMarker";

    // The radius of every building and camp in map units, when `FogData.IsAreaVisible` checks whether fog hides it.
    private const float SeenRadius = 10;

    private readonly Dictionary<long, FilterMapFieldObjectBase> _filterMapFieldObjects = [];

    /// <summary>A number that increases with each change of the markers.</summary>
    public int Version { get; private set; }

    public Dictionary<long, FilterMapFieldObjectBase>.ValueCollection ObjectList => _filterMapFieldObjects.Values;

    /// <summary>Adds a building or camp, or replaces the one with its id and updates its marker.</summary>
    public void SpawnOrUpdate(FilterViewCommon place)
    {
        AddData(place);
        _filterMapFieldObjects.GetValueOrDefault(place.GetObjectId())?.UpdateData(place);
        Version++;
    }

    protected override long GetKey(FilterViewCommon data) => data.GetObjectId();

    // Buildings and camps in the fog have no marker, since it would be seen through the transparent fog.
    protected override bool CanSpawnData(FilterViewCommon data) =>
        FogManager.Instance.FogData.IsAreaVisible(data.GetWorldPosition(), SeenRadius);

    protected override bool InternalSpawnObject(FilterViewCommon data)
    {
        // The building or camp may have changed or gone while its marker waited to be made.
        if (GameStarter.GameWillExit || !Records.TryGetValue(data.GetObjectId(), out var latest))
            return false;
        if (ObjectPool.Take(MarkerTemplate, parent)?.Find<FilterMapFieldObjectBase>() is not { } marker)
            return false;
        _filterMapFieldObjects[latest.GetObjectId()] = marker;
        marker.Initialize(latest);
        Version++;
        return true;
    }

    protected override void InternalDespawnObject(FilterViewCommon data)
    {
        if (!_filterMapFieldObjects.Remove(data.GetObjectId(), out var marker) || marker.IsDead || GameStarter.GameWillExit)
            return;
        marker.Deinitialize();
        Version++;
        ObjectPool.Keep(marker.Owner);
    }

    private static int GetCurrBatchCount(FPSUpdater.FPSState state) =>
        state switch
        {
            FPSUpdater.FPSState.Fast => 20,
            FPSUpdater.FPSState.Normal => 10,
            _ => 5,
        };

    private sealed class FilterViewQuadTree() : QuadTree<FilterViewCommon>(50, new Area(0, 0, WorldUtil.WorldSize, WorldUtil.WorldSize))
    {
        protected override long GetId(FilterViewCommon data) => data.GetObjectId();

        protected override Area GetRect(FilterViewCommon data) => Area.Around(data.GetWorldPosition(), new Vector2(20));
    }
}
