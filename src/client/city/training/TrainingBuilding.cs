using DataCenter;
using SoldierRow = DataCenter.Soldier.DataNode;

namespace Verdanth;

/// <summary>A barracks, and which soldiers it can train now.</summary>
public sealed record TrainingBuilding(Building Building)
{
    public EUnitCategory TrainingCategory => Building.BuildingType.GetTrainingUnitCategory();

    /// <summary>All soldiers that this barracks can ever train, the lowest tier first.</summary>
    public IReadOnlyList<SoldierRow> Soldiers =>
        [
            .. DataContext
                .Tables.Soldier.DataList.Where(row => row.IsTrainable && row.UnitCategory == TrainingCategory)
                .OrderBy(static row => row.UnitTier),
        ];

    /// <summary>The highest tier that can be trained now; null when none can.</summary>
    public SoldierRow? BestSoldier => Soldiers.LastOrDefault(CanTrainable);

    public static bool CanTrainable(SoldierRow soldier) =>
        GetLackResearchCondition(soldier) is null && GetLackBuildingCondition(soldier) is null;

    /// <summary>Returns the research that is needed before the soldier can be trained; null when none is missing.</summary>
    public static ResearchData? GetLackResearchCondition(SoldierRow soldier)
    {
        var condition = TrainingOrder.NeedsOf(soldier).FirstOrDefault(static one => one.ConditionType == ETrainingConditionType.Research);
        if (condition is null || DataContext.Tables.ResearchLevel.GetDataNode(condition.ConditionLevelId) is not { } need)
            return null;
        var research = ResearchManager.Instance.Find(need.ResearchId);
        return research?.Level < need.Level ? research : null;
    }

    /// <summary>Returns the first building level that is needed before the soldier can be trained; null when none is missing.</summary>
    public static DataCenter.BuildingLevel.DataNode? GetLackBuildingCondition(SoldierRow soldier) =>
        TrainingOrder
            .NeedsOf(soldier)
            .Where(static one => one.ConditionType == ETrainingConditionType.Building)
            .Select(static one => DataContext.Tables.BuildingLevel.GetDataNode(one.ConditionLevelId))
            .FirstOrDefault(static need => need is not null && !BuildingUtils.IsBuilt(need));

    /// <summary>
    /// Whether soldiers of that tier can be upgraded now: the city has some, a higher tier can be trained, and the barracks is free.
    /// </summary>
    public bool CanUpgrade(SoldierRow soldier) =>
        !TrainingManager.Instance.IsTraining(Building)
        && CanTrainable(soldier)
        && soldier.UnitTier < BestSoldier?.UnitTier
        && CountInCity(soldier) > 0;

    public static long CountInCity(SoldierRow soldier) =>
        MySoldierContextManager.Instance.GetCertainCitySoldierAmount(soldier.TemplateId, ESoldierState.Alive);
}
