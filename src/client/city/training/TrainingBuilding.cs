using DataCenter;
using NetworkMessage;
using SoldierRow = DataCenter.Soldier.DataNode;

namespace Verdanth;

/// <summary>A barracks, and which soldiers it can train now.</summary>
public sealed record TrainingBuilding(Building Building)
{
    public EUnitCategory TrainingCategory => Building.BuildingType.GetTrainingUnitCategory();

    /// <summary>All tiers of its category, open or not, the lowest first.</summary>
    public IReadOnlyList<SoldierRow> Soldiers =>
        [
            .. DataContext
                .Tables.Soldier.DataList.Where(row => row.IsTrainable && row.UnitCategory == TrainingCategory)
                .OrderBy(static row => row.UnitTier),
        ];

    /// <summary>The highest tier that is open; null when none is.</summary>
    public SoldierRow? BestSoldier => Soldiers.LastOrDefault(CanTrainable);

    public static bool CanTrainable(SoldierRow soldier) =>
        GetLackResearchCondition(soldier) is null && GetLackBuildingCondition(soldier) is null;

    /// <summary>The research that a soldier still waits for; null for none.</summary>
    public static ResearchData? GetLackResearchCondition(SoldierRow soldier)
    {
        var condition = TrainingOrder.NeedsOf(soldier).FirstOrDefault(static one => one.ConditionType == ETrainingConditionType.Research);
        if (condition is null || DataContext.Tables.ResearchLevel.GetDataNode(condition.ConditionLevelId) is not { } need)
            return null;
        var research = ResearchManager.Instance.Find(need.ResearchId);
        return research?.Level < need.Level ? research : null;
    }

    /// <summary>The first level of a building that a soldier still waits for; null for none.</summary>
    public static DataCenter.BuildingLevel.DataNode? GetLackBuildingCondition(SoldierRow soldier) =>
        TrainingOrder
            .NeedsOf(soldier)
            .Where(static one => one.ConditionType == ETrainingConditionType.Building)
            .Select(static one => DataContext.Tables.BuildingLevel.GetDataNode(one.ConditionLevelId))
            .FirstOrDefault(static need => need is not null && !BuildingUtils.IsBuilt(need));

    /// <summary>The city has soldiers of that kind, a higher tier is open, and the barracks is free to teach it.</summary>
    public bool CanUpgrade(SoldierRow soldier) =>
        !TrainingManager.Instance.IsTraining(Building)
        && CanTrainable(soldier)
        && soldier.UnitTier < BestSoldier?.UnitTier
        && CountInCity(soldier) > 0;

    public static long CountInCity(SoldierRow soldier) =>
        MySoldierContextManager.Instance.GetCertainCitySoldierAmount(soldier.TemplateId, ESoldierState.Alive);
}
