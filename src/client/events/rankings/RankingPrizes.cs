using DataCenter;

namespace Verdanth;

/// <summary>Reads the rows of `RankingReward`. A group's `MinRank` is the last rank that it pays.</summary>
public static class RankingPrizes
{
    /// <summary>A range of ranks that get the same prizes. `Place` is the range's number, from 1 for the best.</summary>
    public sealed record Band(int Place, int FirstRank, int LastRank, IReadOnlyList<UIStuffIcon.DataParam> Rewards);

    /// <summary>Returns the ranges of ranks, the best first; none for an id without a row.</summary>
    public static List<Band> BandsOf(string? rewardId)
    {
        List<Band> bands = [];
        var groups = DataContext.Tables.RankingReward.GetDataNode(rewardId ?? "")?.RewardGroupList ?? [];
        foreach (var group in groups.OrderBy(static one => one.MinRank))
        {
            var firstRank = (bands.LastOrDefault()?.LastRank ?? 0) + 1;
            bands.Add(new Band(bands.Count + 1, firstRank, group.MinRank, [.. QuestRewards.Of(group.StuffRewardList)]));
        }
        return bands;
    }

    public static IReadOnlyList<UIStuffIcon.DataParam> FirstOf(string? rewardId) => BandsOf(rewardId).FirstOrDefault()?.Rewards ?? [];
}
