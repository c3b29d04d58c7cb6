namespace Verdanth;

/// <summary>A chapter's areas, and which rewards for its stars the player has claimed.</summary>
public sealed class AdventureChapterDataExtension
{
    private const int StarsOfArea = 3;

    private readonly HashSet<int> _rewarded;

    /// <summary>
    /// Creates a chapter from its table row and the progress that the server has saved. `saved` lists only cleared areas, and is null
    /// before the first one.
    /// </summary>
    public AdventureChapterDataExtension(DataCenter.Adventure.DataNode row, AdventureChapterData? saved)
    {
        Row = row;
        Areas = [.. row.AdventureAreaList.Select(area => new AdventureAreaDataExtension(row, area))];
        foreach (var cleared in saved?.adventureAreas ?? [])
            GetAreaData(cleared.adventureAreaNumber)?.AreaCleared(cleared.starCount);
        _rewarded = [.. (saved?.achiveRewards ?? []).Where(static reward => reward.rewarded).Select(static reward => reward.starCount)];
    }

    public DataCenter.Adventure.DataNode Row { get; }
    public List<AdventureAreaDataExtension> Areas { get; }
    public int ChapterNumber => Row.ChapterNumber;
    public int MostStars => Areas.Count * StarsOfArea;

    public AdventureAreaDataExtension? GetAreaData(int areaNum) => Areas.Find(area => area.AreaNumber == areaNum);

    public int GetTotalEarnedStar() => Areas.Sum(static area => area.earnedStar);

    public bool IsStarCountRewarded(int starCount) => _rewarded.Contains(starCount);

    public bool CanObtainStarCountReward(int starCount) =>
        Array.Exists(Row.StarAchievementRewardList, reward => reward.StarCount == starCount)
        && GetTotalEarnedStar() >= starCount
        && !IsStarCountRewarded(starCount);

    public int GetTotalObtainableStarCountReward() =>
        Row.StarAchievementRewardList.Count(reward => CanObtainStarCountReward(reward.StarCount));

    public void UpdateStarCountReward(int starCount) => _rewarded.Add(starCount);
}
