namespace Realm;

/// <summary>A player's runs of the events that are on, by the template ids of their schedules.</summary>
[Kept]
public sealed class EventRuns
{
    public readonly Dictionary<int, EventRun> BySchedule = [];

    /// <summary>The temple's level at the last login: by it the client knows which events are to come.</summary>
    public int TempleLevel;
}
