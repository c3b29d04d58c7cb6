using DataCenter;

namespace Realm;

/// <summary>
/// A kind of event that ranks alliances by their members' points. Boxes of rewards for certain points, and the ranks' prizes, come by mail.
/// </summary>
internal abstract class AllianceEventFeature(EScheduleContentsType kind) : EventFeature(kind)
{
    protected sealed record Box(int Index, long Goal, IEnumerable<IStuff> Rewards);

    private Scoreboards Boards => new(Realm);

    /// <summary>Points that a keen member earns in a day. The computer-played neighbours' points are derived from it.</summary>
    protected abstract double KeenPerDay { get; }

    protected abstract string? RewardIdOf(ScheduleData schedule);

    protected abstract List<Box> BoxesOf(ScheduleData schedule);

    /// <summary>Returns the points that open the boxes: the player's own or the alliance's.</summary>
    protected abstract long GaugeOf(EventRun run, AllianceRankerData alliance);

    protected virtual EventAllianceRankPointRewardData RecordOf(EventRun run) => new();

    /// <summary>
    /// Returns the alliance's rank and the player's boxes of rewards; null if the schedule isn't on for this player, or is of another kind.
    /// </summary>
    public SC_EVENT_ALLIANCE_RANKING_GET_MY_DATA? DescribeOwn(Player player, int scheduleTId)
    {
        if (Find(player, scheduleTId) is not var (schedule, run))
            return null;
        var own = OwnRow(player, run, Board(schedule));
        SendBoxes(player, schedule, run, own);
        var record = RecordOf(run);
        record.indexData =
        [
            .. BoxesOf(schedule)
                .Select((box, place) => new EventAllianceRankPointRewardIndexData { index = box.Index, isReceived = place < run.Steps }),
        ];
        return new() { myAllianceRankData = own, pointRewardData = record };
    }

    /// <summary>Returns the ranking; null if the schedule isn't on for this player, or is of another kind.</summary>
    public SC_EVENT_ALLIANCE_RANKING_GET_FULL_DATA? DescribeAll(Player player, int scheduleTId)
    {
        if (Find(player, scheduleTId) is not var (schedule, run))
            return null;
        var board = Board(schedule);
        return new() { myAllianceRankData = OwnRow(player, run, board), highRankerData = [.. board.Take(Scoreboards.Length)] };
    }

    protected override void Begin()
    {
        Realm.Alliances.Joined += (alliance, characterId) =>
        {
            HandOver(alliance, characterId, -1);
            SkipBoxes(characterId);
        };
        Realm.Alliances.Left += (alliance, characterId, _) => HandOver(alliance, characterId, 1);
    }

    // Points that were saved without an alliance go to the player's present one.
    protected override void Advance(Player player, ScheduleData schedule, EventRun run)
    {
        if (
            run.ByAlliance.Count == 0
            && run.Points.GetValueOrDefault(0) is > 0 and var points
            && Realm.Alliances.Of(player) is { } alliance
        )
            run.ByAlliance[alliance.Id] = points;
    }

    /// <summary>
    /// Adds a player's points, but none without an alliance. They stay with the present alliance when the player leaves it.
    /// </summary>
    protected void Score(Player player, ScheduleData schedule, EventRun run, long points)
    {
        if (Realm.Alliances.Of(player) is not { } alliance)
            return;
        run.Points[0] = run.Points.GetValueOrDefault(0) + points;
        run.ByAlliance[alliance.Id] = run.ByAlliance.GetValueOrDefault(alliance.Id) + points;
        SendBoxes(player, schedule, run, OwnRow(player, run, Board(schedule)));
    }

    /// <summary>Sends the prizes at the event's end. Only players who have won points get one for their alliance's rank.</summary>
    protected override void End(Player player, ScheduleData schedule, EventRun run)
    {
        var hasWorked = ServedBy(run) is not null;
        if (!hasWorked && player.Part<Character>().LastSeen < schedule.startDate)
            return;
        var board = Board(schedule);
        var own = OwnRow(player, run, board);
        SendBoxes(player, schedule, run, own);
        if (!hasWorked)
            return;
        if (Boards.WinOf(player, RewardIdOf(schedule), own.rank) is not { } win)
            return;
        var summary = new EventAllianceRankingMailSchema
        {
            scheduleTemplateId = schedule.contentsTemplateId,
            minRank = win.MinRank,
            rank = own.rank,
        };
        var detail = new EventAllianceRankingDetailSchema
        {
            rankers =
            [
                .. board
                    .Take(Scoreboards.ShortLength)
                    .Select(static row => new EventAllianceRankerSchema
                    {
                        rank = row.rank,
                        name = row.name,
                        allianceInitial = row.initial,
                        amount = row.value,
                    }),
            ],
            rewards = win.Prizes.ConvertAll(static prize => new EventAllianceRankingRewardSchema
            {
                minRank = prize.MinRank,
                rewards = prize.Rewards,
            }),
        };
        Realm.Mail.Send(player, EMailCategory.Reward, EMailContentsType.AllianceEventRankingReward, summary, detail, win.Rewards);
    }

    // Returns the alliance for which the player has won the most points, of those that still exist; null if there is none.
    private long? ServedBy(EventRun run) =>
        run
            .ByAlliance.Where(one => Realm.Alliances.Find(one.Key) is not null)
            .OrderByDescending(static one => one.Value)
            .Select(static one => (long?)one.Key)
            .FirstOrDefault();

    // Returns the row of the alliance that the player has won points for, or else of the present one.
    private AllianceRankerData OwnRow(Player player, EventRun run, List<AllianceRankerData> board) =>
        Scoreboards.RowOf(board, ServedBy(run) ?? Realm.Alliances.Of(player)?.Id);

    private List<AllianceRankerData> Board(ScheduleData schedule)
    {
        var runs = Realm.Players.Select(one => one.Part<EventRuns>().BySchedule.GetValueOrDefault(schedule.templateId)).OfType<EventRun>();
        var played = runs.SelectMany(static run => run.ByAlliance).ToLookup(static one => one.Key, static one => one.Value);
        return Boards.Alliances(alliance =>
            played[alliance.Id].Sum()
            + alliance.Members.Sum(one => EarnedBy(one.CharacterId, schedule))
            + alliance.Handovers.GetValueOrDefault(schedule.templateId)
        );
    }

    // Returns what a computer-played neighbour has earned since the contest began, for whichever alliance. It is 0 for players, whose runs
    // are counted, and for rulers of other kingdoms, who take no part.
    private long EarnedBy(long characterId, ScheduleData schedule) =>
        Realm.People.NeighbourOf(characterId) is { Kingdom: 0 }
            ? Boards.Earned(characterId, schedule.templateId, schedule.startDate, schedule.endDate, KeenPerDay)
            : 0;

    // Corrects an alliance's points when a computer-played neighbour joins or leaves it, since his points stay with the alliance for which
    // he won them.
    private void HandOver(Alliance alliance, long characterId, int sign)
    {
        foreach (var schedule in Running)
            alliance.Handovers[schedule.templateId] =
                alliance.Handovers.GetValueOrDefault(schedule.templateId) + sign * EarnedBy(characterId, schedule);
    }

    // Skips the boxes that the alliance had opened before the player joined it. A player who has won points for another alliance still gets
    // the boxes that it opens.
    private void SkipBoxes(long characterId)
    {
        if (Realm.People.PlayerOf(characterId) is not { } player)
            return;
        foreach (var (schedule, run) in RunsOf(player).Where(one => ServedBy(one.Run) is null))
        {
            var alliance = Scoreboards.RowOf(Board(schedule), Realm.Alliances.Of(player)?.Id);
            run.Steps = Math.Max(run.Steps, BoxesOf(schedule).Count(box => box.Goal <= GaugeOf(run, alliance)));
        }
    }

    private void SendBoxes(Player player, ScheduleData schedule, EventRun run, AllianceRankerData alliance)
    {
        foreach (var box in BoxesOf(schedule).Skip(run.Steps).TakeWhile(box => box.Goal <= GaugeOf(run, alliance)))
        {
            run.Steps++;
            var rewards = Realm.Wallet.Resolve(player, box.Rewards);
            var summary = new AllianceEventPointRewardSchema
            {
                eventTemplateId = schedule.contentsTemplateId,
                index = box.Index,
                receivedRewards = rewards,
            };
            Realm.Mail.Send(player, EMailCategory.Reward, EMailContentsType.AllianceEventPointReward, summary, rewards: rewards);
        }
    }
}
