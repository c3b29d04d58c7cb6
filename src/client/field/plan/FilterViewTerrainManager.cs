namespace Verdanth;

/// <summary>
/// Shows the land of all alliances on the map at the farthest zoom. It also tells the server whether the map shows icons.
/// </summary>
public sealed class FilterViewTerrainManager : ComponentSingleton<FilterViewTerrainManager>
{
    // Opacity of the colour over an alliance's land when the camera is near.
    private const float FineOpacity = 0.3f;

    // Opacity of the colour over an alliance's land when the camera is far away. It is stronger, since the land looks small then.
    private const float CoarseOpacity = 0.42f;

    // The number of straight lines that form the land's outline along each cell. There are fewer than at nearer zooms, which saves time.
    private const int OutlinePieces = 2;

    // The camera's distance from which on the land has a coarser outline. The difference is too small to be seen from there.
    private const float CoarseDistance = 9000;

    // Seconds until the server is asked again which alliance holds which land.
    private const double RequestSeconds = 5 * 60;

    private TerritoryPicture? _fine,
        _coarse;
    private bool _isInWorld,
        _isMinializeLod;
    private double _nextRequest;

    public TerritoryGrid Grid { get; } = new();

    /// <summary>Raised when the server has sent all land again.</summary>
    public Signal OnChanged { get; } = new();

    /// <summary>Asks the server which alliance holds which land, since the player has entered a world.</summary>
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

    /// <summary>
    /// Tells the server whether the map shows icons. Also called after a lost connection, when the last message may not have arrived.
    /// </summary>
    public void TellView() =>
        NetworkManager.Instance.SendToServer(new CS_LOD_CHANGE { isSimplified = _isMinializeLod }, ignoreTimeoutMsg: true);

    /// <summary>Replaces all land by that of the reply: cells that it leaves out belong to nobody.</summary>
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
        _fine = new TerritoryPicture(Grid, parent, FineOpacity, OutlinePieces);
        _coarse = new TerritoryPicture(Grid, parent, CoarseOpacity, 1);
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
        var isCoarse = camera.DistanceFromViewPoint >= CoarseDistance;
        (_fine.Root.Active, _coarse.Root.Active) = (isShown && !isCoarse, isShown && isCoarse);
        if (!isShown)
            return;
        // The coarse outline is drawn even before it is shown, so that it is ready by then.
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
