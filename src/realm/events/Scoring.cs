namespace Realm;

/// <summary>What deeds are worth in ranked events. The texts `EventStageRanking_Point_ToolTip_…` tell players the same.</summary>
public static class Scoring
{
    // The contest in which every deed counts.
    private const string Everything = "All";

    public static readonly string[] Contests = ["Build", "Gather", "Army", "Hunt", Everything];

    /// <summary>
    /// Returns what a keen player earns in a day of a contest, by the temple's level. The computer-played neighbours' points are derived
    /// from it.
    /// </summary>
    public static double KeenPerDay(string contest, int temple) =>
        contest switch
        {
            // The higher the temple's level, the longer each building and research takes.
            "Build" => Math.Clamp(13_000 * Math.Pow(0.7, temple - 10), 3500, 25_000),
            "Gather" => 30_000 * Math.Pow(1.35, temple - 10),
            "Army" => 60_000 * Math.Pow(1.3, Math.Min(0, temple - 8)),
            "Hunt" => 54_000 * Math.Pow(1.15, Math.Min(0, temple - 10)),
            // No player does all kinds of deeds in one day.
            _ => 0.8 * Contests.Where(static one => one != Everything).Sum(one => KeenPerDay(one, temple)),
        };

    /// <summary>
    /// Adds a deed's points to one stage of a run. What is too little for a point is kept for the next deed of the same kind. `contest` is
    /// the `groupId` of the stage's quests.
    /// </summary>
    public static void Count(EventRun run, int stage, Deed deed, string contest)
    {
        var (belongsTo, points, each) = deed.Kind switch
        {
            DeedKind.Built => ("Build", 100 * deed.Level, 1),
            DeedKind.Researched => ("Build", 150 * deed.Level, 1),
            DeedKind.Accelerated => ("Build", deed.Amount, 60),
            DeedKind.Gathered => ("Gather", deed.Amount, 50),
            DeedKind.Collected => ("Gather", deed.Amount, 100),
            DeedKind.Trained => ("Army", 2 * deed.Amount * deed.Level, 1),
            DeedKind.Healed => ("Army", deed.Amount, 1),
            DeedKind.Beaten => ("Hunt", 150 * deed.Level, 1),
            DeedKind.Scouted => ("Hunt", 20, 1),
            _ => ("", 0L, 1),
        };
        if (contest != belongsTo && contest != Everything)
            return;
        (points, run.Rests[deed.Kind]) = Math.DivRem(points + run.Rests.GetValueOrDefault(deed.Kind), each);
        run.Points[stage] = run.Points.GetValueOrDefault(stage) + points;
    }
}
