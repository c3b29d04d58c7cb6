/*
 * Keeps the simulated player's quests: it opens them by day, measures progress and pays rewards
 * into the ledger. BeginDay must come first each day, since it sets _today, files the contest
 * points of the day before and opens what begins. Count then adds deeds to running totals, which
 * are not reset, and to today's contests. Claim compares an attainment's current value with the
 * one stored when the quest was opened, pays one finished quest at a time and opens the side quest
 * that follows it.
 */
using DataCenter;
using NetworkMessage;
using Realm;

namespace Tests.Balance;

/// <summary>
/// Counts the simulated player's deeds, and has the quests that go by them: daily quests, those of events, and side quests.
/// </summary>
internal sealed class QuestBook(DataTables tables, Ledger ledger, Func<string, string, double> stateOf)
{
    /// <summary>
    /// Both days are inclusive. Way is the ledger entry under which the rewards are booked.
    /// </summary>
    private sealed record Quest(
        string Way,
        string Id,
        string AttainmentId,
        double Goal,
        IEnumerable<IStuff> Rewards,
        int FirstDay,
        int LastDay
    )
    {
        public double Start { get; init; }
    }

    private const string DayPoints = nameof(EPointType.DailyQuestPoint);

    private readonly Dictionary<string, double> _deeds = [];
    private readonly List<Quest> _quests = [];
    private readonly Dictionary<string, EventRun> _contests = [];
    private int _today,
        _temple;

    /// <summary>The points of each day in each contest of the Great Games, with the temple's level on that morning.</summary>
    public List<(int Temple, string Contest, double Points)> Days { get; } = [];

    public void Count(DeedKind kind, double amount, string subject = "", int level = 1)
    {
        foreach (var contest in Scoring.Contests)
        {
            if (!_contests.TryGetValue(contest, out var run))
                _contests[contest] = run = new EventRun();
            Scoring.Count(run, stage: 0, new Deed(kind, (long)amount, subject, level), contest);
        }
        _deeds[$"{kind}"] = _deeds.GetValueOrDefault($"{kind}") + amount;
        // An empty subject would give the same key as the plain kind and count the deed twice.
        if (subject != "")
            _deeds[$"{kind}{subject}"] = _deeds.GetValueOrDefault($"{kind}{subject}") + amount;
    }

    /// <summary>How much of what this attainment counts the player has done since the city was founded.</summary>
    public double ValueOf(string attainmentId)
    {
        var (kind, subject) = KindOf(attainmentId);
        if (IsDeed(kind))
            return _deeds.GetValueOrDefault(kind + subject);
        return kind == "Point" ? ledger[subject] : stateOf(kind, subject);
    }

    /// <summary>
    /// The building that an attainment counts, and whether it counts the building's level or the number of such buildings; null if it
    /// counts something else.
    /// </summary>
    public (EBuildingType Type, bool IsLevel)? BuildingOf(string attainmentId)
    {
        var (kind, subject) = KindOf(attainmentId);
        return kind is "BuildingLevel" or "BuildingCount" ? (Enum.Parse<EBuildingType>(subject), kind == "BuildingLevel") : null;
    }

    public void BeginDay(int day, int temple)
    {
        _today = day;
        // _temple still holds the level of the morning before, which belongs to these points, so
        // this runs before it is replaced and the contests are cleared.
        Days.AddRange(_contests.Select(one => (_temple, one.Key, (double)one.Value.Points.GetValueOrDefault(0))));
        _contests.Clear();
        _temple = temple;
        _quests.RemoveAll(one => one.LastDay < day);
        // Points left from the day before are taken away, so daily goals for points start from 0.
        ledger.Take("lost", DayPoints, ledger[DayPoints]);
        Count(DeedKind.LoggedIn, 1);
        // Each group gives one quest, the row with the highest start level that the temple has
        // reached: of rows for 1, 5 and 10, a temple of 7 gets the one for 5.
        foreach (var group in tables.DailyQuest.GroupList)
            if (group.QuestList.Where(row => row.StartTempleLevel <= temple).MaxBy(static row => row.StartTempleLevel) is { } row)
                Open("tasks", row.Id, row.AttainmentId, row.GoalAmount, row.RewardList, day, day);
        // On day 12, a run of 5 days with age 2 spans days 10 to 14.
        foreach (var (kind, id, age, days, round) in TimetableFeature.RunsOn(day, temple))
            BeginDayOf(kind, id, day - age, day - age + days - 1, round, temple);
        OpenSideQuests();
    }

    /// <summary>Claims the rewards of one finished quest. Returns false when there is none.</summary>
    public bool Claim()
    {
        // A deed quest opened at a total of 40 with a goal of 10 is done at 50. FirstDay holds
        // back quests that were opened ahead.
        var done = _quests.Find(one => one.FirstDay <= _today && ValueOf(one.AttainmentId) - one.Start >= one.Goal);
        if (done is null)
            return false;
        _quests.Remove(done);
        ledger.Earn(done.Way, done.Rewards);
        // Must precede OpenSideQuests, which would otherwise open the same side quest again.
        _claimed.Add(done.Id);
        OpenSideQuests();
        return true;
    }

    private readonly HashSet<string> _claimed = [];

    // Opens the next side quest of each attainment.
    private void OpenSideQuests()
    {
        // The first unclaimed row in table order is next, so each chain has one quest open at a
        // time.
        foreach (var chain in tables.SideQuest.QuestList.GroupBy(static row => row.AttainmentId))
            if (chain.FirstOrDefault(row => !_claimed.Contains(row.Id)) is { } next && !_quests.Exists(one => one.Id == next.Id))
                Open("tasks", next.Id, next.AttainmentId, next.GoalAmount, next.RewardList, _today, int.MaxValue);
    }

    private void BeginDayOf(EScheduleContentsType kind, int id, int firstDay, int lastDay, int round, int temple)
    {
        // Quests that last for the whole run open on its first day alone, while the daily reset
        // kind opens a fresh set each day that ends the same day.
        var isFirst = firstDay == _today;
        if (kind == EScheduleContentsType.EventSimpleQuest && isFirst)
        {
            foreach (var row in tables.EventSimpleQuest.GetDataNodeByIndex(id)!.QuestList)
                Open("events", $"{row.TemplateId}", row.AttainmentId, row.GoalAmount, row.RewardList, _today, lastDay);
        }
        else if (kind == EScheduleContentsType.EventSwitchPointQuest && isFirst)
        {
            foreach (var row in tables.EventSwitchPointQuest.GetDataNodeByIndex(id)!.QuestList)
                Open("events", $"{row.TemplateId}", row.AttainmentId, row.GoalAmount, row.RewardList, _today, lastDay);
        }
        else if (kind == EScheduleContentsType.EventDailyResetQuest)
        {
            foreach (var row in tables.EventDailyResetQuest.GetDataNodeByIndex(id)!.QuestList)
                Open("events", $"{row.TemplateId}", row.AttainmentId, row.GoalAmount, row.RewardList, _today, _today);
        }
        else if (kind == EScheduleContentsType.EventDailyOpenQuest && isFirst)
        {
            // All day groups are opened at once. Group 3 gets a FirstDay two days from now, and
            // Claim passes over it until then.
            foreach (var group in tables.EventDailyOpenQuest.GetDataNodeByIndex(id)!.DayGroupList)
            foreach (var row in group.SubGroupList.SelectMany(static column => column.QuestList))
                Open(
                    "events",
                    $"{row.TemplateId}",
                    row.AttainmentId,
                    row.GoalAmount,
                    row.RewardList,
                    _today + group.DayNumber - 1,
                    lastDay
                );
        }
        else if (kind == EScheduleContentsType.EventStageRanking)
            BeginStage(id, firstDay, lastDay, round, temple);
    }

    // Opens the quests of today's stage of the contest. A player who does that much ends among the first ten, and so earns the prize of the
    // tenth rank.
    private void BeginStage(int id, int firstDay, int lastDay, int round, int temple)
    {
        const int Rank = 10;
        var event_ = tables.EventStageRanking.GetDataNodeByIndex(id)!.RoundInfoList[round - 1];
        // The loop walks the stages to find their days: from day 10, stages of 2 and 3 days cover
        // 10 to 11 and 12 to 14.
        var day = firstDay;
        foreach (var stage in tables.EventStageRanking.GetRoundSetNode(event_.RoundSetId)!.StageInfoList)
        {
            var last = day + stage.PeriodDay - 1;
            // GroupBy keeps table order, so taking the last group gives the highest start level
            // only if the rows ascend by it.
            if (day == _today)
                foreach (
                    var rows in stage
                        .QuestList.Where(row => row.StartTempleLevel <= temple)
                        .GroupBy(static row => row.StartTempleLevel)
                        .TakeLast(1)
                )
                foreach (var row in rows)
                    Open("events", $"{row.TemplateId}", row.AttainmentId, row.GoalAmount, row.RewardList, day, last);
            if (last == _today)
                ledger.Earn("events", PrizeOf(event_.StageRankingRewardId));
            day = last + 1;
        }
        if (lastDay == _today)
            ledger.Earn("events", PrizeOf(event_.TotalRankingRewardId));

        // Picks by order: with groups whose MinRank is 3, 10 and 50, the second is the first to
        // reach 10.
        IEnumerable<IStuff> PrizeOf(string reward) =>
            tables.RankingReward.GetDataNode(reward)!.RewardGroupList.First(static group => group.MinRank >= Rank).StuffRewardList;
    }

    private void Open(string way, string id, string attainmentId, double goal, IEnumerable<IStuff> rewards, int firstDay, int lastDay)
    {
        // States and points are measured from 0, so a quest for a level already reached can be
        // claimed at once.
        var start = IsDeed(KindOf(attainmentId).Kind) ? ValueOf(attainmentId) : 0;
        _quests.Add(new Quest(way, id, attainmentId, goal, rewards, firstDay, lastDay) { Start = start });
    }

    private (string Kind, string Subject) KindOf(string attainmentId)
    {
        var parameters = tables.Attainment.GetDataNode(attainmentId)!.ParameterList;
        return (parameters[0].Value, parameters.ElementAtOrDefault(1)?.Value ?? "");
    }

    private static bool IsDeed(string kind) => Enum.TryParse<DeedKind>(kind, out _);
}
