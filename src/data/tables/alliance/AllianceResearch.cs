/*
 * Splits the table into one `CommonNode`, whose funding rules hold for the whole tree, and
 * `DataList`, with a row for each research. The tree is stored flat: a row names its prerequisites
 * by id in `ResearchConditionList` instead of nesting them. Levels live in
 * `AllianceResearchLevel`, whose rows point back here through `ResearchId`. Only `PriceAfter`
 * computes anything; the rest is read as it was loaded.
 */
namespace DataCenter.AllianceResearch;

/// <summary>The research tree of an alliance and the rules of funding it.</summary>
[Table(137)]
public sealed partial class Root
{
    public partial CommonNode CommonNode { get; }
    public partial DataNode[] DataList { get; }
}

[Row]
public sealed partial class CommonNode
{
    [Capital] public partial int AllianceResearchCancelRefundRatio { get; }
    /// <summary>
    /// A list of multiples, each with its own `Prob`, so another multiple is another entry and
    /// needs no new property.
    /// </summary>
    public partial FundingCriticalNode[] FundingCriticalList { get; }
    public partial DailyFundingRankingNode DailyFundingRankingNode { get; }
    public partial WeeklyFundingRankingNode WeeklyFundingRankingNode { get; }
    public partial GemFundingCostNode GemFundingCostNode { get; }
    public partial FundingRewardNode FundingRewardNode { get; }
}

[Row]
public sealed partial class FundingCriticalNode
{
    public partial int MultipleValue { get; }
    public partial int Prob { get; }
}

[Row]
public sealed partial class DailyFundingRankingNode
{
    public partial int MinimumFundingValue { get; }
    /// <summary>
    /// The daily and the weekly ranking both point into `RankingReward`, but each has its own
    /// reward id and its own minimum.
    /// </summary>
    [Reference("RankingReward.Data@id")] public partial string RankingRewardId { get; }
}

[Row]
public sealed partial class WeeklyFundingRankingNode
{
    public partial int MinimumFundingValue { get; }
    [Reference("RankingReward.Data@id")] public partial string RankingRewardId { get; }
}

[Row]
public sealed partial class GemFundingCostNode
{
    public partial int InitialAmount { get; }
    /// <summary>
    /// Added once for each earlier donation, without a cap: 50 and 10 would give 50, 60 and 70
    /// after 0, 1 and 2 donations. `earlier` is a long, so the product is reckoned in 64 bits.
    /// </summary>
    public partial int IncreaseAmount { get; }

    /// <summary>Returns the price of a player's next donation in gems, after `earlier` ones on the same day.</summary>
    public long PriceAfter(long earlier) => InitialAmount + earlier * IncreaseAmount;
}

[Row]
public sealed partial class FundingRewardNode
{
    public partial int FundingValue { get; }
    public partial int IndividualCredit { get; }
}

[Row, Texts("AllianceResearchName", "AllianceResearchDesc")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EAllianceResearchCategory Category { get; }
    public partial EAllianceResearchType ResearchType { get; }
    public partial string Icon { get; }
    public partial ResearchConditionNode[] ResearchConditionList { get; }
    public partial NormalFundingCostNode NormalFundingCostNode { get; }
}

[Row]
public sealed partial class ResearchConditionNode
{
    /// <summary>
    /// The id of a row in this same table. A research with an empty list names no prerequisite.
    /// </summary>
    [Reference("AllianceResearch.Data@id")] public partial string ResearchId { get; }
}

[Row]
public sealed partial class NormalFundingCostNode
{
    public partial EStuffType StuffType { get; }
    /// <summary>
    /// Carries no `Reference`, so read it together with `StuffType`.
    /// </summary>
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
