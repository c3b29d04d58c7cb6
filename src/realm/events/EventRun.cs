namespace Realm;

/// <summary>What a player has done in one run of an event. Each kind of event uses the fields that it needs.</summary>
public sealed class EventRun
{
    /// <summary>
    /// The schedule as it was in the timetable when the run began. Null only in old saved runs, until `TimetableFeature` adds it.
    /// </summary>
    public ScheduleData? Schedule;

    /// <summary>The player's quests in this run, by the quest's template id.</summary>
    public readonly Dictionary<int, QuestState> Quests = [];

    /// <summary>The player's points, by stage; an event without stages has only stage 0.</summary>
    public readonly Dictionary<int, long> Points = [];

    /// <summary>
    /// What is left of deeds that were too small for another point, by the kind of deed. It is added to the next deed of the same kind.
    /// </summary>
    public readonly Dictionary<DeedKind, long> Rests = [];

    /// <summary>Points in an event of alliances, by the id of the alliance for which they were won.</summary>
    public readonly Dictionary<long, long> ByAlliance = [];

    /// <summary>
    /// How often the player has used an offer, by the offer's index, or found an item, by the template id of the action that drops it.
    /// </summary>
    public readonly Dictionary<int, int> Counts = [];

    /// <summary>The stage that the quests belong to.</summary>
    public int Stage;

    /// <summary>The temple's level when the stage began, or the run if it has no stages.</summary>
    public int TempleLevel;

    /// <summary>The temple's level at the beginning of each stage so far.</summary>
    public readonly Dictionary<int, int> TempleLevels = [];

    /// <summary>How many chests or boxes the player has got, or how many levels of the event's monster are beaten.</summary>
    public int Steps;
}
