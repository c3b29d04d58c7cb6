namespace Verdanth;

/// <summary>Holds the records of the player's own city for the whole game.</summary>
public sealed class VillageContextManager : VanillaSingleton<VillageContextManager>
{
    public LatestVillageData MyVillageData { get; } = new();

    public void InitializeMyVillageData(IReadOnlyList<BuildingData> buildings, ECivilizationType civilType) =>
        MyVillageData.InitializeWithNetworkMessage(buildings, civilType);

    /// <summary>Returns the address of a building's picture; null when the building is not known, and for wall and guard post.</summary>
    [Listed]
    public string? GetMyVillageUITemplatePath(long buildingObjectId) =>
        MyVillageData.Find(buildingObjectId)?.ResourceSetData?.UITemplatePath;

    public LatestBuildingData GetMyVillageTemporaryBuildingData(int templateId, int gridX, int gridY) =>
        MyVillageData.GetTemporaryBuildingData(templateId, gridX, gridY);

    public LatestBuildingData? OnEndUpgradeMyVillageBuilding(long buildingObjectId) => MyVillageData.OnEndBuildingUpgrade(buildingObjectId);
}
