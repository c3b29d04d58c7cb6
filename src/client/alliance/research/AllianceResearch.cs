using DataCenter;

namespace Verdanth;

/// <summary>The alliance's research, and what the player has donated to it today.</summary>
public sealed class AllianceResearch
{
    public enum ItemState
    {
        /// <summary>Another research that must come first has no level yet.</summary>
        Private = 1,

        /// <summary>The next level needs a higher level of another research.</summary>
        NonResearchable,
        Funding,

        /// <summary>Fully funded, but not started yet.</summary>
        Wait,
        Progress,
        MaxLevel,
    }

    private readonly Dictionary<int, AllianceResearchData> _records = [];

    public Signal OnUpdate { get; } = new();
    public Signal<int> OnChangedRecommendTemplateId { get; } = new();

    /// <summary>The research that is running, with the level that it had before; null when none is running.</summary>
    public AllianceResearchData? Progress =>
        _records.Values.FirstOrDefault(static record => record.state == EAllianceResearchState.Progress);

    public bool Progressed => Progress is not null;
    public long TodayFundingPoint { get; private set; }
    public int TodayGemFundingCount { get; private set; }

    /// <summary>The research to which officers ask members to donate; 0 for none.</summary>
    public int RecommendTemplateId
    {
        get;
        set
        {
            field = value;
            OnChangedRecommendTemplateId.Raise(value);
        }
    }

    /// <summary>The price of the player's next donation in gems. It rises with each such donation of the day.</summary>
    public long GemCost => Common.GemFundingCostNode.PriceAfter(TodayGemFundingCount);

    public static DataCenter.AllianceResearch.CommonNode Common => DataContext.Tables.AllianceResearch.CommonNode;

    /// <summary>Returns a snapshot of a research, so call this again after `OnUpdate`. Null when the table has no such research.</summary>
    public AllianceResearchInfo? Get(int templateId) =>
        DataContext.Tables.AllianceResearch.GetDataNodeByIndex(templateId) is { } row ? Get(row) : null;

    public AllianceResearchInfo? Get(string id) => DataContext.Tables.AllianceResearch.GetDataNode(id) is { } row ? Get(row) : null;

    public AllianceResearchInfo Get(DataCenter.AllianceResearch.DataNode row) => new(this, row, _records.GetValueOrDefault(row.TemplateId));

    public void OnSC_ALLIANCE_RESEARCH_INFO(SC_ALLIANCE_RESEARCH_INFO message)
    {
        _records.Clear();
        foreach (var record in message.researchDataList)
            _records[record.templateId] = record;
        (TodayFundingPoint, TodayGemFundingCount) = (message.dailyFundingContribution, message.dailyGemFundingCount);
        RecommendTemplateId = message.recommendResearchTemplateId;
        OnUpdate.Raise();
    }

    /// <summary>Resets the player's donations of the day. The server does the same, and sends no message about it.</summary>
    public void OnNewDay()
    {
        (TodayFundingPoint, TodayGemFundingCount) = (0, 0);
        OnUpdate.Raise();
    }

    public void OnSC_ALLIANCE_RESEARCH_FUND(SC_ALLIANCE_RESEARCH_FUND message)
    {
        if (message.result != EResultCS.Success || Get(message.templateId) is not { } info)
            return;
        var gain = message.criticalValue * Common.FundingRewardNode.FundingValue;
        TodayGemFundingCount += message.useNormalCost ? 0 : 1;
        TodayFundingPoint += gain;
        _records[info.TemplateId] = new AllianceResearchData
        {
            templateId = info.TemplateId,
            level = (byte)info.Level,
            fundedAmount = info.FundedAmount + gain,
        };
        OnUpdate.Raise();
    }

    public void OnSC_ALLIANCE_RESEARCH_NOTIFY_CHANGE_STATE(SC_ALLIANCE_RESEARCH_NOTIFY_CHANGE_STATE message)
    {
        _records[message.changed.templateId] = message.changed;
        OnUpdate.Raise();
    }
}
