using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// The records of a city's buildings. Those of the player's own city are kept for the whole game, and filled anew with each login.
/// </summary>
public sealed class LatestVillageData
{
    private LatestMainBuildingData? _templeData;
    private readonly Dictionary<long, LatestBuildingData> _buildingDataMap = [];

    public ReactiveProperty<ECivilizationType> LatestCivilType { get; } = new(ECivilizationType.Common);
    public ReactiveProperty<EAge> LatestAge { get; } = new(EAge.AGE1);

    /// <summary>Raised when the server has told of all buildings, just before the city's view begins to create them.</summary>
    public Subject<LatestVillageData> OnVillageDataInitializeObservable { get; } = new();
    public Subject<LatestBuildingData> OnBuildingAddedObservable { get; } = new();
    public Subject<LatestBuildingData> OnBuildingUpgradedObservable { get; } = new();
    public Subject<ObjectIdType> OnBuildingDeleteObservable { get; } = new();

    public LatestVillageData() => Decorations = new UserVillageDecorationData(this);

    public UserVillageDecorationData Decorations { get; }

    public LatestMainBuildingData? TempleData => _templeData;

    public int TempleLevel => _templeData?.LevelData.Level ?? 0;

    /// <summary>All buildings, the temple last; empty while there is no temple.</summary>
    public IEnumerable<LatestBuildingData> VillageEntireBuildingsData =>
        _templeData is null ? [] : _buildingDataMap.Values.Append(_templeData);

    /// <summary>
    /// Replaces all records. Does nothing when the message has no temple. Buildings that the client has no rows for are left out.
    /// </summary>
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
    /// Takes over the buildings' new places. New levels are not taken from the message: `OnEndBuildingUpgrade` raises them when the work is
    /// over.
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
    /// Raises a building by a level after its upgrade, and returns its record; null when there is no such building. If the temple begins a
    /// new age, all buildings get new looks.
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

    /// <summary>Returns a record for a building that the player is still placing.</summary>
    public LatestBuildingData GetTemporaryBuildingData(int templateId, int gridX, int gridY) =>
        new(templateId, 0, gridX, gridY, LatestCivilType.Value, LatestAge.Value);

    /// <summary>Returns a building's record; null for the temple, which `Find` returns too.</summary>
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
