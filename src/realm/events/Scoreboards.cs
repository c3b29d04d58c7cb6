using NetworkMessage;
using Prize = DataCenter.RankingReward.RewardGroupNode;

namespace Realm;

/// <summary>A rank's prize, and all that the ranking has, each with the last rank that wins it.</summary>
internal sealed record Win(int MinRank, List<StuffData> Rewards, List<(int MinRank, List<StuffData> Rewards)> Prizes);

/// <summary>The rankings of events. Neighbours' points follow from the clock, so nothing of them is kept.</summary>
internal sealed class Scoreboards(RealmHost realm)
{
    /// <summary>So many rows fit into one message, and into a mail's document.</summary>
    public const int Length = 50;
    public const int ShortLength = 10;

    public const int Rivals = 60;

    // Steps that lead through all places of the rivals.
    private static readonly int[] Steps = [7, 11, 13, 17, 19, 23, 29, 31, 37, 41, 43, 47, 49, 53, 59];

    /// <summary>
    /// What a neighbour earns in a contest between two moments, or until now. A keen player's `keenPerDay` leads to about the fifth place;
    /// the best neighbour makes more than twice as much, and each contest has another one.
    /// </summary>
    public long Earned(long characterId, int contest, DateTime from, DateTime until, double keenPerDay)
    {
        const double Haste = 0.75;
        var now = realm.Now.UtcDateTime;
        var all = (until - from).TotalHours;
        var hours = Math.Clamp((now - from).TotalHours, 0, all);
        var place = 1 + (characterId * Steps[contest % Steps.Length] + contest) % Rivals;
        // Each works in bursts of its own rhythm, so that neighbours overtake one another.
        var rhythm = 0.5 + characterId % 7 / 4.0;
        var worked = Math.Min(all, hours + Math.Sin(hours * rhythm) / rhythm);
        return (long)(keenPerDay * all / 24 * ShareOf(place) * Math.Pow(worked / all, Haste));
    }

    /// <summary>What the neighbour at a place makes of a keen player's points.</summary>
    public static double ShareOf(long place) => 2.4 * Math.Pow(place, -0.6);

    /// <summary>All who have points, the best first.</summary>
    public List<CharacterRankerData> Players(int scheduleTId, Func<EventRun, long> ofPlayer, Func<long, long> ofNeighbour)
    {
        var players =
            from one in realm.Players
            let run = one.Part<EventRuns>().BySchedule.GetValueOrDefault(scheduleTId)
            where run is not null
            select (Person: realm.People.Describe(one), Points: ofPlayer(run));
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
    }

    /// <summary>The same for an event that has only one sum of points.</summary>
    public List<CharacterRankerData> Players(ScheduleData schedule, double keenPerDay) =>
        Players(
            schedule.templateId,
            static run => run.Points.GetValueOrDefault(0),
            id => Earned(id, schedule.templateId, schedule.startDate, schedule.endDate, keenPerDay)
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
