using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// A city's buildings as the server last told of them. The player's own stays for the whole game and is filled anew with each login.
/// </summary>
public sealed class LatestVillageData
{
    private LatestMainBuildingData? _templeData;
    private readonly Dictionary<long, LatestBuildingData> _buildingDataMap = [];

    public ReactiveProperty<ECivilizationType> LatestCivilType { get; } = new(ECivilizationType.Common);
    public ReactiveProperty<EAge> LatestAge { get; } = new(EAge.AGE1);

    /// <summary>The view is there, and can be built.</summary>
    public Subject<LatestVillageData> OnVillageDataInitializeObservable { get; } = new();
    public Subject<LatestBuildingData> OnBuildingAddedObservable { get; } = new();
    public Subject<LatestBuildingData> OnBuildingUpgradedObservable { get; } = new();
    public Subject<ObjectIdType> OnBuildingDeleteObservable { get; } = new();

    public LatestVillageData() => Decorations = new UserVillageDecorationData(this);

    public UserVillageDecorationData Decorations { get; }

    public LatestMainBuildingData? TempleData => _templeData;

    public int TempleLevel => _templeData?.LevelData.Level ?? 0;

    /// <summary>All buildings, the temple last; empty while there is none.</summary>
    public IEnumerable<LatestBuildingData> VillageEntireBuildingsData =>
        _templeData is null ? [] : _buildingDataMap.Values.Append(_templeData);

    /// <summary>Does nothing without a temple among them. What the client has no rows for is left out.</summary>
    public void InitializeWithNetworkMessage(IReadOnlyList<BuildingData> adds, ECivilizationType civilType)
    {
        if (adds.FirstOrDefault(static one => one.templateId == VillageResource.TempleId) is not { } temple)
            return;
        _templeData = new LatestMainBuildingData(temple, civilType);
        var age = _templeData.GetAge();
        _buildingDataMap.Clear();
        foreach (var one in adds)
            if (one != temple)
                Add(one, civilType, age);
        LatestCivilType.Value = civilType;
        LatestAge.Value = age;
    }

    public void AddFromNetworkMessage(IEnumerable<BuildingData> adds)
    {
        foreach (var one in adds)
            if (Add(one, LatestCivilType.Value, LatestAge.Value) is { } added)
                OnBuildingAddedObservable.OnNext(added);
    }

    /// <summary>
    /// Takes new places over. Levels rise when their work is over, see `OnEndBuildingUpgrade`, or when the upgrade took no time.
    /// </summary>
    public void UpdateFromNetworkMessage(IEnumerable<BuildingUpdateData> updates)
    {
        foreach (var update in updates)
        {
            if (update.reason == EBuildingUpdateReason.Move)
                Find(update.data.objectId.objectId)?.MoveTo(update.data.x, update.data.y);
            else if (update.reason == EBuildingUpdateReason.Upgrade && update.data.templateId == VillageResource.TempleId)
            {
                ThirdPartyUtil.SendEventTempleLevel(update.data.level);
                AllianceManager.Instance.ActiveAllianceRecommendSystem(EAllianceRecommendActiveReason.TempleLevelUp);
            }
        }
    }

    public void DeleteFromNetworkMessage(IEnumerable<ObjectIdType> deletes)
    {
        foreach (var id in deletes)
            if (_buildingDataMap.Remove(id.objectId))
                OnBuildingDeleteObservable.OnNext(id);
    }

    /// <summary>
    /// An upgrade is over. Answers the building, which has its new level, or null when there is none; a temple that begins a new age
    /// changes the look of all.
    /// </summary>
    public LatestBuildingData? OnEndBuildingUpgrade(long targetOId)
    {
        if (_templeData is null)
            return null;
        if (targetOId != _templeData.BuildingOId.objectId)
        {
            var building = GetTargetBuildingData(targetOId);
            building?.UpgradeBuildingData(LatestCivilType.Value, LatestAge.Value);
            if (building is not null)
                OnBuildingUpgradedObservable.OnNext(building);
            return building;
        }
        if (_templeData.UpgradeMainBuildingData(LatestCivilType.Value, out var age) && age != LatestAge.Value)
        {
            foreach (var building in _buildingDataMap.Values)
                building.UpdateResourceData(LatestCivilType.Value, age);
            LatestAge.Value = age;
        }
        OnBuildingUpgradedObservable.OnNext(_templeData);
        return _templeData;
    }

    /// <summary>What a building would be that is only being placed.</summary>
    public LatestBuildingData GetTemporaryBuildingData(int templateId, int gridX, int gridY) =>
        new(templateId, 0, gridX, gridY, LatestCivilType.Value, LatestAge.Value);

    /// <summary>Null for the temple too.</summary>
    public LatestBuildingData? GetTargetBuildingData(long buildingObjectId) => _buildingDataMap.GetValueOrDefault(buildingObjectId);

    public LatestBuildingData? Find(long buildingObjectId) =>
        _templeData?.BuildingOId.objectId == buildingObjectId ? _templeData : GetTargetBuildingData(buildingObjectId);

    private LatestBuildingData? Add(BuildingData one, ECivilizationType civilization, EAge age)
    {
        try
        {
            var building = new LatestBuildingData(one, civilization, age);
            if (!new GridPosition(one.x, one.y, building.BasicData.Size).IsOnGrid)
                throw new KeyNotFoundException($"{building.BasicData.Id} at {one.x}, {one.y}");
            _buildingDataMap[one.objectId.objectId] = building;
            return building;
        }
        catch (KeyNotFoundException e)
        {
            Log.Error($"A building is left out of the city: {e.Message}");
            return null;
        }
    }
}
