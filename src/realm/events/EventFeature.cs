namespace Realm;

/// <summary>
/// The rules of one kind of event. It gives each player a run of every schedule that is on, and ends the runs that are over.
/// </summary>
internal abstract class EventFeature(EScheduleContentsType kind) : Feature
{
    /// <summary>
    /// How long after midnight clients are told of the new day. A client begins the day's quests anew at its own midnight, within a second
    /// of the realm's, and loses what it was told of them before.
    /// </summary>
    public static readonly TimeSpan ClientsMidnight = TimeSpan.FromSeconds(2);

    protected DateTime Now => Realm.Now.UtcDateTime;

    /// <summary>The schedules of this kind that are on.</summary>
    protected IEnumerable<ScheduleData> Running => Realm.Timetable.Running(kind);

    /// <summary>Ends and pays out runs whose schedule has changed in the timetable. Waits until all players have been loaded.</summary>
    public override void Return(Player player) =>
        Realm.After(
            TimeSpan.Zero,
            () =>
            {
                End(schedule => !Realm.Timetable.IsPlanned(schedule));
                Turn(player);
            }
        );

    public sealed override void Login(Player player)
    {
        Turn(player);
        Report(player);
    }

    public override void NewDay() => End(schedule => schedule.endDate <= Now);

    public override void NewDay(Player player)
    {
        Turn(player);
        if (player.IsOnline)
            Realm.After(ClientsMidnight, () => Report(player));
    }

    /// <summary>Tells the client how far the player is in the runs of this kind.</summary>
    protected virtual void Report(Player player) { }

    /// <summary>Brings a run up to today. Called when it begins, at each midnight, at each login and at each start of the realm.</summary>
    protected virtual void Advance(Player player, ScheduleData schedule, EventRun run) { }

    /// <summary>Gives what is due at a run's end. The runs of all players still exist then.</summary>
    protected virtual void End(Player player, ScheduleData schedule, EventRun run) { }

    protected IEnumerable<(ScheduleData Schedule, EventRun Run)> RunsOf(Player player)
    {
        foreach (var schedule in Running)
            if (player.Part<EventRuns>().BySchedule.TryGetValue(schedule.templateId, out var run))
                yield return (schedule, run);
    }

    /// <summary>
    /// Returns a schedule and the player's run of it; null if the schedule isn't on for this player, or is of another kind.
    /// </summary>
    protected (ScheduleData Schedule, EventRun Run)? Find(Player player, int scheduleTId) =>
        Realm.Timetable.Running(kind, scheduleTId) is { } schedule
        && player.Part<EventRuns>().BySchedule.TryGetValue(scheduleTId, out var run)
            ? (schedule, run)
            : null;

    // Ends the runs of all players together, since they are ranked against one another.
    private void End(Func<ScheduleData, bool> isOver)
    {
        var ended = (
            from player in Realm.Players
            from run in player.Part<EventRuns>().BySchedule.Values
            where run.Schedule?.contentsType == kind && isOver(run.Schedule)
            select (player, run)
        ).ToList();
        foreach (var (player, run) in ended)
            Realm.Guard($"The end of {kind}", () => End(player, run.Schedule!, run));
        foreach (var (player, run) in ended)
            player.Part<EventRuns>().BySchedule.Remove(run.Schedule!.templateId);
    }

    private void Turn(Player player)
    {
        var runs = player.Part<EventRuns>();
        foreach (var schedule in Running)
        {
            if (Realm.Timetable.IsFor(player, schedule))
                runs.BySchedule.TryAdd(schedule.templateId, new EventRun { Schedule = schedule, TempleLevel = runs.TempleLevel });
            if (runs.BySchedule.TryGetValue(schedule.templateId, out var run))
                Advance(player, schedule, run);
        }
    }
}
