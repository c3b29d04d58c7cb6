using DataCenter;
using DataCenter.Chronicle;

namespace Realm;

/// <summary>Measures how far the goals of the chronicle's stages are reached.</summary>
internal sealed class ChronicleGoals(RealmHost realm)
{
    // The id of a made-up alliance at the end of each stage's ranking, which clients show as a disbanded one.
    private const long DisbandedId = -1;

    /// <summary>Returns what a deed adds to the player's own share of a stage's goal.</summary>
    public long ShareOf(ChronicleStageNode stage, Deed deed) =>
        (GoalOf(stage).Kind, deed) switch
        {
            (EChronicleServerAchieveConditionType.KillNPCCount, { Kind: DeedKind.Beaten }) => 1,
            (EChronicleServerAchieveConditionType.AttainTempleLevel, { Kind: DeedKind.Built, Subject: nameof(EBuildingType.Temple) }) => 1,
            (EChronicleServerAchieveConditionType.AllianceBuildingCount, { Kind: DeedKind.AllianceBuilt }) => 1,
            (EChronicleServerAchieveConditionType.AllianceMemberCount, { Kind: DeedKind.AllianceJoined }) => 1,
            (
                EChronicleServerAchieveConditionType.FogClearCount
                    or EChronicleUserAchieveConditionType.FogClearCount,
                { Kind: DeedKind.FogCleared }
            ) => deed.Amount,
            (
                EChronicleUserAchieveConditionType.KillMonsterNestCount,
                { Kind: DeedKind.Beaten, Subject: nameof(EFieldObjectType.MonsterNest) }
            ) => 1,
            _ => 0,
        };

    /// <summary>
    /// Returns how far a stage's goal is reached. `elapsed` is the fraction of the stage's time that is over, from 0 to 1.
    /// </summary>
    public ChronicleStageClientData Measure(Player player, ChronicleStageNode stage, long share, double elapsed)
    {
        var (kind, goal) = GoalOf(stage);
        if (kind is EChronicleAllianceAchieveConditionType ofAlliances)
            return MeasureAlliances(player, ofAlliances, goal);
        var byNeighbours = kind is EChronicleServerAchieveConditionType ? (long)(goal * elapsed) : 0;
        var amount = Math.Min(goal, byNeighbours + share);
        return new()
        {
            worldAchieveAmount = amount,
            personalAchieveAmount = share,
            isSuccess = amount >= goal,
        };
    }

    // Ranks the alliances. `goal` is the amount that an alliance has to reach, or the last rank that wins if they are ranked by power.
    private ChronicleStageClientData MeasureAlliances(Player player, EChronicleAllianceAchieveConditionType kind, long goal)
    {
        var board = new Scoreboards(realm).Alliances(alliance => AmountOf(alliance, kind));
        var own = Scoreboards.RowOf(board, realm.Alliances.Of(player)?.Id);
        var list = board
            .Take(Scoreboards.Length)
            .Select(static row => new ChronicleRankingInfo
            {
                allianceId = row.id,
                rank = row.rank,
                name = row.name,
                achieveAmount = row.value,
            })
            .ToList();
        if (list is [.., var last])
            list.Add(
                new()
                {
                    allianceId = DisbandedId,
                    rank = last.rank + 1,
                    achieveAmount = (last.achieveAmount + 1) / 2,
                }
            );
        var isRanking = kind == EChronicleAllianceAchieveConditionType.AllianceGodPowerRanking;
        var isSuccess = isRanking ? own.rank >= 1 && own.rank <= goal : own.value >= goal;
        // For a ranking by power, the bar is full if the alliance has a winning rank, and empty otherwise.
        var reached = isRanking ? 0 : own.value;
        return new()
        {
            worldAchieveAmount = isSuccess ? goal : reached,
            personalAchieveAmount = reached,
            isSuccess = isSuccess,
            rakingInfo = list,
        };
    }

    private long AmountOf(Alliance alliance, EChronicleAllianceAchieveConditionType kind) =>
        kind switch
        {
            EChronicleAllianceAchieveConditionType.AllianceFlagCount => realm.Alliances.FlagsOf(alliance),
            EChronicleAllianceAchieveConditionType.AllianceGodPowerRanking => realm.Alliances.PowerOf(alliance),
            EChronicleAllianceAchieveConditionType.AllianceOccupiedBuildingCount => realm
                .Feature<ConquestFeature>()
                .All.Count(one => one.AllianceId == alliance.Id),
            _ => 0,
        };

    private (Enum? Kind, long Goal) GoalOf(ChronicleStageNode stage)
    {
        var id = stage.AchieveConditionNode.ConditionId;
        return stage.AchieveConditionNode.ConditionTargetType switch
        {
            EChronicleConditionType.User when realm.Tables.ChronicleUserCondition.GetDataNode(id) is { } row => (
                row.AchieveCondition,
                row.GoalAmount
            ),
            EChronicleConditionType.Alliance when realm.Tables.ChronicleAllianceCondition.GetDataNode(id) is { } row => (
                row.AchieveCondition,
                row.GoalAmount
            ),
            EChronicleConditionType.Server when realm.Tables.ChronicleServerCondition.GetDataNode(id) is { } row => (
                row.AchieveCondition,
                row.GoalAmount
            ),
            _ => (null, 0),
        };
    }
}
