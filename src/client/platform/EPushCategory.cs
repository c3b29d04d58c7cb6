namespace Verdanth;

/// <summary>The platform's groups of notifications. All of a group can be cancelled at once.</summary>
public enum EPushCategory
{
    None,
    UnitTrainingComplete,
    BuildingUpgradeComplete,
    ResearchComplete,
    DispatchComplete,
    VIPDailyReward,
}
