namespace Verdanth;

/// <summary>
/// The progress in a chain of quests. Only the count, the claim and the id of the current quest are filled in; the shop reads the rest from
/// the tables.
/// </summary>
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
