/*
 * Describes the chapters of the adventure and the rewards around them. The root pairs one
 * CommonNode, which applies to the adventure as a whole, with the list of chapters. A chapter
 * nests its areas, which carry entry conditions, time limits and first-clear rewards, and its
 * rewards for collected stars. DailyRewardNode also computes how often its rewards are paid.
 */
namespace DataCenter.Adventure;

/// <summary>Chapters of the adventure: their areas and the rewards for stars.</summary>
[Table(171)]
public sealed partial class Root
{
    public partial CommonNode CommonNode { get; }
    public partial DataNode[] DataList { get; }
}

[Row]
public sealed partial class CommonNode
{
    public partial DailyRewardNode DailyRewardNode { get; }
}

[Row]
public sealed partial class DailyRewardNode
{
    /// <summary>
    /// The threshold in TimesFor. Below it the result is 0, and from it upwards the result is the
    /// number of stars itself: with a StarCount of 10, 9 stars give 0, 10 give 10 and 25 give 25.
    /// </summary>
    public partial int StarCount { get; }
    public partial RewardNode[] RewardList { get; }

    /// <summary>Returns how many times the rewards are paid to a player with this number of stars; 0 while these are too few.</summary>
    public int TimesFor(int stars) => stars < StarCount ? 0 : stars;
}

[Row]
public sealed partial class RewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int ChapterNumber { get; }
    [Asset] public partial string ChapterTemplate { get; }
    public partial AdventureAreaNode[] AdventureAreaList { get; }
    public partial StarAchievementRewardNode[] StarAchievementRewardList { get; }
}

[Row]
public sealed partial class AdventureAreaNode
{
    /// <summary>
    /// AdventureArea has a key of the same name, under which it keeps the map, camera and slots of
    /// a battle. This row holds the conditions, limits and rewards.
    /// </summary>
    [Key] public partial string AdventureAreaId { get; }
    [Index] public partial int AdventureAreaNumber { get; }
    public partial int TempleLevelCondition { get; }
    public partial int BattleLimitSec { get; }
    public partial int ChallengeSec { get; }
    public partial FirstClearRewardNode[] FirstClearRewardList { get; }
}

[Row]
public sealed partial class FirstClearRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class StarAchievementRewardNode
{
    public partial int StarCount { get; }
    /// <summary>
    /// Uses the same RewardNode as the daily reward, so a change to that type affects both.
    /// First-clear rewards have a type of their own with the same three properties.
    /// </summary>
    public partial RewardNode[] RewardList { get; }
}
