namespace Verdanth;

/// Notifications that the player switches on and off together.
public enum EPushCategory
{
    None,
    UnitTrainingComplete,
    BuildingUpgradeComplete,
    ResearchComplete,
    DispatchComplete,
    VIPDailyReward,
}
