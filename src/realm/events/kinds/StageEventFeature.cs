/*
 * Leads each run through timed stages and settles a stage when the next one begins. `Advance`
 * compares the clock with the stage ends; on a change it mails unclaimed quest rewards and the
 * ranking prize of the old stage, then sets up the new one. `run.Stage` and `run.TempleLevel`
 * decide which quests count, so they may change only after the old stage is settled. After the
 * last stage the overall ranking is paid and the run is marked `Over`; `End` does this settling
 * for a run that is still in a stage. Rankings are rebuilt from the points of each stage whenever
 * they are needed.
 */
using DataCenter.EventStageRanking;

namespace Realm;

/// <summary>Events in stages, each with its own quests and its own ranking. Stage 0 stands for all of them together.</summary>
internal sealed class StageEventFeature() : QuestEventFeature<EventStageRankingAttainData>(EScheduleContentsType.EventStageRanking)
{
    /// <summary>
    /// A table row with its computed period. `End` is exclusive and equals the `Start` of the next
    /// stage.
    /// </summary>
    private sealed record Stage(StageInfoNode Row, DateTime Start, DateTime End);

    /// <summary>
    /// `Describe` counts up from this number through the stages, so the table has to number them 1,
    /// 2, 3 and so on.
    /// </summary>
    private const int Total = 0;

    // The stage of a run whose last stage is over.
    private const int Over = -1;

    private Scoreboards Boards => new(Realm);

    protected override void Begin()
    {
        base.Begin();
        On<CS_EVENT_STAGE_RANKING_RECEIVE_REWARD>(
            (player, message) =>
            {
                // Without a run the left side is null, which equals no number, so that request too
                // is refused as outside the stage period.
                var isOfNow = Find(player, message.scheduleTId)?.Run.Stage == message.stageNumber;
                player.Send(
                    new SC_EVENT_STAGE_RANKING_RECEIVE_REWARD
                    {
                        result = isOfNow
                            ? Claim(player, message.scheduleTId, message.questTId)
                            : EResultCS.FailedStageRankingNotStagePeriod,
                    }
                );
            }
        );
        On<CS_STAGE_RANKING_EVENT_GET_MY_DATA>(
            (player, message) =>
            {
                // Takes its few fields from the full description, so the stage rank is that of the
                // latest stage that has begun.
                var all = Describe(player, message.scheduleTId);
                player.Send(
                    new SC_STAGE_RANKING_EVENT_GET_MY_DATA
                    {
                        result = all.result,
                        templeLevel = all.templeLevel,
                        myRankData = all.stageRankData,
                    }
                );
            }
        );
        On<CS_STAGE_RANKING_EVENT_GET_SUMMRAY_DATA>(
            (player, message) =>
            {
                var all = Describe(player, message.scheduleTId);
                player.Send(
                    new SC_STAGE_RANKING_EVENT_GET_SUMMARY_DATA
                    {
                        result = all.result,
                        myRankData = all.totalRankData,
                        summaryData = all.privateSummaryData,
                    }
                );
            }
        );
        On<CS_STAGE_RANKING_EVENT_GET_FULL_DATA>((player, message) => player.Send(Describe(player, message.scheduleTId)));
    }

    protected override void Report(Player player)
    {
        foreach (var (schedule, run) in RunsOf(player))
            player.Send(
                new SC_STAGE_RANKING_EVENT_START_DATA
                {
                    scheduleTId = schedule.templateId,
                    stageNumber = run.Stage,
                    startTempleLevel = run.TempleLevel,
                }
            );
        base.Report(player);
    }

    public override void Hear(Player player, Deed deed)
    {
        // The first active quest names the group by which the deed is scored, and the points go to
        // the current stage. A run that is `Over` matches no stage and has no quests, so it earns
        // nothing more.
        foreach (var (schedule, run) in RunsOf(player))
            if (RowsOf(schedule, run).FirstOrDefault() is { } quest)
                Scoring.Count(run, run.Stage, deed, quest.GroupId);
    }

    protected override void Advance(Player player, ScheduleData schedule, EventRun run)
    {
        // Takes the first stage that has not ended. With stages of 2 and 3 days, the moment
        // exactly 2 days after the start already belongs to stage 2, and from day 5 on the result
        // is `Over`.
        var current = StagesOf(schedule).Find(stage => Now < stage.End)?.Row.Stage ?? Over;
        if (current != run.Stage)
        {
            // Must run while the run still holds the old stage, temple level and quests, because
            // the mail and the prize are worked out from them.
            PayStage(player, schedule, run);
            // The overall prize is due once the last stage is over. `End` skips such a run, so it
            // is not paid twice.
            if (current == Over)
                Pay(player, schedule, run, Total);
            run.Stage = current;
            // The level is noted at the change of stage, since it selects the quests of the stage
            // and sets the pace of the neighbours in its ranking.
            run.TempleLevel = Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple);
            // `Start` keeps quests that are already present, so old entries with the same ids
            // would otherwise carry over into the new stage.
            run.Quests.Clear();
        }
        // A player who joins late has no temple level for the stages that are over. The present level is used for these, since the player
        // has earned nothing in them.
        for (var stage = 1; stage <= run.Stage; stage++)
            run.TempleLevels.TryAdd(stage, run.TempleLevel);
        // Comes last because `QuestsOf` reads the new stage and temple level to choose what to
        // start.
        base.Advance(player, schedule, run);
    }

    protected override void End(Player player, ScheduleData schedule, EventRun run)
    {
        // `Advance` has already settled such a run completely.
        if (run.Stage == Over)
            return;
        PayStage(player, schedule, run);
        Pay(player, schedule, run, Total);
    }

    private void PayStage(Player player, ScheduleData schedule, EventRun run)
    {
        // Neither 0 nor `Over` is a real stage, so there are no quests or stage prize to settle.
        if (run.Stage <= 0)
            return;
        MailUnclaimed(player, schedule, run);
        Pay(player, schedule, run, run.Stage);
    }

    protected override IEnumerable<Quest> QuestsOf(ScheduleData schedule, EventRun run) =>
        RowsOf(schedule, run).Select(static row => new Quest(row.TemplateId, row.AttainmentId, row.GoalAmount, row.RewardList));

    protected override EventStageRankingAttainData RecordOf(int questId, EventRun run) =>
        new() { questTemplateId = questId, stageNumber = run.Stage };

    protected override void Tell(Player player, List<EventStageRankingAttainData> records, bool isAll) =>
        player.Send(
            isAll
                ? new SC_INIT_EVENT_STAGE_RANKING_ATTAIN { initAttainData = records }
                : new SC_CHANGE_EVENT_STAGE_RANKING_ATTAIN { updateAttainData = records }
        );

    /// <summary>
    /// Null when the table has no row for the schedule or the row has no such round; callers then
    /// find no reward id.
    /// </summary>
    private RoundInfoNode? RoundOf(ScheduleData schedule) =>
        Realm.Tables.EventStageRanking.GetDataNodeByIndex(schedule.contentsTemplateId)?.GetRoundInfoNode(schedule.round);

    private List<Stage> StagesOf(ScheduleData schedule)
    {
        List<Stage> stages = [];
        foreach (var row in Realm.Tables.EventStageRanking.GetRoundSetNode(RoundOf(schedule)?.RoundSetId ?? "")?.StageInfoList ?? [])
        {
            // The table gives only lengths, so each stage starts where the one before it ended.
            // Lengths of 2 and 3 days give day 0 to 2 and day 2 to 5. The rows must therefore
            // stand in the order in which they are played.
            var start = stages.LastOrDefault()?.End ?? schedule.startDate;
            stages.Add(new Stage(row, start, start.AddDays(row.PeriodDay)));
        }
        return stages;
    }

    // Returns the quests for the highest start level that the temple had reached when the stage began.
    private IEnumerable<QuestNode> RowsOf(ScheduleData schedule, EventRun run) =>
        StagesOf(schedule)
            .Where(stage => stage.Row.Stage == run.Stage)
            .SelectMany(static stage => stage.Row.QuestList)
            .Where(row => row.StartTempleLevel <= Math.Max(1, run.TempleLevel))
            .GroupBy(static row => row.StartTempleLevel)
            .MaxBy(static level => level.Key)
            ?.AsEnumerable()
        ?? [];

    // Returns the ranking of a stage. The computer-played neighbours' points suit the player's city as it was when the stage began.
    private List<CharacterRankerData> Board(ScheduleData schedule, EventRun own, int number)
    {
        var stages = StagesOf(schedule).FindAll(stage => number == Total || stage.Row.Stage == number);
        // The first function adds up a player's recorded points, the second a neighbour's earnings
        // over the same stages. The overall board thus uses the same parts as the stage boards.
        // The key joins schedule and stage, for example 12 * 10 + 3 = 123, and is unique only
        // while stage numbers stay below 10.
        return Boards.Players(
            schedule.templateId,
            run => stages.Sum(stage => run.Points.GetValueOrDefault(stage.Row.Stage)),
            id => stages.Sum(stage => Boards.Earned(id, schedule.templateId * 10 + stage.Row.Stage, stage.Start, stage.End, KeenIn(stage)))
        );

        // Uses the temple level noted for that stage, or the run's present one where none was
        // noted. The stage's row must have at least one quest, since the first one names the
        // group.
        double KeenIn(Stage stage) =>
            Scoring.KeenPerDay(stage.Row.QuestList[0].GroupId, own.TempleLevels.GetValueOrDefault(stage.Row.Stage, own.TempleLevel));
    }

    private SC_STAGE_RANKING_EVENT_GET_FULL_DATA Describe(Player player, int scheduleTId)
    {
        if (Find(player, scheduleTId) is not var (schedule, run))
            return new() { result = EResultCS.FailedStageRankingNotEventPeriod };
        var reply = new SC_STAGE_RANKING_EVENT_GET_FULL_DATA { templeLevel = run.TempleLevel };
        // Stages that have not begun are left out. With two begun, the loop below describes 0, 1
        // and 2.
        var begun = StagesOf(schedule).Count(stage => stage.Start <= Now);
        for (var number = Total; number <= begun; number++)
        {
            var board = Board(schedule, run, number);
            var own = Scoreboards.RowOf(board, player.CharacterId);
            reply.privateSummaryData.Add(new() { stage = (EEventPointType)number, rank = own.rank });
            reply.publicSummaryData.Add(
                new()
                {
                    stage = (EEventPointType)number,
                    highRankerData = [.. board.Take(number == Total ? 3 * Scoreboards.ShortLength : Scoreboards.ShortLength)],
                }
            );
            // Each stage overwrites the one before, so `stageRankData` ends up as the latest begun
            // stage.
            if (number == Total)
                reply.totalRankData = own;
            else
                reply.stageRankData = own;
        }
        return reply;
    }

    /// <summary>
    /// Mails the prize for one stage, or for the whole event when the number is `Total`. Nothing is
    /// sent if the rank wins nothing. The same board gives the rank and the rankers shown in the
    /// mail.
    /// </summary>
    private void Pay(Player player, ScheduleData schedule, EventRun run, int number)
    {
        var board = Board(schedule, run, number);
        var rank = Scoreboards.RowOf(board, player.CharacterId).rank;
        var rewardId = number == Total ? RoundOf(schedule)?.TotalRankingRewardId : RoundOf(schedule)?.StageRankingRewardId;
        if (Boards.WinOf(player, rewardId, rank) is not { } win)
            return;
        var summary = new EventStageRankingMailSchema
        {
            scheduleTemplateId = schedule.contentsTemplateId,
            stage = (EEventPointType)number,
            minRank = win.MinRank,
            rank = rank,
        };
        var detail = new EventStageRankingDetailSchema
        {
            rankers =
            [
                .. board
                    .Take(Scoreboards.ShortLength)
                    .Select(static row => new EventStageRankingRankerSchema
                    {
                        rank = row.rank,
                        name = row.name,
                        allianceInitial = row.allianceInitial,
                        point = row.value,
                    }),
            ],
            rewards = win.Prizes.ConvertAll(static prize => new EventStageRankingRewardSchema
            {
                minRank = prize.MinRank,
                rewards = prize.Rewards,
            }),
        };
        Realm.Mail.Send(player, EMailCategory.Reward, EMailContentsType.EventStageRankingRewardRank, summary, detail, win.Rewards);
    }
}
