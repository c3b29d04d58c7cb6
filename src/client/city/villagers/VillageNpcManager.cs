using DataCenter;
using R3;
using CommanderRow = DataCenter.CommanderBasic.DataNode;

namespace Verdanth;

/// <summary>
/// The people who have business in the player's city: builders, commanders in charge of buildings, and new recruits. They exist only while
/// the camera shows that city.
/// </summary>
public sealed class VillageNpcManager : ComponentSingleton<VillageNpcManager>
{
    private const string BuildNpcIdPrefix = "BuildNPC_";

    private readonly List<VillageNpcStateMachine> _villageNpcs = [];
    private readonly Queue<CommanderRow> _summonedCommanders = [];
    private VillageNpcPathFinder? _pathFinder;
    private List<CoolTimeSlot> _blessCoolTimeSlot = [];

    // The city in which the people are shown; null while they are hidden.
    private BuildingTiler? _tiler;

    // Ends when the player's city is no longer shown.
    private Lifetime _shown = new();

    private bool _areWallsStale,
        _arePeopleStale;
    private double _nextSummonTime;

    public IReadOnlyList<VillageNpcStateMachine> VillageNpcs => _villageNpcs;
    public VillageNpcPathFinder PathFinder => _pathFinder ??= new(EGeneralSetting.VillageNPCRandomDestinationMin.GetNodeValue());
    public bool HasEmptyBlessingCoolTimeSlot => _blessCoolTimeSlot.Exists(static slot => !slot.IsAssigned);

    private static CityCells Cells => VillageManager.Instance.CellsOf(MyCharacterContextManager.Instance.CharacterId);

    private static BuildingTiler? TilerInView =>
        CameraManager.Instance.IsCurrentViewCityMine
        && VillageManager.Instance.MyVillageInitialized
        && FieldManager.Instance.GetCurrFieldType() == EClientFieldType.Kingdom
            ? VillageManager.Instance.Tiler
            : null;

    public bool TryGetBlessingCoolTimeSlot(int templateId)
    {
        var free = _blessCoolTimeSlot.Find(static slot => !slot.IsAssigned);
        free?.Assign(templateId);
        return free is not null;
    }

    /// <summary>
    /// Starts the cool-down of the slot that this commander has taken, whether or not the walk to the building succeeded.
    /// </summary>
    public void KeepBlessingCoolTimeSlot(int templateId) =>
        _blessCoolTimeSlot.FindAll(slot => slot.CommanderTid == templateId).ForEach(static slot => slot.Release());

    /// <summary>Adds a person to the city that is shown.</summary>
    public void SpawnVillageNpc(VillageNpcStateMachine npc)
    {
        _villageNpcs.Add(npc);
        npc.OnEnter();
    }

    public void HideAll()
    {
        _villageNpcs.ForEach(static npc => npc.OnExit());
        _villageNpcs.Clear();
        _summonedCommanders.Clear();
        _shown.Dispose();
        _tiler = null;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        BuildManager.Instance.UpdateBuildQueueInfoEvent.Subscribe(Life, _ => _arePeopleStale = true);
        DeployManager.Instance.OnDeployedCommanderChanged.Listen(Life, _ => _arePeopleStale = true);
        CommanderManager.Instance.OnInitCommanderData.Listen(Life, () => _arePeopleStale = true);
        CommanderManager.Instance.OnCommandersUpdated.Listen(Life, () => _arePeopleStale = true);
        CommanderManager.Instance.OnAddCommander.Listen(Life, SummonNewCommander);
    }

    protected override void OnFrame()
    {
        var tiler = TilerInView;
        if (tiler != _tiler)
        {
            HideAll();
            if (tiler is not null)
                ShowAll(tiler);
        }
        if (tiler is null)
            return;
        if (_areWallsStale)
            UpdateWalls();
        if (_arePeopleStale)
            UpdatePeople();
        if (GameClock.RealTime >= _nextSummonTime && _summonedCommanders.TryDequeue(out var recruit))
        {
            _nextSummonTime = GameClock.RealTime + EGeneralSetting.SummonSlotCoolTime.GetNodeValue();
            SpawnVillageNpc(new VillageSummonNpcStateMachine(recruit));
        }
        for (var i = _villageNpcs.Count - 1; i >= 0; i--)
            Update(_villageNpcs[i]);
    }

    protected override void OnDestroyed()
    {
        _shown.Dispose();
        base.OnDestroyed();
    }

    private void ShowAll(BuildingTiler tiler)
    {
        (_tiler, _shown, _arePeopleStale) = (tiler, new Lifetime(), true);
        VillageManager.Instance.MyVillage?.Castle?.OnLaid.Listen(_shown, () => _areWallsStale = true);
        VillageManager.MyVillageData.LatestAge.Subscribe(
            _shown,
            age =>
            {
                PathFinder.InitVillageGridMapData(age);
                _areWallsStale = true;
            }
        );
        var (slots, seconds) = (EGeneralSetting.BlessActionMaxCount.GetNodeValue(), EGeneralSetting.BlessSlotCoolTime.GetNodeValue());
        _blessCoolTimeSlot = [.. Enumerable.Range(0, slots).Select(_ => new CoolTimeSlot(seconds, _shown))];
        _blessCoolTimeSlot.ForEach(static slot => slot.Activate());
    }

    private void Update(VillageNpcStateMachine npc)
    {
        npc.OnUpdate(TimeUtil.DeltaTime);
        if (!npc.IsGone)
            return;
        // A person who has left may be needed again by now.
        _arePeopleStale |= npc.IsLeaving;
        npc.OnExit();
        _villageNpcs.Remove(npc);
    }

    private void UpdateWalls()
    {
        _areWallsStale = false;
        var (cells, castle) = (Cells, VillageManager.Instance.MyVillage?.Castle);
        PathFinder.SetWalls(cell =>
            cells.IsEmpty(cell.Index)
                ? castle?.HasCottageOn(cell) == true || castle?.HasYardOn(cell) == true
                : cells.At(cell.Index) is not { } one || IsWallOf(one, cell)
        );
    }

    // Whether an object blocks a cell for the people. The rows of its ground with its smallest x and y stay open, so that people can pass
    // between neighbouring buildings. Roads block nothing.
    private static bool IsWallOf(VillageObject one, GridPosition cell) =>
        one is not Decoration { Data.IsRoad: true } && cell.X > one.GridPosition.X && cell.Y > one.GridPosition.Y;

    // Shows a figure for each builder that the city has now, and for each commander in charge of a building who is not out with a troop.
    // Other builders and commanders leave, except new recruits on their way to the temple.
    private void UpdatePeople()
    {
        _arePeopleStale = false;
        for (var queue = 0; queue < BuildManager.Instance.GetMaxQueueCount(); queue++)
        {
            if (DataContext.Tables.CommanderBasic.GetDataNode($"{BuildNpcIdPrefix}{queue + 1}") is not { } row)
                continue;
            if (!BuildManager.Instance.IsAvailableBuildQueue(queue))
                FindNpc(row)?.Leave();
            else if (FindNpc(row) is null)
                SpawnVillageNpc(new VillageBuilderNpcStateMachine(row, queue));
        }
        var inCharge = DeployManager
            .Instance.GetDeployedCommanders()
            .Where(static one => one.State != ECommanderStateType.InField)
            .Select(RowOf)
            .ToList();
        foreach (var npc in _villageNpcs.OfType<VillageNormalNpcStateMachine>())
            if (!inCharge.Contains(npc.Context.Commander))
                npc.Leave();
        foreach (var row in inCharge.Where(one => FindNpc(one) is null))
            SpawnVillageNpc(new VillageNormalNpcStateMachine(row));
    }

    private void SummonNewCommander(CommanderData commander)
    {
        if (_tiler is not null && !_summonedCommanders.Contains(RowOf(commander)))
            _summonedCommanders.Enqueue(RowOf(commander));
    }

    private VillageNpcStateMachine? FindNpc(CommanderRow row) => _villageNpcs.Find(npc => npc.Context.Commander == row);

    private static CommanderRow RowOf(CommanderData commander) =>
        DataContext.Tables.CommanderBasic.GetDataNodeByIndex(commander.TemplateId)!;
}
