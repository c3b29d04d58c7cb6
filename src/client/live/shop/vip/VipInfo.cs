using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>The player's VIP points, and the level that follows from them. Reach it as `MyCharacterContextManager.Vip`.</summary>
public sealed class VipInfo
{
    public long VipPoint { get; private set; }
    public int VipLevel { get; private set; }

    /// <summary>The last points that came brought a new level.</summary>
    public bool VipLevelUp { get; private set; }

    public bool IsMaxVip => VipLevel + 1 >= Levels.Count;

    private static IReadOnlyList<DataCenter.Vip.DataNode> Levels => DataContext.Tables.Vip.DataList;

    public static long GetMaxRequireVipPoint() => Levels.LastOrDefault()?.RequirePoint ?? 0;

    public DataCenter.Vip.DataNode? GetCurVipData() => Levels.ElementAtOrDefault(VipLevel);

    /// <summary>The level gives a second builder for good.</summary>
    public bool ExistBuildLineStat() =>
        Levels.Any(row => row.Level <= VipLevel && row.StatDataList.Any(static stat => stat.StatId == "BuildLine"));

    public void UpdateVipData(SC_VIP_DATA message)
    {
        UpdateVipPoint(message.accumulatedVipPoint);
        VipLevelUp = false;
    }

    /// <summary>A refusal tells no total, and changes nothing.</summary>
    public void UpdatePointByItem(EResultCS result, long accumulatedVipPoint)
    {
        if (result == EResultCS.Success)
            UpdateVipPoint(accumulatedVipPoint);
    }

    // A row's `RequirePoint` is the total at which its level is left.
    private void UpdateVipPoint(long vipPoint)
    {
        var level = (Levels.FirstOrDefault(row => row.RequirePoint > vipPoint) ?? Levels.LastOrDefault())?.Level ?? 0;
        VipLevelUp = level > VipLevel;
        (VipLevel, VipPoint) = (level, vipPoint);
    }
}
