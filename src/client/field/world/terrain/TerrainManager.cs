using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The ground of the field that the player is in: chunks around the view, and what lies below them. It knows how large the world is.
/// </summary>
public sealed partial class TerrainManager : ComponentSingleton<TerrainManager>
{
    // In a frame, so that a wide view does not stop the game; the background shows where one is still missing.
    private const int MostNewChunks = 6;

    // The same for those that nobody sees yet: beyond the view's edge, and below a flight that is still over the plan of the world.
    private const int MostNewChunksAhead = 1;

    // The same for those that only change their look, at a new zoom level.
    private const int MostChangedChunks = 2;

    private readonly Dictionary<int, ChunkProxy> _chunkProxiesInView = [];
    private readonly List<(float Distance, int X, int Y)> _missing = [];
    private readonly List<int> _gone = [];

    // Those that do not show yet what belongs to the camera's level or to the end of its flight.
    private readonly Queue<ChunkProxy> _stale = [];
    private readonly Lifetime _disposables = new();
    private ComponentListenerHandleBase? _levels;
    private SceneObject? _background;
    private BareGround? _ground;
    private Landscape? _landscape;
    private MathUtil.Bounds2D _done;
    private ELevelOfDetail _level;

    // The ground that a flight will see when it comes down from the plan of the world, and the level at its end.
    private MathUtil.Bounds2D? _landing;
    private ELevelOfDetail _landingLevel;

    public FieldChangeTerrainDataBase? CurrentFieldChangeTerrainData { get; private set; }

    /// <summary>Where rivers and roads are drawn; empty until the ground is laid.</summary>
    public List<Way> RiverWays { get; internal set; } = [];
    public List<Way> RoadWays { get; internal set; } = [];

    /// <summary>The rivers' water from bank to bank.</summary>
    public List<Way> WaterWays { get; internal set; } = [];

    /// <summary>Points of roads that leave their beds to meet a bridge.</summary>
    public List<Vector2> Detours { get; internal set; } = [];

    /// <summary>Tall trees beside rivers. All other plants are drawn over them.</summary>
    public List<Vector2> BankTrees { get; internal set; } = [];

    /// <summary>Marches that come by lead over them.</summary>
    public List<Bridge> Bridges { get; internal set; } = [];

    /// <summary>Cities that stand there in full, in place of their pictures. Whenever one is built or grows, the list is a new one.</summary>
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

    /// <summary>Chunks look as this level asks: in flight, that of its end.</summary>
    public ELevelOfDetail ShownLevel => _landing is null ? CameraManager.Instance.CurrentLod : _landingLevel;

    /// <summary>
    /// The camera is as near as a city needs: in place of the chunks' plants, far too large there, are those of the `Countryside`. On the
    /// tutorial's field the city has only its own, and the chunks' are gone as soon as it is seen.
    /// </summary>
    public bool ShowsCountryside =>
        SingleLOD
            ? LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod)
            : LODViewResource.IsCountrysideView(CameraManager.Instance.CurrentLod);

    /// <summary>The ground in view has all its chunks, with everything that grows on them. The plan of the world does without.</summary>
    public bool IsLaid
    {
        get
        {
            if (CameraManager.Instance.IsFilterView)
                return true;
            if (_stale.Count > 0 || DecoUpdater.Instance.IsSettling)
                return false;
            if (CurrentFieldChangeTerrainData is { RenderMapByChunk: true } && _done != CameraManager.Instance.InjectionBound2D)
                return false;
            foreach (var chunk in _chunkProxiesInView.Values)
                if (!chunk.IsThere)
                    return false;
            return true;
        }
    }

    private SceneObject? TerrainParent => CurrentFieldChangeTerrainData?.Parents.Get(FieldTransform.EFlag.Terrain)?.Owner;

    /// <summary>The edges are inside.</summary>
    [Listed]
    public bool IsWithinMyWorld(Vector2 place) => place.X >= 0 && place.Y >= 0 && place.X <= WorldWidth && place.Y <= WorldHeight;

    /// <summary>A river or a road runs there.</summary>
    public bool IsBare(Vector2 place, float radius) => MapInfo?.IsBare(place, radius) == true;

    /// <summary>An old river's bed, a frozen stream or tracks run there.</summary>
    public bool HasTrace(Vector2 place, float radius) => MapInfo?.HasTrace(place, radius) == true;

    /// <summary>Mountains stand there.</summary>
    public bool IsRocky(Vector2 place, float radius) => MapInfo?.IsRocky(place, radius) == true;

    /// <summary>What grows there makes room for a city until its ground's life ends.</summary>
    public void Settle(Town town)
    {
        if (Towns.Contains(town))
            return;
        if (!Towns.Any(one => one.Ground == town.Ground))
            town.Ground.Life.OnEnd(() => Leave(town.Ground));
        Towns = [.. Towns.Where(one => one.Ground != town.Ground), town];
    }

    /// <summary>What grows there comes back.</summary>
    public void Leave(Component ground) => Towns = [.. Towns.Where(one => one.Ground != ground)];

    /// <summary>What a chunk is made of; null outside the map.</summary>
    public ChunkMetaData? GetLand(int x, int y) =>
        MapInfo?.GetChunkInfo(x, y) is { } chunk
            ? IChunkResource.Of(CurrentFieldChangeTerrainData!.ChunkResourceAssetType)?.GetChunkMetaData(chunk.ChunkResourceId)
            : null;

    /// <summary>The same for any place of a chunk: beyond the map, the land of the capes.</summary>
    public ChunkMetaData GetLandAround(int x, int y) => _ground!.LandAround(x, y);

    /// <summary>Where lands meet, that is not always what the place's chunk is made of.</summary>
    public GroundKind GroundAt(Vector2 place) => _ground?.KindAt(place) ?? GroundKind.Grass;

    /// <summary>No border of sand or snow runs so near to a place.</summary>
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

    /// <summary>Whether a place lies in the desert or in the green, by its chunk: things there look accordingly.</summary>
    public ThemeType GetThemeTypeToPosition(Vector2 place) =>
        MapInfo is { } map && Cell(place, map) is var (x, y) && GetLand(x, y) is { } land ? land.Theme : ThemeType.Forest;

    /// <summary>
    /// Between the pieces of land that is only seen later: one in a frame, and none while the player still waits for what is seen first.
    /// </summary>
    internal static async Task NextPiece(CancellationToken token)
    {
        do await Wait.NextFrame(token);
        while (Assets.IsHurried);
    }

    /// <summary>What lies on the map that is shown. It is kept until all of it has been laid.</summary>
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

    // Other threads work out what lies on the map that will probably be entered first, while the title logs in. Not where its drawings may change.
    private void ExpectUsualMap()
    {
        var runtime = Runtime.Current;
        if (!runtime.Host.Draws || runtime.Options.WatchContent || FieldMapResource.Instance.UsualMap is not var (index, map))
            return;
        _landscape = new Landscape(map, Ridges.FindPasses(index), IChunkResource.Of(EChunkResourceAssetType.MainChunk));
        _landscape.MakeAhead();
    }

    /// <summary>Clears the ground away and lays that of another field.</summary>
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
        // The ground holds pieces of the drawings that were there when it was laid.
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

    /// <summary>Lays the chunks that came into view, the nearest first, and takes away those that left it.</summary>
    public void RenderMap()
    {
        if (MapInfo is not { } map || TerrainParent is null)
            return;
        var camera = CameraManager.Instance;
        var isAhead = camera.IsFilterView;
        // The plan of the world does without chunks.
        if (isAhead && _landing is null)
        {
            RefreshStale();
            return;
        }
        var view = isAhead ? _landing!.Value : camera.InjectionBound2D;
        if (view != _done)
            KeepOnly(view, map);
        if (RefreshStale() || view == _done)
            return;
        FindMissing(view, map);
        var made = 0;
        foreach (var (_, x, y) in _missing)
        {
            var isSeen = !isAhead && camera.ViewBox2D.Overlaps(Area.Around(Centre(x, y, map), new Vector2(map.ChunkSize)));
            if (made >= (isSeen ? MostNewChunks : MostNewChunksAhead))
                continue;
            CreateChunk(x, y);
            made++;
        }
        if (made == _missing.Count)
            _done = view;
    }

    // The nearest first.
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

    // Takes away the chunks that lie elsewhere.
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
        // Another field was entered meanwhile, or this one anew.
        if (CurrentFieldChangeTerrainData == field && !_background.IsAlive())
            (_background, _landscape) = (background, null);
        else
            background.Destroy();
    }

    /// <summary>Lets all chunks show at once what belongs to the camera's level and the graphic quality.</summary>
    public void RefreshChunks()
    {
        _stale.Clear();
        foreach (var chunk in _chunkProxiesInView.Values)
            chunk.OnLodChanged(ShownLevel);
    }

    // All in one frame would hold it up.
    private void RefreshChunksSoon()
    {
        _stale.Clear();
        foreach (var chunk in _chunkProxiesInView.Values)
            _stale.Enqueue(chunk);
    }

    // True when there were enough for one frame.
    private bool RefreshStale()
    {
        var count = 0;
        while (count < MostChangedChunks && _stale.TryDequeue(out var chunk))
            if (_chunkProxiesInView.GetValueOrDefault(chunk.ChunkIndex) == chunk && chunk.OnLodChanged(ShownLevel))
                count++;
        return count == MostChangedChunks;
    }

    private void OnFlight(CameraView view)
    {
        // The flight before this one may have ended on the level on which it began, of which nobody is told.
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
        _done = default;
        _landing = null;
    }

    private static (int X, int Y) Cell(Vector2 place, MapInfo map) =>
        ((int)MathF.Floor(place.X / map.ChunkSize), (int)MathF.Floor(place.Y / map.ChunkSize));

    private static Vector2 Centre(int x, int y, MapInfo map) => new((x + 0.5f) * map.ChunkSize, (y + 0.5f) * map.ChunkSize);
}
