using ClientNetwork;
using R3;

namespace Verdanth;

/// <summary>Keeps the balloons above the player's buildings, and collects the goods, soldiers or research that they show.</summary>
public sealed partial class BuildingBalloonManager : ComponentSingleton<BuildingBalloonManager>
{
    private const float CheckSeconds = 0.5f;

    // The controls of all buildings, in the order in which they were added. `GetControl` returns a building's first one.
    private readonly List<BuildingBalloonControl> _buildingBalloonControls = [];
    private readonly Dictionary<ObjectIdType, MaterialProductionData> _latestMaterialProductionDatas = [];

    // Buildings whose goods the server has been asked for, until it answers.
    private readonly HashSet<ObjectIdType> _beingCollected = [];

    /// <summary>
    /// Creates the control that watches a building for something to collect, for each type of building. Each feature adds its own types.
    /// </summary>
    public Dictionary<EBuildingType, Func<Building, BuildingBalloonControl>> Controls { get; } = [];

    public Subject<BuildingBalloonControl> OnBuildingBalloonControlStateChanged { get; } = new();

    /// <summary>Raised with what each building has just given.</summary>
    public Subject<List<MaterialCollectData>> OnBuildingMaterialCollect { get; } = new();

    protected override void OnCreated()
    {
        base.OnCreated();
        Life.Add(Util.PeriodicCall(Check, CheckSeconds));
        CameraManager.Instance.CurrentLodReactive.Subscribe(Life, _ => Check());
        // The new progress bar takes the place of the building's balloon.
        ConstructionManager.Instance.OnStartConstruction.Subscribe(Life, _ => Check());
    }

    // --- Messages from the server

    public void InitLatestMaterialProductionData(SC_INIT_MATERIAL_PRODUCTION_DATA message)
    {
        _latestMaterialProductionDatas.Clear();
        foreach (var one in message.productions)
            _latestMaterialProductionDatas[one.buildingObjectId] = one;
        Check();
    }

    public void UpdateLatestMaterialProductionData(SC_CHANGE_MATERIAL_PRODUCTION_DATA message)
    {
        foreach (var one in message.added)
            _latestMaterialProductionDatas[one.buildingObjectId] = one;
        foreach (var one in message.updated)
            if (_latestMaterialProductionDatas.ContainsKey(one.buildingObjectId))
                _latestMaterialProductionDatas[one.buildingObjectId] = one;
        Check();
    }

    // --- The buildings' controls

    public void Add(BuildingBalloonControl control)
    {
        _buildingBalloonControls.Add(control);
        control.Building.OnBalloonTouched = () => Touch(control.BuildingObjectId);
        control.CheckBalloon();
    }

    [Listed]
    public void Remove(BuildingBalloonControl control) => _buildingBalloonControls.Remove(control);

    /// <summary>Returns the control that was first added for the building; null for none.</summary>
    public BuildingBalloonControl? GetControl(ObjectIdType building)
    {
        foreach (var control in _buildingBalloonControls)
            if (control.BuildingObjectId == building)
                return control;
        return null;
    }

    /// <summary>Makes buildings of this type look full of goods, for the tutorial. `show` false ends that.</summary>
    public void ShowAcquireBalloon(EBuildingType type, bool show)
    {
        foreach (var control in Collectors())
            if (control.BuildingType == type)
                control.SetForceShow(show);
    }

    // --- Collecting goods

    /// <summary>Collects goods of this type from all buildings with enough for a balloon. Ends when the server has answered.</summary>
    public Task CollectByType(ECurrencyType type)
    {
        List<ObjectIdType> due =
        [
            .. Collectors()
                .Where(control => control.ResourceType == type && (control.NeedToShowBalloonFull() || control.NeedToShowBalloon()))
                .Select(static control => control.BuildingObjectId)
                .Where(building => !_beingCollected.Contains(building)),
        ];
        return due.Count > 0 ? Collect(due) : Wait.Until(() => _beingCollected.Count == 0, Life.Token);
    }

    /// <summary>Collects what is in one building, however little it is.</summary>
    public void CollectByBuildingId(ObjectIdType building)
    {
        if (!_beingCollected.Contains(building))
            Collect([building]).Forget();
    }

    // The counter at the screen's top waits until the goods have flown there. If nothing comes, it is updated at once.
    private async Task Collect(List<ObjectIdType> buildings)
    {
        var trails = TrailEffectManager.Instance;
        using var held = GetControl(buildings[0]) is ResourceCollectorBalloonControl collector
            ? trails.LockCurrencyAmountText(collector.ResourceType)
            : null;
        _beingCollected.UnionWith(buildings);
        SC_MATERIAL_COLLECT? reply;
        try
        {
            reply = await NetworkManager.Instance.Send<SC_MATERIAL_COLLECT>(
                new CS_MATERIAL_COLLECT { buildingObjectIds = buildings },
                waitForPrevPacketResponse: true
            );
        }
        finally
        {
            _beingCollected.ExceptWith(buildings);
        }
        if (reply?.result != EResultCS.Success)
            return;
        OnBuildingMaterialCollect.OnNext(reply.data);
        foreach (var one in reply.data)
        {
            ConstructionManager.Instance.Tiler?.GetBuilding(one.objectId)?.Nod();
            trails.TrailOnCollect(one.objectId, one.amount);
        }
    }

    private IEnumerable<ResourceCollectorBalloonControl> Collectors() => _buildingBalloonControls.OfType<ResourceCollectorBalloonControl>();

    private bool Touch(ObjectIdType building)
    {
        var isTaken = TakeWaiting(building);
        return TouchHelp(building) || isTaken;
    }

    /// <summary>
    /// Collects what a building has ready, but does not press the balloon for the alliance's help. True when something has been collected.
    /// </summary>
    public bool TakeWaiting(ObjectIdType building)
    {
        var isTaken = false;
        foreach (var control in _buildingBalloonControls.ToArray())
            if (control.BuildingObjectId == building)
                isTaken |= control.OnTouchBalloon();
        return isTaken;
    }

    // Adds and removes the controls as buildings come and go, and updates what hangs above the buildings.
    private void Check()
    {
        var tiler = ConstructionManager.Instance.Tiler;
        for (var i = _buildingBalloonControls.Count - 1; i >= 0; i--)
            if (tiler?.GetBuilding(_buildingBalloonControls[i].BuildingObjectId) != _buildingBalloonControls[i].Building)
                _buildingBalloonControls.RemoveAt(i);
        if (tiler is null)
            return;
        // The loop uses an index, since listeners may add or remove a building, and since it allocates nothing.
        for (var i = 0; i < tiler.WholeVillageObjects.Count; i++)
            if (
                tiler.WholeVillageObjects[i] is Building building
                && GetControl(building.ObjectId) is null
                && Controls.TryGetValue(building.BuildingType, out var make)
            )
                Add(make(building));
        for (var i = 0; i < _buildingBalloonControls.Count; i++)
        {
            var control = _buildingBalloonControls[i];
            if (
                control is ResourceCollectorBalloonControl collector
                && _latestMaterialProductionDatas.TryGetValue(control.BuildingObjectId, out var production)
            )
                (collector.StartTime, collector.EndTime) = (production.startTime, production.endTime);
            control.CheckBalloon();
        }
        CheckPromotions(tiler);
    }
}
