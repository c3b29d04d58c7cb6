/*
 * Turns the monster nests that a player helps to beat into event points, and answers the two
 * alliance ranking requests for this kind and for flag events alike. Each request asks this
 * feature first and the flag feature second, and fails only when both return null. The schedule's
 * table row supplies the points for a nest level, the boxes and the ranking reward id.
 */
using DataCenter.EventAllianceRankingNest;

namespace Realm;

/// <summary>
/// Alliances score for the monster nests that their members clear, once for each player who has helped. This class also answers the
/// requests that both kinds of alliance events share.
/// </summary>
internal sealed class NestEventFeature() : AllianceEventFeature(EScheduleContentsType.EventAllianceRankingNest)
{
    protected override double KeenPerDay => 15;

    protected override void Begin()
    {
        base.Begin();
        var flags = Realm.Feature<FlagEventFeature>();
        On<CS_EVENT_ALLIANCE_RANKING_GET_MY_DATA>(
            (player, message) =>
                player.Send(
                    DescribeOwn(player, message.scheduleTId)
                        ?? flags.DescribeOwn(player, message.scheduleTId)
                        ?? new() { result = EResultCS.FailedNotRunningEvent }
                )
        );
        On<CS_EVENT_ALLIANCE_RANKING_GET_FULL_DATA>(
            (player, message) =>
                player.Send(
                    DescribeAll(player, message.scheduleTId)
                        ?? flags.DescribeAll(player, message.scheduleTId)
                        ?? new() { result = EResultCS.FailedNotRunningEvent }
                )
        );
    }

    public override void Hear(Player player, Deed deed)
    {
        if (deed is not { Kind: DeedKind.Beaten, Subject: nameof(EFieldObjectType.MonsterNest) })
            return;
        // The first target with the deed's level sets the points. A missing table row, or a level
        // that it does not list, scores 0.
        foreach (var (schedule, run) in RunsOf(player))
            Score(
                player,
                schedule,
                run,
                RowOf(schedule)?.TargetInfoList.FirstOrDefault(target => target.TargetLevel == deed.Level)?.RewardAmount ?? 0
            );
    }

    protected override string? RewardIdOf(ScheduleData schedule) => RowOf(schedule)?.RankingRewardId;

    protected override List<Box> BoxesOf(ScheduleData schedule) =>
        [.. (RowOf(schedule)?.PointRewardList ?? []).Select(static row => new Box(row.Index, row.GoalPoint, row.RewardGroupList))];

    /// <summary>
    /// Boxes open by the alliance's ranking value here, whereas flag events measure the player's
    /// own points.
    /// </summary>
    protected override long GaugeOf(EventRun run, AllianceRankerData alliance) => alliance.value;

    private DataNode? RowOf(ScheduleData schedule) => Realm.Tables.EventAllianceRankingNest.GetDataNodeByIndex(schedule.contentsTemplateId);
}
