using NetworkMessage;

namespace Realm;

/// <summary>What a player has done in one run of an event. Each kind of event uses the fields that it needs.</summary>
public sealed class EventRun
{
    /// <summary>As it stood in the timetable when the run began.</summary>
    public ScheduleData? Schedule;

    /// <summary>By the quest's template id.</summary>
    public readonly Dictionary<int, QuestState> Quests = [];

    /// <summary>By stage; an event without stages has only stage 0.</summary>
    public readonly Dictionary<int, long> Points = [];

    /// <summary>What was left of each kind of deed after points had been given for it.</summary>
    public readonly Dictionary<DeedKind, long> Rests = [];

    /// <summary>The points of an alliance event by the alliance for which they were won.</summary>
    public readonly Dictionary<long, long> ByAlliance = [];

    /// <summary>Exchanges by the offer's index, drops by the action's template id.</summary>
    public readonly Dictionary<int, int> Counts = [];

    /// <summary>The stage that the quests belong to.</summary>
    public int Stage;

    /// <summary>When the stage began, or the run if it has none.</summary>
    public int TempleLevel;

    /// <summary>The temple's level at the beginning of each stage so far.</summary>
    public readonly Dictionary<int, int> TempleLevels = [];

    /// <summary>How many chests or boxes are paid, or how many of a monster's levels are beaten.</summary>
    public int Steps;
}
