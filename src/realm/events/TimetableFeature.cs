using NetworkMessage;
using static NetworkMessage.EScheduleContentsType;

namespace Realm;

/// <summary>
/// What runs when. Everything follows from the founding date, begins and ends at 00:00 UTC, and comes round for ever. A feature that
/// tells of a schedule at the login stands behind this one in `Features.All`.
/// </summary>
public sealed class TimetableFeature : Feature
{
    /// <summary>
    /// A row of its kind's own table, on for `Days` from day `First`, and again `Every` so many days. It invites cities whose temple has a
    /// level from `Temple` to `UpTo`.
    /// </summary>
    private sealed record Line(
        EScheduleContentsType Kind,
        int Row,
        int Days,
        int Every,
        int First = 0,
        int Rounds = 1,
        int Temple = 1,
        int UpTo = int.MaxValue
    );

    // A client learns of schedules only at its login.
    private const int DaysAhead = 35;
    private const int IdsPerRun = 100;

    // A line's place is part of its schedules' ids: add new ones at the end.
    private static readonly Line[] Lines =
    [
        new(BattlePass, Row: 1, Days: 28, Every: 28),
        new(EventSimpleQuest, Row: 1, Days: 7, Every: 14, First: 7, Temple: 8),
        new(EventAllianceRankingFlag, Row: 2, Days: 2, Every: 14, First: 5, Temple: 8),
        new(EventDailyOpenQuest, Row: 1, Days: 10, Every: 28, UpTo: 9),
        new(EventSwitchPointQuest, Row: 1, Days: 3, Every: 14, First: 7, Temple: 8),
        new(EventStageRanking, Row: 1, Days: 6, Every: 7, Rounds: 2, Temple: 5),
        new(EventItemExchange, Row: 1, Days: 8, Every: 14, Temple: 6),
        new(EventDailyResetQuest, Row: 1, Days: 3, Every: 14, First: 4, Temple: 6),
        new(EventProbabilityDrop, Row: 1, Days: 7, Every: 14, Temple: 6),
        new(EventProbabilityDrop, Row: 2, Days: 3, Every: 14, First: 10, Temple: 8),
        new(EventSpawnVozizid, Row: 1, Days: 4, Every: 7),
        new(EventAllianceRankingNest, Row: 1, Days: 4, Every: 14, First: 10, Temple: 8),
        new(EventItemExchange, Row: 2, Days: 5, Every: 7, UpTo: 9),
    ];

    /// <summary>
    /// What is on for a city with that temple at a day since the founding, and which day of how many it is, from 0 on.
    /// </summary>
    public static IEnumerable<(EScheduleContentsType Kind, int Row, int Day, int Days, int Round)> RunsOn(int day, int temple) =>
        from line in Lines
        let since = day - line.First
        where since >= 0 && since % line.Every < line.Days && temple >= line.Temple && temple <= line.UpTo
        select (line.Kind, line.Row, since % line.Every, line.Days, since / line.Every % line.Rounds + 1);

    private int Today => (Realm.Now.UtcDateTime.Date - Realm.Founded).Days;

    protected override void Begin() { }

    public override void Login(Player player)
    {
        LookAtTemple(player);
        var schedules = Between(Today, Today + DaysAhead).Where(one => IsFor(player, one));
        player.Send(
            new SC_INIT_SCHEDULE_DATA { schedules = [new ScheduleGroupData { serverId = Realm.WorldId, scheduleData = [.. schedules] }] }
        );
    }

    // A client that is open goes by what its login told.
    public override void NewDay(Player player)
    {
        if (!player.IsOnline)
            LookAtTemple(player);
    }

    /// <summary>Whoever has begun an event stays in it, however much the city grows.</summary>
    public bool IsFor(Player player, ScheduleData schedule)
    {
        var runs = player.Part<EventRuns>();
        var line = Lines[PlaceOf(schedule.templateId)];
        return !Realm.Options.IsTrueToLife
            || runs.BySchedule.ContainsKey(schedule.templateId)
            || runs.TempleLevel >= line.Temple && runs.TempleLevel <= line.UpTo;
    }

    private void LookAtTemple(Player player) =>
        player.Part<EventRuns>().TempleLevel = Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple);

    /// <summary>The schedules of a kind that are on now.</summary>
    public IEnumerable<ScheduleData> Running(EScheduleContentsType kind) => Between(Today, Today).Where(one => one.contentsType == kind);

    /// <summary>Null for a schedule that is not on now, or is of another kind.</summary>
    public ScheduleData? Running(EScheduleContentsType kind, int scheduleTId) =>
        Running(kind).FirstOrDefault(one => one.templateId == scheduleTId);

    /// <summary>Any schedule, past or to come; null for an id that names none.</summary>
    public ScheduleData? Find(int scheduleTId)
    {
        var place = PlaceOf(scheduleTId);
        return scheduleTId > 0 && place < Lines.Length ? Make(place, (scheduleTId - 1) / IdsPerRun) : null;
    }

    private static int PlaceOf(int scheduleTId) => (scheduleTId - 1) % IdsPerRun;

    // Where every player owns plenty, every event is on from the first day.
    private int FirstDayOf(Line line) => Realm.Options.IsTrueToLife ? line.First : 0;

    private IEnumerable<ScheduleData> Between(int firstDay, int lastDay)
    {
        foreach (var (place, line) in Lines.Index())
        {
            var first = FirstDayOf(line);
            for (var run = Math.Max(0, (firstDay - first) / line.Every); first + run * line.Every <= lastDay; run++)
                if (first + run * line.Every + line.Days > firstDay)
                    yield return Make(place, run);
        }
    }

    private ScheduleData Make(int place, int run)
    {
        var line = Lines[place];
        var start = Realm.Founded.AddDays(FirstDayOf(line) + run * line.Every);
        return new ScheduleData
        {
            templateId = run * IdsPerRun + place + 1,
            contentsType = line.Kind,
            contentsTemplateId = line.Row,
            startDate = start,
            endDate = start.AddDays(line.Days),
            round = run % line.Rounds + 1,
        };
    }
}
