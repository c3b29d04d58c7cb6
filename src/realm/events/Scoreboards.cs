using NetworkMessage;
using Prize = DataCenter.RankingReward.RewardGroupNode;

namespace Realm;

/// <summary>A rank's prize, and all that the ranking has, each with the last rank that wins it.</summary>
internal sealed record Win(int MinRank, List<StuffData> Rewards, List<(int MinRank, List<StuffData> Rewards)> Prizes);

/// <summary>The rankings of events. Neighbours' points follow from the clock, so nothing of them is kept.</summary>
internal sealed class Scoreboards(RealmHost realm)
{
    /// <summary>So many rows fit into one message, and into a mail's document.</summary>
    public const int Length = 50,
        ShortLength = 10;

    private const int Rivals = 60;

    /// <summary>What a neighbour earns between two moments, or until now. The keenest make about `mostPerHour`; most make far less.</summary>
    public long Earned(long characterId, int contest, DateTime from, DateTime until, double mostPerHour)
    {
        var now = realm.Now.UtcDateTime;
        var hours = Math.Max(0, ((now < until ? now : until) - from).TotalHours);
        var chance = new Random((int)(characterId * 7919 % 100_003) * 1009 + contest);
        var pace = mostPerHour * (0.01 + Math.Pow(chance.NextDouble(), 4));
        // Each works in bursts of its own rhythm, so that neighbours overtake one another.
        var rhythm = 2 + 6 * chance.NextDouble();
        return (long)(pace * (hours + Math.Sin(hours * rhythm) / rhythm) / 2);
    }

    /// <summary>All who have points, the best first.</summary>
    public List<CharacterRankerData> Players(
        int scheduleTId,
        Func<EventRun, long> ofPlayer,
        Func<long, long> ofNeighbour,
        (Player Player, EventRun Run) own
    )
    {
        var players = realm.Players.Select(one => (Person: realm.People.Describe(one), Points: RunOf(one) is { } run ? ofPlayer(run) : 0));
        var rivals = realm
            .People.Neighbours.Take(Rivals)
            .Select(one => (Person: NeighbourFeature.Describe(one), Points: ofNeighbour(one.CharacterId)));
        var bands = realm.Feature<ProfileFeature>().Bands().ToList();
        return Rank(
            from one in players.Concat(rivals)
            let band = bands.Find(band => band.Members.Contains(one.Person.CharacterId))
            select new CharacterRankerData
            {
                id = one.Person.CharacterId,
                value = one.Points,
                serverId = realm.WorldId,
                name = one.Person.Name,
                profileIndex = one.Person.Image,
                allianceName = band?.Name ?? "",
                allianceInitial = band?.Initial ?? "",
            }
        );

        // A run that is being ended is no longer among the player's.
        EventRun? RunOf(Player one) => one == own.Player ? own.Run : one.Part<EventRuns>().BySchedule.GetValueOrDefault(scheduleTId);
    }

    /// <summary>The same for an event that has only one sum of points.</summary>
    public List<CharacterRankerData> Players(ScheduleData schedule, double rivalsPerHour, (Player Player, EventRun Run) own) =>
        Players(
            schedule.templateId,
            static run => run.Points.GetValueOrDefault(0),
            id => Earned(id, schedule.templateId, schedule.startDate, schedule.endDate, rivalsPerHour),
            own
        );

    /// <summary>All alliances that have points, the best first.</summary>
    public List<AllianceRankerData> Alliances(Func<Band, long> points) =>
        Rank(
            realm
                .Feature<ProfileFeature>()
                .Bands()
                .Select(band => new AllianceRankerData
                {
                    id = band.Id,
                    value = points(band),
                    serverId = realm.WorldId,
                    name = band.Name,
                    initial = band.Initial,
                    leaderName = realm.People.Find(band.LeaderId)?.Name ?? "",
                    symbol = band.Symbol,
                })
        );

    /// <summary>A record with the id 0 for one who is not on the board.</summary>
    public static T RowOf<T>(List<T> board, long? id)
        where T : RankerData, new() => board.Find(row => row.id == id) ?? new T();

    /// <summary>Null for a rank that gets nothing.</summary>
    public Prize? PrizeOf(string? rewardId, int rank) =>
        realm.Tables.RankingReward.GetDataNode(rewardId ?? "")?.RewardGroupList.FirstOrDefault(group => rank >= 1 && rank <= group.MinRank);

    /// <summary>What the player has won with that rank, beside all prizes of the ranking. Null for a rank that gets nothing.</summary>
    public Win? WinOf(Player player, string? rewardId, int rank)
    {
        if (PrizeOf(rewardId, rank) is not { } won)
            return null;
        var prizes = realm
            .Tables.RankingReward.GetDataNode(rewardId!)!
            .RewardGroupList.Select(prize => (prize.MinRank, Rewards: realm.Wallet.Resolve(player, prize.StuffRewardList)))
            .ToList();
        return new(won.MinRank, prizes.Find(prize => prize.MinRank == won.MinRank).Rewards, prizes);
    }

    private static List<T> Rank<T>(IEnumerable<T> rows)
        where T : RankerData
    {
        var board = rows.Where(static row => row.value > 0)
            .OrderByDescending(static row => row.value)
            .ThenBy(static row => row.id)
            .ToList();
        foreach (var (index, row) in board.Index())
            row.rank = index + 1;
        return board;
    }
}
