using DataCenter;
using R3;
using static DataCenter.ECityActionShortCutType;
using EntryRow = DataCenter.CityActionList.CategoryInfoNode;

namespace Verdanth;

/// <summary>
/// Keeps the city's to-do list: what the player can begin or collect right now, and which entries are still marked as new.
/// </summary>
public sealed class CityActionManager : ComponentSingleton<CityActionManager>
{
    /// <summary>One category of the to-do list, with its entries in the order of the table `CityActionList`.</summary>
    public sealed record CategoryData(ECityActionCategory Category, int Order, IReadOnlyList<InfoData> InfoDataList)
    {
        /// <summary>The entries that have something to do, in the order in which they are shown.</summary>
        public List<InfoData> Shown =>
            [.. InfoDataList.Where(static entry => entry.State != None).OrderBy(static entry => entry.Node.CategoryInOrder)];
    }

    /// <summary>One entry of the to-do list, such as what a scout can do now.</summary>
    public sealed class InfoData(EntryRow node)
    {
        public EntryRow Node => node;
        public ECityActionShortCutType State { get; internal set; }
        public bool ReddotFlag { get; internal set; }

        /// <summary>Whether the entry has a badge. An entry for hiring a builder has none if the player cannot pay.</summary>
        public bool IsMarked => ReddotFlag && (State != Locked || BuildManager.Instance.CanPayHire);

        /// <summary>Whether this entry is the wall's, which is only shown while the wall burns.</summary>
        public bool IsFire => node.NeedBuildingId == EBuildingType.Wall;

        public Building? Building => ConstructionManager.Instance.FindBuilding(node.NeedBuildingId);

        /// <summary>Leads the player to what the entry is about, by the shortcut that the entry's table row has for `State`.</summary>
        public void StartShortCut()
        {
            if (Array.Find(node.ShortCutConditionList, one => one.CityActionShortCutType == State) is { } shortcut)
                ShortcutManager.Instance.StartShortcut(shortcut.ShortCutCommand);
        }
    }

    /// <summary>The to-do list's categories; empty until the city is on the map.</summary>
    public IReadOnlyList<CategoryData> CategoryDatas { get; private set; } = [];

    /// <summary>Raised when an entry of the category has changed its state.</summary>
    public Signal<ECityActionCategory> OnUpdated { get; } = new();

    public bool IsExistData => Entries.Any(static entry => entry.State != None);
    public int ReddotCount => Entries.Count(static entry => entry.IsMarked);

    private IEnumerable<InfoData> Entries => CategoryDatas.SelectMany(static data => data.InfoDataList);

    public void OnInitializedVilliage()
    {
        CategoryDatas = [.. Enum.GetValues<ECityActionCategory>().Select(CreateData)];
        UpdateAll();
    }

    /// <summary>
    /// Removes the badges of idle builders, barracks and academy, since the player has now seen them. What waits to be collected keeps its
    /// badge.
    /// </summary>
    public void ClearAllReddotFlagClosePopup()
    {
        foreach (var data in CategoryDatas)
            if (data.Category is ECityActionCategory.Train or ECityActionCategory.Research or ECityActionCategory.Build)
                foreach (var entry in data.InfoDataList)
                    entry.ReddotFlag &= entry.State != StandBy;
        ReddotManager.Instance.Refresh(ReddotTagHelper.CityActionTag);
    }

    /// <summary>Whether a builder would find work: another building is allowed, or one that no builder works on has a next level.</summary>
    public static bool IsBuildOrUpgradable() =>
        DataContext.Tables.BuildingBasic.DataList.Any(static row =>
            row.Category != EBuildingCategory.Interior && ConstructionManager.Instance.CanBuildBuildingOfType(row.Id)
        )
        || ConstructionManager.Instance.Tiler?.GetVillageObjects<Building>().Any(static one => one.OffersUpgrade) == true;

    protected override void OnCreated()
    {
        base.OnCreated();
        var construction = ConstructionManager.Instance;
        construction.OnTilerChanged.Where(static tiler => tiler is not null).Subscribe(Life, _ => UpdateAll());
        construction.OnCompleteConstruction.Merge(construction.OnStartConstruction).Subscribe(Life, _ => UpdateAll());
        BuildManager.Instance.OnUpdatedObservable.Subscribe(Life, _ => UpdateAll());
        BuildManager.Instance.UpdateBuildQueueInfoEvent.Subscribe(Life, _ => UpdateData(ECityActionCategory.Build));
        ScoutManager.Instance.OnUpdateScout.Listen(Life, () => UpdateData(ECityActionCategory.Explore));
        FogManager.Instance.OnFogAllCleared.Listen(Life, () => UpdateData(ECityActionCategory.Explore));
        TrainingManager.Instance.OnUpdatedObservable.Listen(Life, () => UpdateData(ECityActionCategory.Train));
        SoldierCureManager.Instance.OnUpdatedObservable.Listen(Life, () => UpdateData(ECityActionCategory.Cure));
        Life.Add(
            MyCharacterContextManager.Instance.BindResourceChanged((_, _) => ReddotManager.Instance.Refresh(ReddotTagHelper.CityActionTag))
        );
        ResearchManager.Instance.OnUpdatedObservable.Listen(Life, () => UpdateData(ECityActionCategory.Research));
        GovernorManager.Instance.WallStatusData.CurrentState.Subscribe(Life, _ => UpdateData(ECityActionCategory.Build));
        PubManager.Instance.IsExistFreeBox.Subscribe(Life, _ => UpdateData(ECityActionCategory.Summon));
    }

    private static CategoryData CreateData(ECityActionCategory category)
    {
        var row = DataContext.Tables.CityActionList.GetDataNode(category);
        return new(category, row?.Order ?? 0, [.. (row?.CategoryInfoList ?? []).Select(static node => new InfoData(node))]);
    }

    private void UpdateAll()
    {
        foreach (var data in CategoryDatas)
            UpdateData(data.Category);
    }

    private void UpdateData(ECityActionCategory category)
    {
        if (CategoryDatas.FirstOrDefault(one => one.Category == category) is not { } data)
            return;
        var hasChanged = false;
        foreach (var (index, entry) in data.InfoDataList.Index())
        {
            var state = StateOf(category, entry, index);
            if (state == entry.State)
                continue;
            (entry.State, entry.ReddotFlag) = (state, state != None);
            hasChanged = true;
        }
        if (!hasChanged)
            return;
        OnUpdated.Raise(category);
        ReddotManager.Instance.Refresh(ReddotTagHelper.CityActionTag);
    }

    // While a barracks or the academy is upgraded, its entry is hidden, since nothing can be started there. Scouts, builders and the pub
    // can be used during an upgrade.
    private static ECityActionShortCutType StateOf(ECityActionCategory category, InfoData entry, int index)
    {
        var building = entry.Building;
        var isFree = building is { IsUnderConstruction: false };
        var stands = isFree || building is { IsUpgrading: true };
        return category switch
        {
            _ when entry.IsFire => GovernorManager.Instance.WallStatusData.CurrentState.Value == ESocialBuildingState.Burning
                ? StandBy
                : None,
            ECityActionCategory.Explore when stands && CanExplore(entry.Node.NeedScoutId) => StandBy,
            ECityActionCategory.Train when isFree && TrainingManager.Instance.IsDone(building!) => Complete,
            ECityActionCategory.Train when isFree && !TrainingManager.Instance.IsTraining(building!) => StandBy,
            ECityActionCategory.Cure when SoldierCureManager.Instance.IsDone => Complete,
            ECityActionCategory.Research when isFree && ResearchManager.Instance.IsDone => Complete,
            ECityActionCategory.Research when isFree && ResearchManager.Instance.IsResearchRunnable => StandBy,
            ECityActionCategory.Build when stands && !BuildManager.Instance.IsAvailableBuildQueue(index) => Locked,
            ECityActionCategory.Build when stands && !BuildManager.Instance.IsUnderConstruction(index) && IsBuildOrUpgradable() => StandBy,
            ECityActionCategory.Summon when stands && PubManager.Instance.IsExistFreeBox.CurrentValue => StandBy,
            _ => None,
        };
    }

    private static bool CanExplore(string? scoutId) =>
        ScoutManager.Instance.GetScoutData(scoutId ?? "") is { IsUnlock: true, CanScout: true }
        && !FogManager.Instance.FogData.IsAllCleared;
}
