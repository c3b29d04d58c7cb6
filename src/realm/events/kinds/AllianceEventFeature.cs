using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>A kind of event that ranks alliances by their members' points. Its boxes and its prizes come by mail.</summary>
internal abstract class AllianceEventFeature(EScheduleContentsType kind) : EventFeature(kind)
{
    protected sealed record Box(int Index, long Goal, IEnumerable<IStuff> Rewards);

    private Scoreboards Boards => new(Realm);

    /// <summary>What a keen member brings the alliance in a day.</summary>
    protected abstract double KeenPerDay { get; }

    protected abstract string? RewardIdOf(ScheduleData schedule);

    protected abstract List<Box> BoxesOf(ScheduleData schedule);

    /// <summary>What opens the boxes.</summary>
    protected abstract long GaugeOf(EventRun run, AllianceRankerData alliance);

    protected virtual EventAllianceRankPointRewardData RecordOf(EventRun run) => new();

    /// <summary>Null for a schedule that is not on, or is of another kind.</summary>
    public SC_EVENT_ALLIANCE_RANKING_GET_MY_DATA? DescribeOwn(Player player, int scheduleTId)
    {
        if (Find(player, scheduleTId) is not var (schedule, run))
            return null;
        var own = OwnRow(player, Board(player, schedule, run));
        SendBoxes(player, schedule, run, own);
        var record = RecordOf(run);
        record.indexData =
        [
            .. BoxesOf(schedule)
                .Select((box, place) => new EventAllianceRankPointRewardIndexData { index = box.Index, isReceived = place < run.Steps }),
        ];
        return new() { myAllianceRankData = own, pointRewardData = record };
    }

    /// <summary>Null for a schedule that is not on, or is of another kind.</summary>
    public SC_EVENT_ALLIANCE_RANKING_GET_FULL_DATA? DescribeAll(Player player, int scheduleTId)
    {
        if (Find(player, scheduleTId) is not var (schedule, run))
            return null;
        var board = Board(player, schedule, run);
        return new() { myAllianceRankData = OwnRow(player, board), highRankerData = [.. board.Take(Scoreboards.Length)] };
    }

    /// <summary>Only members of an alliance score.</summary>
    protected void Score(Player player, ScheduleData schedule, EventRun run, long points)
    {
        if (Realm.Feature<ProfileFeature>().BandOf(player.CharacterId) is null)
            return;
        run.Points[0] = run.Points.GetValueOrDefault(0) + points;
        SendBoxes(player, schedule, run, OwnRow(player, Board(player, schedule, run)));
    }

    protected override void End(Player player, ScheduleData schedule, EventRun run)
    {
        var board = Board(player, schedule, run);
        var own = OwnRow(player, board);
        SendBoxes(player, schedule, run, own);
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

    private AllianceRankerData OwnRow(Player player, List<AllianceRankerData> board) =>
        Scoreboards.RowOf(board, Realm.Feature<ProfileFeature>().BandOf(player.CharacterId)?.Id);

    private List<AllianceRankerData> Board(Player player, ScheduleData schedule, EventRun own)
    {
        return Boards.Alliances(band => band.Members.Sum(PointsOf));

        long PointsOf(long characterId)
        {
            if (Realm.People.PlayerOf(characterId) is not { } member)
                return Boards.Earned(characterId, schedule.templateId, schedule.startDate, schedule.endDate, KeenPerDay);
            var run = member == player ? own : member.Part<EventRuns>().BySchedule.GetValueOrDefault(schedule.templateId);
            return run?.Points.GetValueOrDefault(0) ?? 0;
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
