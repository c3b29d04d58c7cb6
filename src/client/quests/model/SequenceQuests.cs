using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The chains of quests that the shop shows, by their template ids.</summary>
public sealed class SequenceQuests
{
    private readonly Dictionary<int, SequenceQuestAttainmentData> _sequenceQuestDataById = [];

    /// <summary>After each list of changes, also one of which nothing was known.</summary>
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
