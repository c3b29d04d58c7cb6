/*
 * Runs quests and a gathering contest side by side in the same event. The base class starts,
 * reports and claims the quests, while `Hear` counts deeds for the contest in stage 0 of each run.
 * Rankings are worked out afresh for each request through `Board`. When a run ends, the base class
 * settles the quests first, and then the player's rank decides whether a reward mail follows.
 */
using DataCenter.EventSwitchPointQuest;

namespace Realm;

/// <summary>Events with quests and one ranking, which counts all resources that a player gathers or collects.</summary>
internal sealed class PointEventFeature() : QuestEventFeature<EventSwitchPointAttainData>(EScheduleContentsType.EventSwitchPointQuest)
{
    private const string Contest = "Gather";

    private Scoreboards Boards => new(Realm);

    protected override void Begin()
    {
        // The base class subscribes to attainment changes here; without this call, players would
        // not be told of quest progress as it happens.
        base.Begin();
        On<CS_EVENT_SWITCH_POINT_RECEIVE_REWARD>(
            (player, message) =>
                player.Send(new SC_EVENT_SWITCH_POINT_RECEIVE_REWARD { result = Claim(player, message.scheduleTId, message.questTId) })
        );
        // A schedule that `Find` does not know gives an empty board instead of an error result.
        On<CS_SWITCH_POINT_EVENT_GET_MY_DATA>(
            (player, message) =>
                player.Send(
                    new SC_SWITCH_POINT_EVENT_GET_MY_DATA
                    {
                        myRankData = Scoreboards.RowOf(Board(player, message.scheduleTId), player.CharacterId),
                    }
                )
        );
        On<CS_SWITCH_POINT_EVENT_GET_FULL_DATA>(
            (player, message) =>
            {
                var board = Board(player, message.scheduleTId);
                player.Send(
                    new SC_SWITCH_POINT_EVENT_GET_FULL_DATA
                    {
                        myRankData = Scoreboards.RowOf(board, player.CharacterId),
                        highRankerData = [.. board.Take(Scoreboards.Length)],
                    }
                );
            }
        );
    }

    public override void Hear(Player player, Deed deed)
    {
        // Only the contest needs the deed. Quest progress comes from the attainments, which the
        // base class reads by itself.
        foreach (var (_, run) in RunsOf(player))
            Scoring.Count(run, stage: 0, deed, Contest);
    }

    /// <summary>
    /// Without a table row there are no quests, so a claim is answered with `FailedQuestNotExist`.
    /// </summary>
    protected override IEnumerable<Quest> QuestsOf(ScheduleData schedule, EventRun run) =>
        RowOf(schedule)?.QuestList.Select(static row => new Quest(row.TemplateId, row.AttainmentId, row.GoalAmount, row.RewardList)) ?? [];

    protected override EventSwitchPointAttainData RecordOf(int questId, EventRun run) => new() { questTemplateId = questId };

    protected override void Tell(Player player, List<EventSwitchPointAttainData> records, bool isAll) =>
        player.Send(
            isAll
                ? new SC_INIT_EVENT_SWITCH_POINT_ATTAIN { initAttainData = records }
                : new SC_CHANGE_EVENT_SWITCH_POINT_ATTAIN { updateAttainData = records }
        );

    protected override void End(Player player, ScheduleData schedule, EventRun run)
    {
        base.End(player, schedule, run);
        // The board is built once, so that the rank, the prize and the rankers listed in the mail
        // all come from the same standings.
        var board = Board(schedule, run);
        var rank = Scoreboards.RowOf(board, player.CharacterId).rank;
        // A rank that wins nothing ends here without a mail.
        if (Boards.WinOf(player, RowOf(schedule)?.RankingRewardId, rank) is not { } win)
            return;
        var summary = new EventSwitchPointMailSchema
        {
            scheduleTemplateId = schedule.contentsTemplateId,
            minRank = win.MinRank,
            rank = rank,
        };
        var detail = new EventSwitchPointDetailSchema
        {
            rankers =
            [
                .. board
                    .Take(Scoreboards.ShortLength)
                    .Select(static row => new EventSwitchPointRankerSchema
                    {
                        rank = row.rank,
                        name = row.name,
                        allianceInitial = row.allianceInitial,
                        point = row.value,
                    }),
            ],
            rewards = win.Prizes.ConvertAll(static prize => new EventSwitchPointRewardSchema
            {
                minRank = prize.MinRank,
                rewards = prize.Rewards,
            }),
        };
        Realm.Mail.Send(player, EMailCategory.Reward, EMailContentsType.EventSwitchRewardRank, summary, detail, win.Rewards);
    }

    private DataNode? RowOf(ScheduleData schedule) => Realm.Tables.EventSwitchPointQuest.GetDataNodeByIndex(schedule.contentsTemplateId);

    /// <summary>
    /// The pattern does not match null, so an unknown run falls through to the empty list.
    /// </summary>
    private List<CharacterRankerData> Board(Player player, int scheduleTId) =>
        Find(player, scheduleTId) is var (schedule, run) ? Board(schedule, run) : [];

    /// <summary>
    /// The pace passed on depends on the temple level of the asking player's run, so two players
    /// may see different boards for the same schedule.
    /// </summary>
    private List<CharacterRankerData> Board(ScheduleData schedule, EventRun own) =>
        Boards.Players(schedule, Scoring.KeenPerDay(Contest, own.TempleLevel));
}
