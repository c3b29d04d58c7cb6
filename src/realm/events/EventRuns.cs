namespace Realm;

/// <summary>A player's runs of the events that are on, by the template ids of their schedules.</summary>
[Kept]
public sealed class EventRuns
{
    public readonly Dictionary<int, EventRun> BySchedule = [];

    /// <summary>
    /// The temple's level by which events are chosen: that of the last login, or of the last midnight if the player was offline then. A
    /// client learns of events only at its login.
    /// </summary>
    public int TempleLevel;
}
