using DataCenter;
using BuildingRow = DataCenter.AllianceBuilding.DataNode;

namespace Verdanth;

/// <summary>Calculates how far an alliance's building site has come, how long it still takes, and similar values.</summary>
public static class AllianceExtentions
{
    /// <summary>Returns the type of a building; a fort when the table has no such row.</summary>
    public static EAllianceBuildingType GetAllianceBuildingType(int templateId) =>
        DataContext.Tables.AllianceBuilding.GetDataNodeByIndex(templateId)?.BuildingType ?? EAllianceBuildingType.AllianceFort;

    /// <summary>True when nobody works at the building site, or when its land is cut off from the alliance's.</summary>
    public static bool IsPending(this EConstructState state) =>
        state is EConstructState.ConstructionPending or EConstructState.ConstructionPendingByTerritory;

    /// <summary>Returns how much of a building is finished, from 0 to 1. The value doesn't change while the work is interrupted.</summary>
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

    /// <summary>Returns how long the work still takes; null for anything but a building site.</summary>
    public static TimeSpan? TryGetAllianceBuildingConstructRemainTime(ConstructData? data, EConstructState state)
    {
        if (data is null)
            return null;
        if (state == EConstructState.Construction)
            return data.constructEndDate - TimeUtil.Now;
        return state.IsPending() ? data.constructEndDate - data.constructStartDate : null;
    }

    /// <summary>Returns the time as a countdown, which ends at 0 and never shows a negative time.</summary>
    public static string ToCountDown(TimeSpan left) =>
        TimeStringFormatter.GetTimeString(left > TimeSpan.Zero ? left : TimeSpan.Zero, TimeStringFormatter.ETimeFormat.CountDown);

    /// <summary>Returns whole per cent, rounded down, so that 100 is shown only when nothing is missing.</summary>
    public static int ToPercent(double ratio) => (int)Math.Floor(ratio * 100);

    /// <summary>Returns the durability as a fraction of its maximum, from 0 to 1; 0 without a maximum.</summary>
    public static double GetHpRatio(double hp, double maxHp) => maxHp > 0 ? Math.Clamp(hp / maxHp, 0, 1) : 0;
}
