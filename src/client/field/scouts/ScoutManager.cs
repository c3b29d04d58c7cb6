using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>The player's scouts: which of them may be used, how far and fast they are, and which fog they see to.</summary>
public sealed partial class ScoutManager : ComponentSingleton<ScoutManager>
{
    private List<ScoutData>? _scouts;

    /// <summary>A scout has changed, or another one may be used.</summary>
    public Signal OnUpdateScout { get; } = new();

    /// <summary>One of the player's scouts has begun to explore, or has ended it.</summary>
    public Signal<FieldObjectScoutTroop> OnStartScoutInProgress { get; } = new();
    public Signal<FieldObjectScoutTroop> OnEndScoutInProgress { get; } = new();

    /// <summary>All of them, also those that are locked, in the order of their indices.</summary>
    public IReadOnlyList<ScoutData> Scouts => _scouts ??= MakeScouts();

    public IEnumerable<ScoutData> UnlockedScoutDataList => Scouts.Take(ScoutAmount);

    /// <summary>Scouts wait where they have worked. Each character has its own answer.</summary>
    public static bool WillBeWaitAfterScout
    {
        get => OrvekPlayerPrefs.GetBoolGlobal(WaitKey, false);
        set => OrvekPlayerPrefs.SetBoolGlobal(WaitKey, value);
    }

    /// <summary>The building that sends scouts; null until it first stands.</summary>
    public static LatestBuildingData? ObservationPost =>
        VillageManager.MyVillageData.VillageEntireBuildingsData.FirstOrDefault(static one =>
            one.BasicData.Id == EBuildingType.ObservationPost && !BuildManager.Instance.IsUnfinished(one.BuildingOId)
        );

    /// <summary>How many scouts may be used; 0 without an observation post.</summary>
    public static int ScoutAmount => GetStat(ObservationPost?.LevelData, "ScoutAmount");

    /// <summary>Cells along the side of the block that one exploration uncovers; 0 without an observation post.</summary>
    public static int ScoutRange
    {
        get
        {
            var range = GetStat(ObservationPost?.LevelData, "ScoutRange");
            return (int)(StatManager.Instance.GetStatFormula("ScoutRangeBonus")?.GetResult((EStatCalcArg.Arg0, range)) ?? range);
        }
    }

    /// <summary>Units a second.</summary>
    public static float ScoutSpeed =>
        ScoutRules.GetSpeed(DataContext.Tables, StatManager.Instance, GetStat(ObservationPost?.LevelData, "ScoutMoveSpeedBonus"));

    /// <summary>The blocks that scouts are heading for or exploring.</summary>
    public IEnumerable<SelectFogIndexData> ExploredBlocks =>
        Scouts.Select(static scout => scout.SelectedFogData).OfType<SelectFogIndexData>();

    /// <summary>Nobody has to be chosen while there is only one; null while there are others.</summary>
    public ScoutData? OnlyScout => UnlockedScoutDataList.Take(2).ToList() is [var only] ? only : null;

    private static string WaitKey => $"WillBeWaitAfterScout_{MyCharacterContextManager.Instance.CharacterId}";

    public static TimeSpan GetFogRemoveTime() => TimeSpan.FromMilliseconds(DataContext.Tables.FieldObjectScout.CommonNode.FogRemoveTime);

    public static TimeSpan GetWaitingTime() => TimeSpan.FromMilliseconds(DataContext.Tables.FieldObjectScout.CommonNode.WaitingTime);

    public static SelectFogIndexData GetBlockAt(Vector2 point) => new(point, ScoutRange);

    public ScoutData? GetScoutData(int index) => Scouts.FirstOrDefault(scout => scout.Index == index);

    public ScoutData? GetScoutData(string id) => Scouts.FirstOrDefault(scout => scout.Node.Id == id);

    /// <summary>There is fog left, and a scout without an errand.</summary>
    public bool CanScout() => !FogManager.Instance.FogData.IsAllCleared && UnlockedScoutDataList.Any(static scout => scout.CanScout);

    /// <summary>Scouts see to every cell of the block already.</summary>
    public bool AlreadySelectFogExploration(SelectFogIndexData block) => GetExploredCells().IsSupersetOf(block.IndexDataGroup);

    /// <summary>
    /// Flies to the fog that is nearest to a waiting scout, or else to the city, and chooses its block. With `isChosen` the panel there
    /// sends this very scout.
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

    /// <summary>The same for the scout whose balloon was used.</summary>
    public Task ExploreNearestFog(FieldObjectScoutTroop troop) =>
        GetScoutData(troop.Index) is { } scout ? ExploreNearestFog(scout, isChosen: true) : Task.CompletedTask;

    /// <summary>Tells of a scout's new state, for those who show its work.</summary>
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

    // The tables are loaded after the managers are made.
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

    /// <summary>The cells of the blocks that scouts are heading for or exploring.</summary>
    public HashSet<Vector2Int> GetExploredCells() => [.. ExploredBlocks.SelectMany(static block => block.IndexDataGroup)];
}
