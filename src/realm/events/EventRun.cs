namespace Realm;

/// <summary>What a player has done in one run of an event. Each kind of event uses the fields that it needs.</summary>
public sealed class EventRun
{
    /// <summary>By the quest's template id.</summary>
    public readonly Dictionary<int, QuestState> Quests = [];

    /// <summary>By stage; an event without stages has only stage 0.</summary>
    public readonly Dictionary<int, long> Points = [];

    /// <summary>Exchanges by the offer's index, drops by the action's template id.</summary>
    public readonly Dictionary<int, int> Counts = [];

    /// <summary>The stage that the quests belong to.</summary>
    public int Stage;

    /// <summary>When the stage began, or the run if it has none.</summary>
    public int TempleLevel;

    /// <summary>How many chests or boxes are paid, or how many of a monster's levels are beaten.</summary>
    public int Steps;
}
