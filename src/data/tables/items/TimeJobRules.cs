using NetworkMessage;

namespace DataCenter;

/// <summary>What makes work shorter that takes the realm's time. Client and realm answer alike.</summary>
public static class TimeJobRules
{
    /// <summary>The alliance can help with it.</summary>
    public static bool CanBeHelped(ETimeJobType type) => type is not (ETimeJobType.SoldierTraining or ETimeJobType.SoldierUpgrade);

    /// <summary>The kind of hourglass that is made for it.</summary>
    public static EItemAccelerateType HourglassOf(ETimeJobType type) =>
        type switch
        {
            ETimeJobType.SoldierTraining or ETimeJobType.SoldierUpgrade => EItemAccelerateType.Training,
            ETimeJobType.Research => EItemAccelerateType.Research,
            ETimeJobType.Cure => EItemAccelerateType.Cure,
            _ => EItemAccelerateType.Build,
        };

    /// <summary>An hourglass serves all work or one kind. The soldier is the one that a training is about; null for other work.</summary>
    public static bool Fits(ItemNormal.DataNode item, ETimeJobType type, Soldier.DataNode? soldier) =>
        item.AccelerateInfoNode is { } hourglass
        && (hourglass.AccelerateType == EItemAccelerateType.All || hourglass.AccelerateType == HourglassOf(type))
        && FitsSoldier(item, soldier?.UnitCategory, soldier?.UnitTier);

    /// <summary>An hourglass may be bound to soldiers of one tier, and of one category.</summary>
    public static bool FitsSoldier(ItemNormal.DataNode item, EUnitCategory? category, int? tier) =>
        item.SoldierConstraintConditionNode is not { } bound
        || tier is not null && bound.UnitTier == tier && (bound.UnitCategory ?? category) == category;
}
