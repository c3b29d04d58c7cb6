/*
 * Keeps the side quests that are still unclaimed, by template id, in line with the server's
 * records. The full list and later changes both go through `UpdateQuest`, which creates, updates
 * or removes quests and then raises `OnQuestUpdated` once, even with nothing claimed.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The side quests that the server has given the player. A quest is removed when its reward is claimed.</summary>
public sealed class SideQuests
{
    private readonly OrderedDictionary<int, QuestAttainment> _questMapByTid = [];

    public Signal<IReadOnlyList<QuestAttainment>> OnQuestUpdated { get; } = new();

    public IEnumerable<QuestAttainment> All => _questMapByTid.Values;

    public QuestAttainment? Find(int templateId) => _questMapByTid.GetValueOrDefault(templateId);

    /// <summary>Replaces all side quests by those of the server's list.</summary>
    public void InitializeQuest(IEnumerable<SideQuestData> records)
    {
        // Clearing makes every listed quest a new object, and a first record shows no toast, so
        // quests already complete stay silent.
        _questMapByTid.Clear();
        UpdateQuest(records);
    }

    public void UpdateQuest(IEnumerable<SideQuestData> records)
    {
        List<QuestAttainment> rewarded = [];
        foreach (var record in records)
        {
            // A claimed quest is removed without taking over the record, so listeners receive it
            // with `IsRewareded` still false. A claim for an unknown quest is ignored.
            if (!record.rewarded)
                (Find(record.questTemplateId) ?? Add(record.questTemplateId))?.UpdateAchieve(record);
            else if (_questMapByTid.Remove(record.questTemplateId, out var claimed))
                rewarded.Add(claimed);
        }
        OnQuestUpdated.Raise(rewarded);
    }

    private QuestAttainment? Add(int templateId)
    {
        if (DataContext.Tables.SideQuest.GetQuestNodeByIndex(templateId) is { } row)
        {
            var made = new SideQuestAttainmentData(row) { IconResourcePath = row.IconResourcePath };
            _questMapByTid[templateId] = made;
            return made;
        }
        Log.Warning($"The side quest {templateId} has no row, and is left out.");
        return null;
    }
}
