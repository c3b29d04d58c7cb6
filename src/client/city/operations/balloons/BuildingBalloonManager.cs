using ClientNetwork;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>What waits over the player's buildings to be taken, and the taking of it.</summary>
public sealed partial class BuildingBalloonManager : ComponentSingleton<BuildingBalloonManager>
{
    private const float CheckSeconds = 0.5f;

    // In the order of their making; a building's own comes before all others of it.
    private readonly List<BuildingBalloonControl> _buildingBalloonControls = [];
    private readonly Dictionary<ObjectIdType, MaterialProductionData> _latestMaterialProductionDatas = [];

    // The server has been asked for what is in them, and has not answered yet.
    private readonly HashSet<ObjectIdType> _emptied = [];

    /// <summary>By the kind of building: what keeps watch over the things that wait there to be taken. A feature adds its lines.</summary>
    public Dictionary<EBuildingType, Func<Building, BuildingBalloonControl>> Controls { get; } = [];

    public Subject<BuildingBalloonControl> OnBuildingBalloonControlStateChanged { get; } = new();

    /// <summary>What each building has just given.</summary>
    public Subject<List<MaterialCollectData>> OnBuildingMaterialCollect { get; } = new();

    protected override void OnCreated()
    {
        base.OnCreated();
        Life.Add(Util.PeriodicCall(Check, CheckSeconds));
        CameraManager.Instance.CurrentLodReactive.Subscribe(Life, _ => Check());
    }

    // --- What the server tells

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

    // --- Controls

    public void Add(BuildingBalloonControl control)
    {
        _buildingBalloonControls.Add(control);
        control.Building.OnBalloonTouched = () => Touch(control.BuildingObjectId);
        control.CheckBalloon();
    }

    [Listed]
    public void Remove(BuildingBalloonControl control) => _buildingBalloonControls.Remove(control);

    /// <summary>The building's own.</summary>
    public BuildingBalloonControl? GetControl(ObjectIdType building)
    {
        foreach (var control in _buildingBalloonControls)
            if (control.BuildingObjectId == building)
                return control;
        return null;
    }

    /// <summary>For the tutorial: buildings of that kind look full.</summary>
    public void ShowAcquireBalloon(EBuildingType type, bool show)
    {
        foreach (var control in Collectors())
            if (control.BuildingType == type)
                control.SetForceShow(show);
    }

    // --- Collecting

    /// <summary>All buildings that give this and have something. Done when it is in store.</summary>
    public Task CollectByType(ECurrencyType type)
    {
        List<ObjectIdType> due =
        [
            .. Collectors()
                .Where(control => control.ResourceType == type && (control.NeedToShowBalloonFull() || control.NeedToShowBalloon()))
                .Select(static control => control.BuildingObjectId)
                .Where(building => !_emptied.Contains(building)),
        ];
        return due.Count > 0 ? Collect(due) : Wait.Until(() => _emptied.Count == 0, Life.Token);
    }

    /// <summary>However little is in it.</summary>
    public void CollectByBuildingId(ObjectIdType building)
    {
        if (!_emptied.Contains(building))
            Collect([building]).Forget();
    }

    // The counter above goes on when the last piece has flown there, or at once when nothing comes.
    private async Task Collect(List<ObjectIdType> buildings)
    {
        var trails = TrailEffectManager.Instance;
        using var held = GetControl(buildings[0]) is ResourceCollectorBalloonControl collector
            ? trails.LockCurrencyAmountText(collector.ResourceType)
            : null;
        _emptied.UnionWith(buildings);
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
            _emptied.ExceptWith(buildings);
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

    /// <summary>Takes what waits over a building, and leaves the alliance's hands alone. Of the controls, the last one's answer counts.</summary>
    public bool TakeWaiting(ObjectIdType building)
    {
        var isTaken = false;
        foreach (var control in _buildingBalloonControls.ToArray())
            if (control.BuildingObjectId == building)
                isTaken = control.OnTouchBalloon();
        return isTaken;
    }

    // Buildings come and go with the city; what waits over them follows.
    private void Check()
    {
        var tiler = ConstructionManager.Instance.Tiler;
        for (var i = _buildingBalloonControls.Count - 1; i >= 0; i--)
            if (tiler?.GetBuilding(_buildingBalloonControls[i].BuildingObjectId) != _buildingBalloonControls[i].Building)
                _buildingBalloonControls.RemoveAt(i);
        if (tiler is null)
            return;
        // By index: whoever hears of a change may add or remove one, and it takes nothing from the heap.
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
