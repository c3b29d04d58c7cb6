using System.Numerics;

namespace Verdanth;

/// <summary>
/// Shows the ground of the field that the player is in: the chunks that the camera sees, and what lies below them. It also tells what lies
/// at any position of the map.
/// </summary>
public sealed partial class TerrainManager : ComponentSingleton<TerrainManager>
{
    // How many chunks may be created in a frame, so that the game is not held up when the camera sees many new ones. Until all are there,
    // the background is seen between them.
    private const int NewChunksInFrame = 6;

    // How many chunks may be created in a frame where nobody sees them yet: beyond the screen's edge, or while the camera still shows the
    // map at the farthest zoom.
    private const int UnseenNewChunksInFrame = 1;

    // How many chunks may change their drawings in a frame, after a change of the zoom level.
    private const int ChangedChunksInFrame = 2;

    private readonly Dictionary<int, ChunkProxy> _chunkProxiesInView = [];
    private readonly List<(float Distance, int X, int Y)> _missing = [];
    private readonly List<int> _gone = [];

    // The chunks that do not show the zoom level `ShownLevel` yet.
    private readonly Queue<ChunkProxy> _stale = [];
    private readonly Lifetime _disposables = new();
    private ComponentListenerHandleBase? _levels;
    private SceneObject? _background;
    private BareGround? _ground;
    private Landscape? _landscape;

    // The area in which all chunks have been created.
    private MathUtil.Bounds2D _laidView;
    private ELevelOfDetail _level;

    // The area that the camera will see when its flight leaves the farthest zoom. Null without a flight, and for one that ends at the
    // farthest zoom.
    private MathUtil.Bounds2D? _landing;

    // The zoom level at the end of the camera's flight.
    private ELevelOfDetail _landingLevel;

    public FieldChangeTerrainDataBase? CurrentFieldChangeTerrainData { get; private set; }

    /// <summary>The lines on which rivers and roads are drawn; empty until the ground is laid.</summary>
    public List<Way> RiverWays { get; internal set; } = [];
    public List<Way> RoadWays { get; internal set; } = [];

    /// <summary>
    /// The lines on which whole rivers are drawn, and the widths of these drawings with both banks. `RiverWays` follow only the deep water.
    /// </summary>
    public List<Way> WaterWays { get; internal set; } = [];

    /// <summary>Points of roads near bridges, where a road may be drawn beside its line in the map data.</summary>
    public List<Vector2> Detours { get; internal set; } = [];

    /// <summary>
    /// The positions of tall trees beside rivers. No other plants stand there, since they would be drawn over the crowns.
    /// </summary>
    public List<Vector2> BankTrees { get; internal set; } = [];

    /// <summary>The bridges and the gates of passes. Marches that come by are led over them.</summary>
    public List<Bridge> Bridges { get; internal set; } = [];

    /// <summary>The cities that are shown in full, not as single pictures. Each change replaces the list by a new one.</summary>
    public IReadOnlyList<Town> Towns { get; private set; } = [];

    public MapInfo? MapInfo => CurrentFieldChangeTerrainData?.MapInfo;
    public int MapSize => MapInfo?.MapSize ?? 0;
    public int ChunkSize => MapInfo?.ChunkSize ?? 0;

    [Listed]
    public Area WorldBounds => CurrentFieldChangeTerrainData?.WorldBounds ?? default;
    public float WorldWidth => MapSize * ChunkSize;
    public float WorldHeight => WorldWidth;
    public bool ShouldRenderDecos => CurrentFieldChangeTerrainData?.ShouldRenderDecos ?? false;
    public bool UseTerritory => CurrentFieldChangeTerrainData?.UseTerritory ?? false;
    public bool SingleLOD => CurrentFieldChangeTerrainData?.SingleLOD ?? false;

    /// <summary>The zoom level for which the chunks are drawn. During a flight of the camera that is the level at its end.</summary>
    public ELevelOfDetail ShownLevel => _landing is null ? CameraManager.Instance.CurrentLod : _landingLevel;

    /// <summary>
    /// Whether the camera is so near that the chunks' plants, which would be far too large beside a city, give way to those of
    /// `Countryside`. In the introduction's battle the city brings its own plants, and the chunks' are hidden as soon as the city is seen
    /// from near.
    /// </summary>
    public bool ShowsCountryside =>
        SingleLOD
            ? LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod)
            : LODViewResource.IsCountrysideView(CameraManager.Instance.CurrentLod);

    /// <summary>
    /// Whether the ground that the camera sees has all its chunks, with everything that grows on them. Always true at the farthest zoom,
    /// which shows no chunks.
    /// </summary>
    public bool IsLaid
    {
        get
        {
            if (CameraManager.Instance.IsFilterView)
                return true;
            if (_stale.Count > 0 || DecoUpdater.Instance.IsSettling)
                return false;
            if (CurrentFieldChangeTerrainData is { RenderMapByChunk: true } && _laidView != CameraManager.Instance.InjectionBound2D)
                return false;
            foreach (var chunk in _chunkProxiesInView.Values)
                if (!chunk.IsThere)
                    return false;
            return true;
        }
    }

    private SceneObject? TerrainParent => CurrentFieldChangeTerrainData?.Parents.Get(FieldTransform.EFlag.Terrain)?.Owner;

    /// <summary>Whether a position lies on the map. Its edges count as on the map.</summary>
    [Listed]
    public bool IsWithinMyWorld(Vector2 place) => place.X >= 0 && place.Y >= 0 && place.X <= WorldWidth && place.Y <= WorldHeight;

    /// <summary>Whether a river or a road runs within the radius around a position.</summary>
    public bool IsBare(Vector2 place, float radius) => MapInfo?.IsBare(place, radius) == true;

    /// <summary>Whether an old river's bed, a frozen stream or tracks run within the radius around a position.</summary>
    public bool HasTrace(Vector2 place, float radius) => MapInfo?.HasTrace(place, radius) == true;

    /// <summary>Whether mountains stand within the radius around a position.</summary>
    public bool IsRocky(Vector2 place, float radius) => MapInfo?.IsRocky(place, radius) == true;

    /// <summary>Removes the map's own plants from the area of a city, until `town.Ground` is destroyed.</summary>
    public void Settle(Town town)
    {
        if (Towns.Contains(town))
            return;
        if (!Towns.Any(one => one.Ground == town.Ground))
            town.Ground.Life.OnEnd(() => Leave(town.Ground));
        Towns = [.. Towns.Where(one => one.Ground != town.Ground), town];
    }

    /// <summary>Brings the map's own plants back to the area of a city.</summary>
    public void Leave(Component ground) => Towns = [.. Towns.Where(one => one.Ground != ground)];

    /// <summary>Returns what a chunk is made of; null outside the map.</summary>
    public ChunkMetaData? GetLand(int x, int y) =>
        MapInfo?.GetChunkInfo(x, y) is { } chunk
            ? IChunkResource.Of(CurrentFieldChangeTerrainData!.ChunkResourceAssetType)?.GetChunkMetaData(chunk.ChunkResourceId)
            : null;

    /// <summary>Returns what the chunk at any position is made of. Outside the map that is the land around it.</summary>
    public ChunkMetaData GetLandAround(int x, int y) => _ground!.LandAround(x, y);

    /// <summary>
    /// Returns the kind of ground that is seen at a position. Near the borders of sand and snow, that may differ from what the chunk is
    /// made of.
    /// </summary>
    public GroundKind GroundAt(Vector2 place) => _ground?.KindAt(place) ?? GroundKind.Grass;

    /// <summary>Whether no border of sand or snow runs within this distance of a position.</summary>
    public bool IsOneGround(Vector2 place, float reach)
    {
        if (_ground?.LeavesGrass(place) != true)
            return true;
        var kind = GroundAt(place);
        return GroundAt(place + new Vector2(reach, 0)) == kind
            && GroundAt(place - new Vector2(reach, 0)) == kind
            && GroundAt(place + new Vector2(0, reach)) == kind
            && GroundAt(place - new Vector2(0, reach)) == kind;
    }

    /// <summary>
    /// Returns whether a position lies in the desert or in the green, by its chunk. Objects on the map are drawn accordingly.
    /// </summary>
    public ThemeType GetThemeTypeToPosition(Vector2 place) =>
        MapInfo is { } map && Cell(place, map) is var (x, y) && GetLand(x, y) is { } land ? land.Theme : ThemeType.Forest;

    /// <summary>
    /// Waits between two steps of creating ground that nobody sees yet. It waits for the next frame, and longer while pictures are loading
    /// that the player will see first.
    /// </summary>
    internal static async Task NextPiece(CancellationToken token)
    {
        do await Wait.NextFrame(token);
        while (Assets.IsHurried);
    }

    /// <summary>
    /// The layout of the map that is shown: where its ground, shore, rivers, roads and mountains lie. It is dropped when all of these have
    /// been created, since only their creation reads it.
    /// </summary>
    internal Landscape Landscape
    {
        get
        {
            if (_landscape?.Map != MapInfo)
                _landscape = new Landscape(
                    MapInfo!,
                    Ridges.FindPasses(),
                    IChunkResource.Of(CurrentFieldChangeTerrainData!.ChunkResourceAssetType)
                );
            return _landscape!;
        }
    }

    // Has other threads work out the map that will probably be entered first, while the title screen logs in. With `WatchContent` nothing
    // is worked out ahead, since the drawings may still change.
    private void ExpectUsualMap()
    {
        var runtime = Runtime.Current;
        if (!runtime.Host.Draws || runtime.Options.WatchContent || FieldMapResource.Instance.UsualMap is not var (index, map))
            return;
        _landscape = new Landscape(map, Ridges.FindPasses(index), IChunkResource.Of(EChunkResourceAssetType.MainChunk));
        _landscape.MakeAhead();
    }

    /// <summary>Removes the ground and lays that of another field.</summary>
    public void ChangeField(FieldChangeTerrainDataBase? field)
    {
        Release();
        CurrentFieldChangeTerrainData = field;
        if (field is null)
            return;
        _ground = field.MapInfo is { } map ? new BareGround(map, IChunkResource.Of(field.ChunkResourceAssetType)) : null;
        CameraManager.Instance.WorldBounds = field.WorldBounds;
        CameraManager.Instance.Shore = field.Shore;
        if (!field.SingleLOD)
            _levels = CameraManager.Instance.AddLODChangedListener(OnLodChanged);
        _level = CameraManager.Instance.CurrentLod;
        CameraManager.Instance.OnFlight.Listen(_disposables, OnFlight);
        Options.SubscribeGraphicQuality(_ => RefreshChunks()).EndWith(_disposables);
        CreateFieldAreas(field);
        CreateTerritory();
        CreateBackground(field).Forget();
        if (!field.RenderMapByChunk)
            CreateChunkAll();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        ExpectUsualMap();
        // When drawings have been loaded anew, the ground is laid anew, since it still uses parts of the old ones.
        Assets.Refreshed.Listen(
            Life,
            path =>
            {
                if (path is not ("atlas/map.atlas" or "atlas/ground.atlas"))
                    return;
                _landscape = null;
                ChangeField(CurrentFieldChangeTerrainData);
            }
        );
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        Release();
    }

    protected override void OnFrame()
    {
        if (CurrentFieldChangeTerrainData is { RenderMapByChunk: true })
            RenderMap();
        RenderTerritory();
    }

    /// <summary>Creates the chunks that the camera has begun to see, the nearest first, and removes those that it no longer sees.</summary>
    public void RenderMap()
    {
        if (MapInfo is not { } map || TerrainParent is null)
            return;
        var camera = CameraManager.Instance;
        var isAhead = camera.IsFilterView;
        // The farthest zoom shows no chunks, so none are created, unless the camera is flying to a nearer zoom: then `_landing` is set.
        if (isAhead && _landing is null)
        {
            RefreshStale();
            return;
        }
        var view = isAhead ? _landing!.Value : camera.InjectionBound2D;
        if (view != _laidView)
            KeepOnly(view, map);
        if (RefreshStale() || view == _laidView)
            return;
        FindMissing(view, map);
        var made = 0;
        foreach (var (_, x, y) in _missing)
        {
            var isSeen = !isAhead && camera.ViewBox2D.Overlaps(Area.Around(Centre(x, y, map), new Vector2(map.ChunkSize)));
            if (made >= (isSeen ? NewChunksInFrame : UnseenNewChunksInFrame))
                continue;
            CreateChunk(x, y);
            made++;
        }
        if (made == _missing.Count)
            _laidView = view;
    }

    // Lists the chunks in the area `view` that have not been created yet, the nearest first.
    private void FindMissing(MathUtil.Bounds2D view, MapInfo map)
    {
        var from = Cell(view.Min, map);
        var to = Cell(view.Max, map);
        var centre = (view.Min + view.Max) / 2;
        _missing.Clear();
        for (var x = Math.Max(from.X, 0); x <= Math.Min(to.X, map.MapSize - 1); x++)
        for (var y = Math.Max(from.Y, 0); y <= Math.Min(to.Y, map.MapSize - 1); y++)
            if (!_chunkProxiesInView.ContainsKey(x + y * map.MapSize))
                _missing.Add((Vector2.DistanceSquared(centre, Centre(x, y, map)), x, y));
        _missing.Sort();
    }

    // Removes the chunks outside the area `view`.
    private void KeepOnly(MathUtil.Bounds2D view, MapInfo map)
    {
        var from = Cell(view.Min, map);
        var to = Cell(view.Max, map);
        _gone.Clear();
        foreach (var key in _chunkProxiesInView.Keys)
            if (key % map.MapSize < from.X || key % map.MapSize > to.X || key / map.MapSize < from.Y || key / map.MapSize > to.Y)
                _gone.Add(key);
        foreach (var key in _gone)
        {
            if (_chunkProxiesInView.Remove(key, out var chunk))
                ObjectPool.Keep(chunk.OrNull()?.Owner);
        }
    }

    private void CreateChunkAll()
    {
        for (var x = 0; x < MapSize; x++)
        for (var y = 0; y < MapSize; y++)
            CreateChunk(x, y);
    }

    private void CreateChunk(int x, int y)
    {
        if (
            MapInfo is not { } map
            || map.GetChunkInfo(x, y) is not { } info
            || IChunkResource.Of(CurrentFieldChangeTerrainData!.ChunkResourceAssetType) is not { } resource
        )
            return;
        if (ObjectPool.Take(resource.ChunkProxyTemplate, TerrainParent)?.Find<ChunkProxy>() is not { } chunk)
            return;
        var key = x + y * map.MapSize;
        _chunkProxiesInView[key] = chunk;
        chunk.SetChunkMetaData(key, info, Centre(x, y, map), resource);
    }

    private async Task CreateBackground(FieldChangeTerrainDataBase field)
    {
        if (
            field.MapInfo!.BackgroundAsset is not { Address.Length: > 0 } template
            || await ObjectPool.TakeAsync(template, TerrainParent, field.Center) is not { } background
        )
            return;
        // While the template was loading, another field may have been entered, or this one anew.
        if (CurrentFieldChangeTerrainData == field && !_background.IsAlive())
            (_background, _landscape) = (background, null);
        else
            background.Destroy();
    }

    /// <summary>Draws all chunks at once as the camera's zoom level and the graphic quality demand.</summary>
    public void RefreshChunks()
    {
        _stale.Clear();
        foreach (var chunk in _chunkProxiesInView.Values)
            chunk.OnLodChanged(ShownLevel);
    }

    // Has the chunks change their drawings over the next frames: all in one frame would hold up the game.
    private void RefreshChunksSoon()
    {
        _stale.Clear();
        foreach (var chunk in _chunkProxiesInView.Values)
            _stale.Enqueue(chunk);
    }

    // Updates some of the chunks that do not show the current zoom level yet. Returns true when that was enough work for one frame.
    private bool RefreshStale()
    {
        var count = 0;
        while (count < ChangedChunksInFrame && _stale.TryDequeue(out var chunk))
            if (_chunkProxiesInView.GetValueOrDefault(chunk.ChunkIndex) == chunk && chunk.OnLodChanged(ShownLevel))
                count++;
        return count == ChangedChunksInFrame;
    }

    private void OnFlight(CameraView view)
    {
        // Forgets where the last flight ended. `_landing` is still set if that flight ended on the zoom level on which it began, since
        // `OnLodChanged` was not called then.
        _landing = null;
        var camera = CameraManager.Instance;
        _landingLevel = camera.GetLODByDistance(view.Distance);
        if (SingleLOD || LODViewResource.IsFilterView(_landingLevel))
            return;
        var seen = camera.ViewBox2D.Size * (CameraSettingResource.Instance.PlanDistance / camera.DistanceFromViewPoint);
        _landing = new(view.Place - seen / 2, view.Place + seen / 2);
        if (camera.IsFilterView)
            KeepOnly(_landing.Value, MapInfo!);
        RefreshChunksSoon();
    }

    private void OnLodChanged(ELevelOfDetail level)
    {
        _landing = null;
        var isEnterFieldView = LODViewResource.IsFieldView(level) && !LODViewResource.IsFieldView(_level);
        _level = level;
        RefreshChunksSoon();
        if (isEnterFieldView && GameManager.Instance is { IsEndLogin: true })
            UpdateFieldArea(CameraManager.Instance.ViewPointOnField);
    }

    private void Release()
    {
        _disposables.Clear();
        _levels?.Clear();
        _stale.Clear();
        ReleaseTerritory();
        ReleaseFieldAreas();
        CurrentFieldChangeTerrainData = null;
        RiverWays = [];
        WaterWays = [];
        RoadWays = [];
        Detours = [];
        BankTrees = [];
        Bridges = [];
        _background?.Destroy();
        _background = null;
        foreach (var chunk in _chunkProxiesInView.Values)
            ObjectPool.Keep(chunk.OrNull()?.Owner);
        _chunkProxiesInView.Clear();
        _laidView = default;
        _landing = null;
    }

    private static (int X, int Y) Cell(Vector2 place, MapInfo map) =>
        ((int)MathF.Floor(place.X / map.ChunkSize), (int)MathF.Floor(place.Y / map.ChunkSize));

    private static Vector2 Centre(int x, int y, MapInfo map) => new((x + 0.5f) * map.ChunkSize, (y + 0.5f) * map.ChunkSize);
}
