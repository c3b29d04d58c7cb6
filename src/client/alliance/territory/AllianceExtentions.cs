using DataCenter;
using NetworkMessage;
using BuildingRow = DataCenter.AllianceBuilding.DataNode;

namespace Verdanth;

/// <summary>The arithmetic of forts and flags: how far a site has come, and how long it still takes.</summary>
public static class AllianceExtentions
{
    /// <summary>An unknown row counts as a fort.</summary>
    public static EAllianceBuildingType GetAllianceBuildingType(int templateId) =>
        DataContext.Tables.AllianceBuilding.GetDataNodeByIndex(templateId)?.BuildingType ?? EAllianceBuildingType.AllianceFort;

    /// <summary>Nobody works at the site, or its land is cut off.</summary>
    public static bool IsPending(this EConstructState state) =>
        state is EConstructState.ConstructionPending or EConstructState.ConstructionPendingByTerritory;

    /// <summary>From 0 to 1. It stands still while the site is pending.</summary>
    public static double GetAllianceBuildingConstructionProgressRatio(ConstructData? data, EConstructState state, BuildingRow? row)
    {
        if (data is null || row is not { BuildTimeCost: > 0 and var cost })
            return 0;
        var span = data.constructEndDate - data.constructStartDate;
        var part = 0.0;
        if (state == EConstructState.Construction)
            part = span > TimeSpan.Zero ? (TimeUtil.Now - data.constructStartDate) / span : 1;
        return Math.Clamp((part * (cost - data.constructElapsedCost) + data.constructElapsedCost) / cost, 0, 1);
    }

    /// <summary>Null for what is no site.</summary>
    public static TimeSpan? TryGetAllianceBuildingConstructRemainTime(ConstructData? data, EConstructState state)
    {
        if (data is null)
            return null;
        if (state == EConstructState.Construction)
            return data.constructEndDate - TimeUtil.Now;
        return state.IsPending() ? data.constructEndDate - data.constructStartDate : null;
    }

    /// <summary>What is overdue reads as no time.</summary>
    public static string ToCountDown(TimeSpan left) =>
        TimeStringFormatter.GetTimeString(left > TimeSpan.Zero ? left : TimeSpan.Zero, TimeStringFormatter.ETimeFormat.CountDown);

    /// <summary>Whole per cent, rounded down: 100 only when nothing is missing.</summary>
    public static int ToPercent(double ratio) => (int)Math.Floor(ratio * 100);

    /// <summary>From 0 to 1; 0 without a maximum.</summary>
    public static double GetHpRatio(double hp, double maxHp) => maxHp > 0 ? Math.Clamp(hp / maxHp, 0, 1) : 0;
}
