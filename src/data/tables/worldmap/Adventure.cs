namespace DataCenter.Adventure;

/// Chapters of the adventure: their areas and the rewards for stars.
[Table(171)]
public sealed partial class Root
{
    public CommonNode CommonNode { get; private set; }
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class CommonNode
{
    public DailyRewardNode DailyRewardNode { get; private set; }
}

[Row]
public sealed partial class DailyRewardNode
{
    public int StarCount { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int ChapterNumber { get; private set; }
    [Asset] public string ChapterTemplate { get; private set; }
    public AdventureAreaNode[] AdventureAreaList { get; private set; }
    public StarAchievementRewardNode[] StarAchievementRewardList { get; private set; }
}

[Row]
public sealed partial class AdventureAreaNode
{
    [Key] public string AdventureAreaId { get; private set; }
    [Index] public int AdventureAreaNumber { get; private set; }
    public int TempleLevelCondition { get; private set; }
    public int BattleLimitSec { get; private set; }
    public int ChallengeSec { get; private set; }
    public FirstClearRewardNode[] FirstClearRewardList { get; private set; }
}

[Row]
public sealed partial class FirstClearRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class StarAchievementRewardNode
{
    public int StarCount { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}
