namespace DataCenter.AllianceResearch;

/// The research tree of an alliance and the rules of funding it.
[Table(137)]
public sealed partial class Root
{
    public CommonNode CommonNode { get; private set; }
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class CommonNode
{
    [Capital] public int AllianceResearchCancelRefundRatio { get; private set; }
    public FundingCriticalNode[] FundingCriticalList { get; private set; }
    public DailyFundingRankingNode DailyFundingRankingNode { get; private set; }
    public WeeklyFundingRankingNode WeeklyFundingRankingNode { get; private set; }
    public GemFundingCostNode GemFundingCostNode { get; private set; }
    public FundingRewardNode FundingRewardNode { get; private set; }
}

[Row]
public sealed partial class FundingCriticalNode
{
    public int MultipleValue { get; private set; }
    public int Prob { get; private set; }
}

[Row]
public sealed partial class DailyFundingRankingNode
{
    public int MinimumFundingValue { get; private set; }
    [Reference("RankingReward.Data@id")] public string RankingRewardId { get; private set; }
}

[Row]
public sealed partial class WeeklyFundingRankingNode
{
    public int MinimumFundingValue { get; private set; }
    [Reference("RankingReward.Data@id")] public string RankingRewardId { get; private set; }
}

[Row]
public sealed partial class GemFundingCostNode
{
    public int InitialAmount { get; private set; }
    public int IncreaseAmount { get; private set; }
}

[Row]
public sealed partial class FundingRewardNode
{
    public int FundingValue { get; private set; }
    public int IndividualCredit { get; private set; }
}

[Row, Texts("AllianceResearchName", "AllianceResearchDesc")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EAllianceResearchCategory Category { get; private set; }
    public EAllianceResearchType ResearchType { get; private set; }
    public string Icon { get; private set; }
    public ResearchConditionNode[] ResearchConditionList { get; private set; }
    public NormalFundingCostNode NormalFundingCostNode { get; private set; }
}

[Row]
public sealed partial class ResearchConditionNode
{
    [Reference("AllianceResearch.Data@id")] public string ResearchId { get; private set; }
}

[Row]
public sealed partial class NormalFundingCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
