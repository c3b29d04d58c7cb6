using NetworkMessage;

namespace Verdanth;

/// <summary>Where a chain of quests stands. Only the count, the claim and the current quest mean anything; the shop reads the rows.</summary>
public sealed class SequenceQuestAttainmentData() : QuestAttainment(0, "", 0, [])
{
    private int _questTemplateId;

    public int GetCurrQuestTemplateId() => _questTemplateId;

    public void Update(SequenceQuestData record)
    {
        _questTemplateId = record.questTemplateId;
        UpdateAchieve(record);
    }
}
