namespace Realm;

/// <summary>What deeds are worth in ranked events. The texts `EventStageRanking_Point_ToolTip_…` tell players the same.</summary>
internal static class Scoring
{
    /// <summary>The contest in which every deed counts.</summary>
    public const string Everything = "All";

    /// <summary>A contest is named by the `groupId` of its stage's quests.</summary>
    public static long PointsOf(Deed deed, string contest)
    {
        var (belongsTo, points) = deed.Kind switch
        {
            DeedKind.Built => ("Build", 100 * deed.Level),
            DeedKind.Researched => ("Build", 150 * deed.Level),
            DeedKind.Accelerated => ("Build", deed.Amount / 60),
            DeedKind.Gathered => ("Gather", deed.Amount / 50),
            DeedKind.Collected => ("Gather", deed.Amount / 100),
            DeedKind.Trained => ("Army", 2 * deed.Amount * deed.Level),
            DeedKind.Healed => ("Army", deed.Amount),
            DeedKind.Beaten => ("Hunt", 150 * deed.Level),
            DeedKind.Scouted => ("Hunt", 20),
            _ => ("", 0L),
        };
        return contest == belongsTo || contest == Everything ? points : 0;
    }
}
