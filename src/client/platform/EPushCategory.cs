namespace Verdanth;

/// <summary>Notifications that the player switches on and off together.</summary>
public enum EPushCategory
{
    None,
    UnitTrainingComplete,
    BuildingUpgradeComplete,
    ResearchComplete,
    DispatchComplete,
    VIPDailyReward,
}
