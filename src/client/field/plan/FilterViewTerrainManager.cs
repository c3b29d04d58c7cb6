using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The land of all alliances, as the plan of the world shows it. It also tells the server when the map shows icons.</summary>
public sealed class FilterViewTerrainManager : ComponentSingleton<FilterViewTerrainManager>
{
    // The tint is stronger from afar, where land is small.
    private const float Wash = 0.3f;
    private const float CoarseWash = 0.42f;

    // Fewer than near by: there is so much land in view. From this distance of the camera on nobody sees the corners of the coarsest outline.
    private const int OutlinePieces = 2;
    private const float CoarseFrom = 9000;
    private const double RequestSeconds = 5 * 60;

    private TerritoryPicture? _fine,
        _coarse;
    private bool _isInWorld,
        _isMinializeLod;
    private double _nextRequest;

    public TerritoryGrid Grid { get; } = new();

    /// <summary>The server has told of the land anew.</summary>
    public Signal OnChanged { get; } = new();

    /// <summary>A world has been entered, the player's own or another.</summary>
    public void EnterWorld()
    {
        _isInWorld = true;
        _isMinializeLod = false;
        _nextRequest = 0;
        RequestTerritoryFilterView();
    }

    public void ClearAll()
    {
        _isInWorld = false;
        Grid.Clear();
    }

    /// <summary>Tells the server whether the map shows icons. It may not have heard so when the line broke.</summary>
    public void TellView() =>
        NetworkManager.Instance.SendToServer(new CS_LOD_CHANGE { isSimplified = _isMinializeLod }, ignoreTimeoutMsg: true);

    /// <summary>The reply covers the whole world: what it leaves out is nobody's.</summary>
    public void OnSC_TERRITORY_FILTER_VIEW_REQUEST(SC_TERRITORY_FILTER_VIEW_REQUEST message)
    {
        Grid.Clear();
        foreach (var alliance in message.viewTerritories)
        {
            var hold = new Territory(default)
            {
                OwnAllianceId = alliance.allianceId,
                State = ETerritoryState.Activate,
                OwnAllianceColor = AllianceUtil.GetSymbolMainColor(alliance.color),
                OwnAllianceColorIndex = alliance.color,
                OwnKingdomServerId = alliance.serverId,
            };
            foreach (var square in alliance.territories)
            foreach (var index in square.occupationFlags.GetIndexes())
                Grid.Set(hold with { Index = index, OwnAllianceBuildingId = square.objectId });
        }
        OnChanged.Raise();
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        _fine?.Root.OrNull()?.Destroy();
        _coarse?.Root.OrNull()?.Destroy();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        CameraManager.Instance.AddLODChangedListener(OnLodChanged).EndWith(Life);
        if (FieldTransformManager.Instance.MainField.Get(FieldTransform.EFlag.FilterViewTerrain)?.Owner is not { } parent)
            return;
        _fine = new TerritoryPicture(Grid, parent, Wash, OutlinePieces);
        _coarse = new TerritoryPicture(Grid, parent, CoarseWash, 1);
    }

    protected override void OnFrame()
    {
        var camera = CameraManager.Instance;
        if (!_isInWorld || !camera.IsFilterView || _fine is null || _coarse is null)
            return;
        if (GameClock.RealTime >= _nextRequest)
        {
            _nextRequest = GameClock.RealTime + RequestSeconds;
            RequestTerritoryFilterView();
        }
        var isShown = FilterViewManager.Instance.CurrentFilterViewLegend == EFilterViewLegend.Alliance;
        var isCoarse = camera.DistanceFromViewPoint >= CoarseFrom;
        (_fine.Root.Active, _coarse.Root.Active) = (isShown && !isCoarse, isShown && isCoarse);
        if (!isShown)
            return;
        // The coarse one is ready before it is seen.
        _coarse.Draw(camera.InjectionBoundRect, camera.DistanceFromViewPoint);
        if (!isCoarse)
            _fine.Draw(camera.InjectionBoundRect, camera.DistanceFromViewPoint);
    }

    private void OnLodChanged(ELevelOfDetail level)
    {
        var isMinimalized = LODViewResource.IsFieldMinimalizeView(level);
        if (!_isInWorld || isMinimalized == _isMinializeLod)
            return;
        _isMinializeLod = isMinimalized;
        TellView();
        if (isMinimalized)
            FieldObjectContextManager.Instance.ResyncObject();
    }

    private static void RequestTerritoryFilterView()
    {
        if (TerrainManager.Instance.UseTerritory)
            NetworkManager.Instance.SendToServer(new CS_TERRITORY_FILTER_VIEW_REQUEST(), ignoreTimeoutMsg: true);
    }
}
