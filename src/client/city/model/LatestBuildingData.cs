using DataCenter;

namespace Verdanth;

/// <summary>A building's record: what the server last told of it, with the rows that say what it is and how it looks.</summary>
public class LatestBuildingData
{
    private static DataTables Tables => DataContext.Tables;

    protected LatestBuildingData(BuildingData data) => BuildingOId = data.objectId;

    public LatestBuildingData(BuildingData data, ECivilizationType civilization, EAge age)
        : this(data)
    {
        UpdateBuildingData(data.level, data.templateId);
        MoveTo(data.x, data.y);
        UpdateResourceData(civilization, age);
    }

    /// <summary>Makes the record of a building that the player is still placing, and that the server does not know yet.</summary>
    public LatestBuildingData(int templateId, int level, int x, int y, ECivilizationType civilization, EAge age)
    {
        (GridPosX, GridPosY) = (x, y);
        UpdateBuildingData(level, templateId);
        UpdateResourceData(civilization, age);
    }

    /// <summary>`ObjectIdType.Null` while the player is still placing the building.</summary>
    public ObjectIdType BuildingOId { get; }

    public int GridPosX { get; private set; }
    public int GridPosY { get; private set; }
    public DataCenter.BuildingBasic.DataNode BasicData { get; private set; } = null!;

    /// <summary>
    /// The row of the building's level. A building that is being built for the first time has level 0 on the server, and the row of level 1
    /// here.
    /// </summary>
    public DataCenter.BuildingLevel.DataNode LevelData { get; protected set; } = null!;

    /// <summary>The row for the building's look; null for wall and guard post, which are parts of the castle.</summary>
    public DataCenter.BuildingResource.DataNode? ResourceData { get; private set; }
    public DataCenter.BuildingResourceSet.DataNode? ResourceSetData { get; private set; }

    public int MaxLevel { get; private set; }
    public bool IsInvisible { get; private set; }

    /// <summary>Takes over a new place, unless it lies outside of the grid.</summary>
    public void MoveTo(int x, int y)
    {
        if (new GridPosition(x, y, BasicData.Size).IsOnGrid)
            (GridPosX, GridPosY) = (x, y);
    }

    public void UpdateBuildingData(int level, int templateId)
    {
        BasicData =
            Tables.BuildingBasic.GetDataNodeByIndex(templateId)
            ?? throw new KeyNotFoundException($"check buildingBasic.xml key: {templateId}");
        level = Math.Max(level, 1);
        LevelData =
            Tables.BuildingLevel.GetDataNode(BasicData.Id, level)
            ?? throw new KeyNotFoundException($"check buildinglevel.xml key: {BasicData.Id}, level: {level}");
        MaxLevel = Tables.BuildingLevel.DataList.Where(row => row.BuildingType == BasicData.Id).Max(static row => row.Level);
        IsInvisible |= BasicData.Id is EBuildingType.Wall or EBuildingType.GuardPost;
    }

    public void UpdateResourceData(ECivilizationType civilization, EAge age)
    {
        if (IsInvisible)
            return;
        ResourceData = GetBuildingResourceData(civilization, age);
        ResourceSetData = ResourceData is null ? null : Tables.BuildingResourceSet.GetDataNode(ResourceData.BuildingResourceSetTid);
    }

    public DataCenter.BuildingResource.DataNode? GetBuildingResourceData(ECivilizationType civilization, EAge age) =>
        BuildingUtils.LookOf(BasicData.Id, civilization, age);

    public bool CanUpgradeLevel(out int nextLevel) => (nextLevel = LevelData.Level + 1) <= MaxLevel;

    public void UpgradeBuildingLevelData(int nextLevel) =>
        LevelData = Tables.BuildingLevel.GetDataNode(BasicData.Id, nextLevel) ?? LevelData;

    public void UpgradeBuildingData(ECivilizationType civilization, EAge age)
    {
        if (!CanUpgradeLevel(out var next))
            return;
        UpgradeBuildingLevelData(next);
        UpdateResourceData(civilization, age);
    }

    /// <summary>Returns the value of a stat at the building's level; null when that level has no such stat.</summary>
    public string? GetStatValue(string statName) => BuildingUtils.StatOf(LevelData, statName);
}

/// <summary>The record of the temple, whose level decides the city's age.</summary>
public sealed class LatestMainBuildingData : LatestBuildingData
{
    public LatestMainBuildingData(BuildingData data, ECivilizationType civilization)
        : base(data)
    {
        UpdateMainBuildingData(data.level, civilization);
        MoveTo(data.x, data.y);
    }

    public void UpdateMainBuildingData(int level, ECivilizationType civilization)
    {
        UpdateBuildingData(level, VillageResource.TempleId);
        UpdateResourceData(civilization, GetAge());
    }

    public EAge GetAge() => CityGround.AgeOf(LevelData) ?? EAge.AGE1;

    public bool CheckNextLevelChangingAge() => CanUpgradeLevel(out var next) && RowOf(next)?.Age is { } age && GetAge() < age;

    /// <summary>Raises the temple to its next level. Returns false when there is none.</summary>
    public bool UpgradeMainBuildingData(ECivilizationType civilization, out EAge newAge)
    {
        newAge = EAge.AGE1;
        if (!CanUpgradeLevel(out var next) || RowOf(next) is null)
            return false;
        UpgradeBuildingLevelData(next);
        newAge = GetAge();
        UpdateResourceData(civilization, newAge);
        return true;
    }

    private static DataCenter.BuildingTemple.DataNode? RowOf(int level) =>
        DataContext.Tables.BuildingTemple.DataList.FirstOrDefault(row => row.Level == level);
}
