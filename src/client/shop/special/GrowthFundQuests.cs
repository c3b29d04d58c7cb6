using DataCenter;

namespace Verdanth;

/// <summary>
/// The quests behind the levels of the growth funds. The server names a fund by the id of its own row, not of its package.
/// </summary>
public sealed class GrowthFundQuests
{
    private readonly Dictionary<(int Fund, int Quest), QuestAttainment> _growthFundAttainMap = [];

    public Signal OnGrowthFundQuestUpdateCompleted { get; } = new();

    public QuestAttainment? GetGrowthFundQuestAttainmentData(int fundTId, int questTId) =>
        _growthFundAttainMap.GetValueOrDefault((fundTId, questTId));

    /// <summary>Takes over the quests from the login. Those without rows are left out.</summary>
    public void Initialize(IEnumerable<GrowthFundQuestAttainData> records)
    {
        foreach (var record in records)
        {
            var fund = DataContext.Tables.GrowthFundQuest.GetDataNodeByIndex(record.packageTemplateId);
            if (fund?.GetQuestNodeByIndex(record.questTemplateId) is not { } row)
                continue;
            var quest = new QuestAttainment(row.TemplateId, row.AttainmentId, row.GoalAmount, []);
            quest.UpdateAchieve(record);
            _growthFundAttainMap[(fund.TemplateId, row.TemplateId)] = quest;
        }
    }

    public void Update(IEnumerable<GrowthFundQuestAttainData> records)
    {
        foreach (var record in records)
            GetGrowthFundQuestAttainmentData(record.packageTemplateId, record.questTemplateId)?.UpdateAchieve(record);
        OnGrowthFundQuestUpdateCompleted.Raise();
    }
}
