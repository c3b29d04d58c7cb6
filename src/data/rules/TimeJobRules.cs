using NetworkMessage;

namespace DataCenter;

/// <summary>What shortens jobs that take time, such as building or training. Client and realm both use these rules.</summary>
public static class TimeJobRules
{
    /// <summary>Whether the player's alliance can help with jobs of this type.</summary>
    public static bool CanBeHelped(ETimeJobType type) => type is not (ETimeJobType.SoldierTraining or ETimeJobType.SoldierUpgrade);

    /// <summary>Returns which kind of hourglass (an item that shortens a job) is made for this type of job.</summary>
    public static EItemAccelerateType HourglassOf(ETimeJobType type) =>
        type switch
        {
            ETimeJobType.SoldierTraining or ETimeJobType.SoldierUpgrade => EItemAccelerateType.Training,
            ETimeJobType.Research => EItemAccelerateType.Research,
            ETimeJobType.Cure => EItemAccelerateType.Cure,
            _ => EItemAccelerateType.Build,
        };

    /// <summary>
    /// Whether an hourglass can be used for this job: some are for all jobs, others for one type. `soldier` is the kind that is being
    /// trained; null for other jobs.
    /// </summary>
    public static bool Fits(ItemNormal.DataNode item, ETimeJobType type, Soldier.DataNode? soldier) =>
        item.AccelerateInfoNode is { } hourglass
        && (hourglass.AccelerateType == EItemAccelerateType.All || hourglass.AccelerateType == HourglassOf(type))
        && FitsSoldier(item, soldier?.UnitCategory, soldier?.UnitTier);

    /// <summary>Whether an hourglass, which shortens jobs, fits these soldiers. Some fit only one tier, or one category of it.</summary>
    public static bool FitsSoldier(ItemNormal.DataNode item, EUnitCategory? category, int? tier) =>
        item.SoldierConstraintConditionNode is not { } bound
        || tier is not null && bound.UnitTier == tier && (bound.UnitCategory ?? category) == category;
}
