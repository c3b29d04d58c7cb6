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
    /// A row of its kind's own table, on for `Days` from day `First`, and again `Every` so many days. In a newcomer's world its very first
    /// run begins `Later`, as nobody can learn all events in an evening.
    /// </summary>
    private sealed record Line(EScheduleContentsType Kind, int Row, int Days, int Every, int First = 0, int Rounds = 1, int Later = 0);

    // A client learns of schedules only at its login.
    private const int DaysAhead = 35;
    private const int IdsPerRun = 100;

    // A line's place is part of its schedules' ids: add new ones at the end.
    private static readonly Line[] Lines =
    [
        new(BattlePass, Row: 1, Days: 28, Every: 28),
        new(EventSimpleQuest, Row: 1, Days: 7, Every: 14),
        new(EventSimpleQuest, Row: 2, Days: 7, Every: 14, First: 7),
        new(EventDailyOpenQuest, Row: 1, Days: 10, Every: 28),
        new(EventSwitchPointQuest, Row: 1, Days: 3, Every: 6, Later: 1),
        new(EventStageRanking, Row: 1, Days: 6, Every: 7, Rounds: 2),
        new(EventItemExchange, Row: 1, Days: 14, Every: 14, Later: 2),
        new(EventDailyResetQuest, Row: 1, Days: 7, Every: 7),
        new(EventProbabilityDrop, Row: 1, Days: 13, Every: 14),
        new(EventProbabilityDrop, Row: 2, Days: 3, Every: 11, Later: 1),
        new(EventSpawnVozizid, Row: 1, Days: 3, Every: 9, Later: 2),
        new(EventAllianceRankingNest, Row: 1, Days: 4, Every: 10, Later: 2),
        new(EventAllianceRankingFlag, Row: 2, Days: 2, Every: 5, Later: 1),
    ];

    /// <summary>What is on at a day since the founding, and which day of how many it is, from 0 on.</summary>
    public static IEnumerable<(EScheduleContentsType Kind, int Row, int Day, int Days, int Round)> RunsOn(int day) =>
        from line in Lines
        let since = day - line.First
        where since >= 0 && since % line.Every < line.Days
        select (line.Kind, line.Row, since % line.Every, line.Days, since / line.Every % line.Rounds + 1);

    private int Today => (Realm.Now.UtcDateTime.Date - Realm.Founded).Days;

    protected override void Begin() { }

    public override void Login(Player player) =>
        player.Send(
            new SC_INIT_SCHEDULE_DATA
            {
                schedules = [new ScheduleGroupData { serverId = Realm.WorldId, scheduleData = [.. Between(Today, Today + DaysAhead)] }],
            }
        );

    /// <summary>The schedules of a kind that are on now.</summary>
    public IEnumerable<ScheduleData> Running(EScheduleContentsType kind) => Between(Today, Today).Where(one => one.contentsType == kind);

    /// <summary>Null for a schedule that is not on now, or is of another kind.</summary>
    public ScheduleData? Running(EScheduleContentsType kind, int scheduleTId) =>
        Running(kind).FirstOrDefault(one => one.templateId == scheduleTId);

    /// <summary>Any schedule, past or to come; null for an id that names none.</summary>
    public ScheduleData? Find(int scheduleTId)
    {
        var (run, place) = Math.DivRem(scheduleTId - 1, IdsPerRun);
        return scheduleTId > 0 && place < Lines.Length ? Make(place, run) : null;
    }

    private IEnumerable<ScheduleData> Between(int firstDay, int lastDay)
    {
        foreach (var (place, line) in Lines.Index())
            for (var run = Math.Max(0, (firstDay - line.First) / line.Every); line.First + run * line.Every <= lastDay; run++)
                if (
                    line.First + run * line.Every + line.Days > firstDay
                    && Make(place, run) is var schedule
                    && schedule.startDate <= Realm.Founded.AddDays(lastDay)
                )
                    yield return schedule;
    }

    private ScheduleData Make(int place, int run)
    {
        var line = Lines[place];
        var start = Realm.Founded.AddDays(line.First + run * line.Every);
        return new ScheduleData
        {
            templateId = run * IdsPerRun + place + 1,
            contentsType = line.Kind,
            contentsTemplateId = line.Row,
            startDate = start.AddDays(run == 0 && Realm.Options.HasTutorial ? line.Later : 0),
            endDate = start.AddDays(line.Days),
            round = run % line.Rounds + 1,
        };
    }
}
