using DataCenter.EventAllianceRankingFlag;

namespace Realm;

/// <summary>
/// Alliances score for the seconds that their members' troops spend building flags and forts; a player's own seconds open the boxes.
/// </summary>
internal sealed class FlagEventFeature() : AllianceEventFeature(EScheduleContentsType.EventAllianceRankingFlag)
{
    protected override double KeenPerDay => 1200;

    /// <summary>
    /// Adds the seconds for which a player's troop has built. At midnight they still count for a run that is about to end.
    /// </summary>
    public void CountWork(Player player, long seconds)
    {
        foreach (var run in player.Part<EventRuns>().BySchedule.Values)
            if (run.Schedule is { contentsType: EScheduleContentsType.EventAllianceRankingFlag } schedule)
                Score(player, schedule, run, seconds);
    }

    /// <summary>
    /// Credits the building work that was done up to midnight, and only then lets `base` end the old day's runs, so that the work still
    /// counts for that day.
    /// </summary>
    public override void NewDay()
    {
        Realm.Feature<HoldingFeature>().OnBeat();
        base.NewDay();
    }

    protected override string? RewardIdOf(ScheduleData schedule) => RowOf(schedule)?.RankingRewardId;

    protected override List<Box> BoxesOf(ScheduleData schedule) =>
        [.. (RowOf(schedule)?.IndividualRewardList ?? []).Select(static row => new Box(row.Index, row.GoalPoint, row.RewardGroupList))];

    protected override long GaugeOf(EventRun run, AllianceRankerData alliance) => run.Points.GetValueOrDefault(0);

    protected override EventAllianceRankPointRewardData RecordOf(EventRun run) =>
        new EventAllianceRankPointRewardIndividualData { individualPoint = run.Points.GetValueOrDefault(0) };

    private DataNode? RowOf(ScheduleData schedule) => Realm.Tables.EventAllianceRankingFlag.GetDataNodeByIndex(schedule.contentsTemplateId);
}
