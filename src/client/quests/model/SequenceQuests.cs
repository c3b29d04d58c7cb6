namespace Verdanth;

/// <summary>The chains of quests that the shop shows, by their template ids.</summary>
public sealed class SequenceQuests
{
    private readonly Dictionary<int, SequenceQuestAttainmentData> _sequenceQuestDataById = [];

    /// <summary>Raised after each list of changes, even if none of them was for a known chain.</summary>
    public Signal OnSequenceQuestUpdateCompleted { get; } = new();

    public SequenceQuestAttainmentData? GetSequenceQuestAttainmentData(int templateId) =>
        _sequenceQuestDataById.GetValueOrDefault(templateId);

    public void Initialize(IEnumerable<SequenceQuestData> records)
    {
        foreach (var record in records)
        {
            var sequence = new SequenceQuestAttainmentData();
            sequence.Update(record);
            _sequenceQuestDataById[record.sequenceTemplateId] = sequence;
        }
    }

    public void Update(IEnumerable<SequenceQuestData> records)
    {
        foreach (var record in records)
        {
            if (GetSequenceQuestAttainmentData(record.sequenceTemplateId) is not { } sequence)
                continue;
            sequence.Update(record);
        }
        OnSequenceQuestUpdateCompleted.Raise();
    }
}
