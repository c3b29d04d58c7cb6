using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Holds the player's scouts: how many can be used, how fast they are and how much they uncover, and which blocks of fog they explore.
/// </summary>
public sealed partial class ScoutManager : ComponentSingleton<ScoutManager>
{
    private List<ScoutData>? _scouts;

    /// <summary>Raised when a scout has changed, or when the player can use one more scout.</summary>
    public Signal OnUpdateScout { get; } = new();

    /// <summary>Raised when one of the player's scouts begins to explore.</summary>
    public Signal<FieldObjectScoutTroop> OnStartScoutInProgress { get; } = new();

    /// <summary>Raised when one of the player's scouts has stopped exploring.</summary>
    public Signal<FieldObjectScoutTroop> OnEndScoutInProgress { get; } = new();

    /// <summary>All scouts in the order of their indices, including those that cannot be used yet.</summary>
    public IReadOnlyList<ScoutData> Scouts => _scouts ??= MakeScouts();

    public IEnumerable<ScoutData> UnlockedScoutDataList => Scouts.Take(ScoutAmount);

    /// <summary>Whether scouts wait where they have worked, instead of coming home. Stored for each character.</summary>
    public static bool WillBeWaitAfterScout
    {
        get => OrvekPlayerPrefs.GetBoolGlobal(WaitKey, false);
        set => OrvekPlayerPrefs.SetBoolGlobal(WaitKey, value);
    }

    /// <summary>The building that sends scouts; null until it is built.</summary>
    public static LatestBuildingData? ObservationPost =>
        VillageManager.MyVillageData.VillageEntireBuildingsData.FirstOrDefault(static one =>
            one.BasicData.Id == EBuildingType.ObservationPost && !BuildManager.Instance.IsUnfinished(one.BuildingOId)
        );

    /// <summary>How many scouts can be used; 0 without an observation post.</summary>
    public static int ScoutAmount => GetStat(ObservationPost?.LevelData, "ScoutAmount");

    /// <summary>The side, in fog cells, of the square block that one exploration uncovers; 0 without an observation post.</summary>
    public static int ScoutRange
    {
        get
        {
            var range = GetStat(ObservationPost?.LevelData, "ScoutRange");
            return (int)(StatManager.Instance.GetStatFormula("ScoutRangeBonus")?.GetResult((EStatCalcArg.Arg0, range)) ?? range);
        }
    }

    /// <summary>The speed of scouts, in map units a second.</summary>
    public static float ScoutSpeed =>
        ScoutRules.GetSpeed(DataContext.Tables, StatManager.Instance, GetStat(ObservationPost?.LevelData, "ScoutMoveSpeedBonus"));

    /// <summary>The blocks of fog that scouts explore or are going to.</summary>
    public IEnumerable<SelectFogIndexData> ExploredBlocks =>
        Scouts.Select(static scout => scout.SelectedFogData).OfType<SelectFogIndexData>();

    /// <summary>The player's scout, if there is exactly one: it then need not be chosen. Otherwise null.</summary>
    public ScoutData? OnlyScout => UnlockedScoutDataList.Take(2).ToList() is [var only] ? only : null;

    private static string WaitKey => $"WillBeWaitAfterScout_{MyCharacterContextManager.Instance.CharacterId}";

    public static TimeSpan GetFogRemoveTime() => TimeSpan.FromMilliseconds(DataContext.Tables.FieldObjectScout.CommonNode.FogRemoveTime);

    public static TimeSpan GetWaitingTime() => TimeSpan.FromMilliseconds(DataContext.Tables.FieldObjectScout.CommonNode.WaitingTime);

    public static SelectFogIndexData GetBlockAt(Vector2 point) => new(point, ScoutRange);

    public ScoutData? GetScoutData(int index) => Scouts.FirstOrDefault(scout => scout.Index == index);

    public ScoutData? GetScoutData(string id) => Scouts.FirstOrDefault(scout => scout.Node.Id == id);

    /// <summary>Whether there is fog left and a scout is free to explore it.</summary>
    public bool CanScout() => !FogManager.Instance.FogData.IsAllCleared && UnlockedScoutDataList.Any(static scout => scout.CanScout);

    /// <summary>Whether scouts already explore, or are going to, every cell of the block.</summary>
    public bool AlreadySelectFogExploration(SelectFogIndexData block) => GetExploredCells().IsSupersetOf(block.IndexDataGroup);

    /// <summary>
    /// Moves the camera to the nearest fog and selects a block there. The distance is measured from the scout if it waits somewhere,
    /// otherwise from the city. With `isChosen` the panel that opens sends this scout; otherwise the player chooses one.
    /// </summary>
    public async Task ExploreNearestFog(ScoutData scout, bool isChosen)
    {
        var from = scout.State == EScoutState.Waiting ? scout.GetPosition() : MyCharacterContextManager.Instance.CityPosition;
        if (FogManager.Instance.FogData.FindNearestFogIndex(from, GetExploredCells()) is not { } cell)
            return;
        var point = FogData.CentreOf(cell);
        await UISceneManager.Instance.ShowLand();
        await CameraSettingResource.Instance.TryCameraAction(
            CameraActionTargetType.Fog,
            CameraSettingResource.CameraActionAdditionalParam.Create(new Vector3(GetBlockAt(point).Bounds.Centre, 0))
        );
        FogManager.Instance.Select(point, isChosen ? scout : null);
    }

    /// <summary>
    /// Moves the camera to the fog nearest to this scout and selects a block there. Called when the player taps the button for this below
    /// the selected scout.
    /// </summary>
    public Task ExploreNearestFog(FieldObjectScoutTroop troop) =>
        GetScoutData(troop.Index) is { } scout ? ExploreNearestFog(scout, isChosen: true) : Task.CompletedTask;

    /// <summary>Raises the signals about exploring, when a scout's state has changed.</summary>
    internal void AnnounceState(FieldObjectScoutTroop troop, EScoutState old, EScoutState now)
    {
        if (now == EScoutState.InProgress)
            OnStartScoutInProgress.Raise(troop);
        else if (old == EScoutState.InProgress)
            OnEndScoutInProgress.Raise(troop);
    }

    internal static int GetStat(DataCenter.BuildingLevel.DataNode? level, string statId) =>
        level is not null && Util.TryParse(BuildingUtils.StatOf(level, statId) ?? "", out int value) ? value : 0;

    protected override void OnCreated()
    {
        base.OnCreated();
        TroopManager.Instance.OnMyTroopSpawned.AddListener(OnSpawnedMyScoutTroop).EndWith(Life);
        TroopManager.Instance.OnTroopDespawned.AddListener(OnDespawnMyScoutTroop).EndWith(Life);
        VillageManager.MyVillageData.OnVillageDataInitializeObservable.Subscribe(Life, _ => OnUpdateScout.Raise());
        VillageManager
            .MyVillageData.OnBuildingUpgradedObservable.Select(static building => building.BasicData.Id)
            .Merge(ConstructionManager.Instance.OnCompleteConstruction.Select(static building => building.BuildingType))
            .Where(static type => type == EBuildingType.ObservationPost)
            .Subscribe(Life, _ => OnUpdateScout.Raise());
    }

    // Creates the scouts at first use, since the tables are loaded after the managers are created.
    private List<ScoutData> MakeScouts()
    {
        var scouts = DataContext
            .Tables.FieldObjectScout.DataList.OrderBy(static row => row.Index)
            .Select(static (row, place) => new ScoutData(row, place))
            .ToList();
        foreach (var scout in scouts)
            scout.OnUpdateScoutTroop.Listen(Life, OnUpdateScout.Raise);
        return scouts;
    }

    private void OnSpawnedMyScoutTroop(FieldObjectTroop troop)
    {
        if (troop is FieldObjectScoutTroop scout)
            GetScoutData(scout.Index)?.Set(scout);
    }

    private void OnDespawnMyScoutTroop(FieldObjectTroop troop)
    {
        if (troop is FieldObjectScoutTroop)
            Scouts.FirstOrDefault(scout => scout.ScoutTroop == troop)?.Set(null);
    }

    /// <summary>Returns the cells of the blocks that scouts explore or are going to.</summary>
    public HashSet<Vector2Int> GetExploredCells() => [.. ExploredBlocks.SelectMany(static block => block.IndexDataGroup)];
}
