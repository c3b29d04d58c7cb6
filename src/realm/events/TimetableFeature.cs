using static NetworkMessage.EScheduleContentsType;

namespace Realm;

/// <summary>
/// The timetable of events. It follows from the world's founding date: events begin and end at 00:00 UTC, and repeat for ever. Features
/// that tell clients of a schedule at the login must stand after this one in `Features.All`.
/// </summary>
public sealed class TimetableFeature : Feature
{
    /// <summary>
    /// An event in the timetable, by its row in the table of its kind. It is on for `Days` days from day `First`, and again every `Every`
    /// days, for cities whose temple has a level from `Temple` to `UpTo`. `Number` is part of its schedules' ids, so no other event may
    /// ever have it.
    /// </summary>
    private sealed record Line(
        int Number,
        EScheduleContentsType Kind,
        int Row,
        int Days,
        int Every,
        int First = 0,
        int Rounds = 1,
        int Temple = 1,
        int UpTo = int.MaxValue
    );

    // How many days of the timetable a client gets. It learns of schedules only at its login.
    private const int DaysAhead = 35;

    private const int IdsPerRun = 100;

    private static readonly Line[] Lines =
    [
        new(1, BattlePass, Row: 1, Days: 28, Every: 28),
        new(2, EventSimpleQuest, Row: 1, Days: 7, Every: 14, First: 7, Temple: 8),
        new(3, EventAllianceRankingFlag, Row: 2, Days: 2, Every: 14, First: 5, Temple: 8),
        new(4, EventDailyOpenQuest, Row: 1, Days: 10, Every: 28, UpTo: 9),
        new(5, EventSwitchPointQuest, Row: 1, Days: 3, Every: 14, First: 7, Temple: 8),
        new(6, EventStageRanking, Row: 1, Days: 6, Every: 7, Rounds: 2, Temple: 5),
        new(7, EventItemExchange, Row: 1, Days: 8, Every: 14, Temple: 6),
        new(8, EventDailyResetQuest, Row: 1, Days: 3, Every: 14, First: 4, Temple: 6),
        new(9, EventProbabilityDrop, Row: 1, Days: 7, Every: 14, Temple: 6),
        // Cities with a lower temple can't beat the ogre that this event's items call, even together.
        new(10, EventProbabilityDrop, Row: 2, Days: 3, Every: 14, First: 10, Temple: 11),
        new(11, EventSpawnVozizid, Row: 1, Days: 4, Every: 7),
        new(12, EventAllianceRankingNest, Row: 1, Days: 4, Every: 14, First: 10, Temple: 8),
        new(13, EventItemExchange, Row: 2, Days: 5, Every: 7, UpTo: 9),
    ];

    // The timetable of the first worlds. Runs that were saved without a temple level belong to it.
    private static readonly Line[] FirstLines =
    [
        new(1, BattlePass, Row: 1, Days: 28, Every: 28),
        new(2, EventSimpleQuest, Row: 1, Days: 7, Every: 14),
        new(3, EventSimpleQuest, Row: 2, Days: 7, Every: 14, First: 7),
        new(4, EventDailyOpenQuest, Row: 1, Days: 10, Every: 28),
        new(5, EventSwitchPointQuest, Row: 1, Days: 3, Every: 6),
        new(6, EventStageRanking, Row: 1, Days: 6, Every: 7, Rounds: 2),
        new(7, EventItemExchange, Row: 1, Days: 14, Every: 14),
        new(8, EventDailyResetQuest, Row: 1, Days: 7, Every: 7),
        new(9, EventProbabilityDrop, Row: 1, Days: 13, Every: 14),
        new(10, EventProbabilityDrop, Row: 2, Days: 3, Every: 11),
        new(11, EventSpawnVozizid, Row: 1, Days: 3, Every: 9),
        new(12, EventAllianceRankingNest, Row: 1, Days: 4, Every: 10),
        new(13, EventAllianceRankingFlag, Row: 2, Days: 2, Every: 5),
    ];

    /// <summary>
    /// Returns the events that are on for a temple's level, on a day counted from the world's founding. `Day` is how many days of the event
    /// have passed.
    /// </summary>
    public static IEnumerable<(EScheduleContentsType Kind, int Row, int Day, int Days, int Round)> RunsOn(int day, int temple) =>
        from line in Lines
        let since = day - line.First
        where since >= 0 && since % line.Every < line.Days && temple >= line.Temple && temple <= line.UpTo
        select (line.Kind, line.Row, since % line.Every, line.Days, since / line.Every % line.Rounds + 1);

    private int Today => (Realm.Now.UtcDateTime.Date - Realm.Founded).Days;

    protected override void Begin() { }

    /// <summary>Adds the schedule to runs that were saved without one.</summary>
    public override void Return(Player player)
    {
        foreach (var (id, run) in player.Part<EventRuns>().BySchedule)
            run.Schedule ??= Find(id, run.TempleLevel == 0 ? FirstLines : Lines);
    }

    public override void Login(Player player)
    {
        LookAtTemple(player);
        var schedules = Between(Today, Today + DaysAhead).Where(one => IsFor(player, one));
        player.Send(
            new SC_INIT_SCHEDULE_DATA { schedules = [new ScheduleGroupData { serverId = Realm.WorldId, scheduleData = [.. schedules] }] }
        );
    }

    // Updates the temple's level by which events are chosen, but only while the player is offline: clients learn of events only at the
    // login.
    public override void NewDay(Player player)
    {
        if (!player.IsOnline)
            LookAtTemple(player);
    }

    /// <summary>Whether a schedule is for this player. A player who has begun an event stays in it, however much the city grows.</summary>
    public bool IsFor(Player player, ScheduleData schedule)
    {
        var runs = player.Part<EventRuns>();
        var line = Lines.First(line => line.Number == NumberOf(schedule.templateId));
        return !Realm.Options.IsTrueToLife
            || runs.BySchedule.ContainsKey(schedule.templateId)
            || runs.TempleLevel >= line.Temple && runs.TempleLevel <= line.UpTo;
    }

    private void LookAtTemple(Player player) =>
        player.Part<EventRuns>().TempleLevel = Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple);

    /// <summary>The schedules of a kind that are on now.</summary>
    public IEnumerable<ScheduleData> Running(EScheduleContentsType kind) => Between(Today, Today).Where(one => one.contentsType == kind);

    /// <summary>Returns the schedule with this id; null if it isn't on now, or is of another kind.</summary>
    public ScheduleData? Running(EScheduleContentsType kind, int scheduleTId) =>
        Running(kind).FirstOrDefault(one => one.templateId == scheduleTId);

    /// <summary>Whether the timetable still has the schedule as it was when a run of it began.</summary>
    public bool IsPlanned(ScheduleData schedule) =>
        Find(schedule.templateId, Lines) is { } planned
        && (planned.contentsType, planned.contentsTemplateId, planned.startDate, planned.endDate)
            == (schedule.contentsType, schedule.contentsTemplateId, schedule.startDate, schedule.endDate);

    // Returns a past, present or future schedule by its id; null if there is none.
    private ScheduleData? Find(int scheduleTId, Line[] lines) =>
        Array.Find(lines, line => line.Number == NumberOf(scheduleTId)) is { } line ? Make(line, (scheduleTId - 1) / IdsPerRun) : null;

    private static int NumberOf(int scheduleTId) => (scheduleTId - 1) % IdsPerRun + 1;

    // In a world where players begin with plenty of everything, every event is on from the first day.
    private int FirstDayOf(Line line) => Realm.Options.IsTrueToLife ? line.First : 0;

    private IEnumerable<ScheduleData> Between(int firstDay, int lastDay)
    {
        foreach (var line in Lines)
        {
            var first = FirstDayOf(line);
            for (var run = Math.Max(0, (firstDay - first) / line.Every); first + run * line.Every <= lastDay; run++)
                if (first + run * line.Every + line.Days > firstDay)
                    yield return Make(line, run);
        }
    }

    private ScheduleData Make(Line line, int run)
    {
        var start = Realm.Founded.AddDays(FirstDayOf(line) + run * line.Every);
        return new ScheduleData
        {
            templateId = run * IdsPerRun + line.Number,
            contentsType = line.Kind,
            contentsTemplateId = line.Row,
            startDate = start,
            endDate = start.AddDays(line.Days),
            round = run % line.Rounds + 1,
        };
    }
}
