namespace Realm;

/// <summary>A player's quests of those that come one after another.</summary>
[Kept]
public sealed class QuestChains
{
    /// <summary>The side quests by their template id, with those that have been claimed.</summary>
    public readonly Dictionary<int, QuestState> Side = [];

    /// <summary>The current quest of each sequence, by the sequence's template id.</summary>
    public readonly Dictionary<int, QuestState> Sequences = [];
}
