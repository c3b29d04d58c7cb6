using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The alliance's research, and what the player has given to it today.</summary>
public sealed class AllianceResearch
{
    public enum ItemState
    {
        /// <summary>A research before it has no level yet.</summary>
        Private = 1,

        /// <summary>Its next level needs a higher level of another.</summary>
        NonResearchable,
        Funding,

        /// <summary>Funded, and not started.</summary>
        Wait,
        Progress,
        MaxLevel,
    }

    private readonly Dictionary<int, AllianceResearchData> _records = [];

    public Signal OnUpdate { get; } = new();
    public Signal<int> OnChangedRecommendTemplateId { get; } = new();

    /// <summary>The one research that runs, with the level that it had before; null for none.</summary>
    public AllianceResearchData? Progress =>
        _records.Values.FirstOrDefault(static record => record.state == EAllianceResearchState.Progress);

    public bool Progressed => Progress is not null;
    public long TodayFundingPoint { get; private set; }
    public int TodayGemFundingCount { get; private set; }

    /// <summary>0 for none.</summary>
    public int RecommendTemplateId
    {
        get;
        set
        {
            field = value;
            OnChangedRecommendTemplateId.Raise(value);
        }
    }

    /// <summary>Each funding with gems makes the day's next one dearer.</summary>
    public int GemCost => Common.GemFundingCostNode.InitialAmount + TodayGemFundingCount * Common.GemFundingCostNode.IncreaseAmount;

    public static DataCenter.AllianceResearch.CommonNode Common => DataContext.Tables.AllianceResearch.CommonNode;

    /// <summary>A research as it is now: ask again after `OnUpdate`. Null for one that no table knows.</summary>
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

    /// <summary>The server begins the day's donations anew without a word.</summary>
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
