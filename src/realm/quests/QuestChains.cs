namespace Realm;

/// <summary>The quests that a player has been given one after another.</summary>
[Kept]
public sealed class QuestChains
{
    /// <summary>By the quest's template id; the claimed ones too.</summary>
    public readonly Dictionary<int, QuestState> Side = [];

    /// <summary>The current quest of each sequence, by the sequence's template id.</summary>
    public readonly Dictionary<int, QuestState> Sequences = [];
}
