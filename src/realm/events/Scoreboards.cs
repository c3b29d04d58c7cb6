using Prize = DataCenter.RankingReward.RewardGroupNode;

namespace Realm;

/// <summary>
/// A rank's prize, and all prizes of its ranking. `MinRank` is the last rank that gets the same prize, such as 10 for the ranks 4 to 10.
/// </summary>
internal sealed record Win(int MinRank, List<StuffData> Rewards, List<(int MinRank, List<StuffData> Rewards)> Prizes);

/// <summary>The rankings of events. Computer-played neighbours' points are worked out from the time, so they aren't saved.</summary>
internal sealed class Scoreboards(RealmHost realm)
{
    /// <summary>How many rows fit into one message.</summary>
    public const int Length = 50;

    /// <summary>How many rows fit into a mail.</summary>
    public const int ShortLength = 10;

    /// <summary>How many computer-played neighbours take part in a ranking.</summary>
    public const int Rivals = 60;

    // Factors that spread the computer-played neighbours over all places, differently in each contest. None has a divisor in common with
    // `Rivals`.
    private static readonly int[] Steps = [7, 11, 13, 17, 19, 23, 29, 31, 37, 41, 43, 47, 49, 53, 59];

    /// <summary>
    /// Returns what a computer-played neighbour has earned by now in a contest that lasts from `from` to `until`. `keenPerDay` is what a
    /// keen player earns in a day, which is enough for about the fifth place. The best neighbour earns more than twice as much, and it is
    /// another one in each contest.
    /// </summary>
    public long Earned(long characterId, int contest, DateTime from, DateTime until, double keenPerDay)
    {
        const double Haste = 0.75;
        var now = realm.Now.UtcDateTime;
        var all = (until - from).TotalHours;
        var hours = Math.Clamp((now - from).TotalHours, 0, all);
        var place = 1 + (characterId * Steps[contest % Steps.Length] + contest) % Rivals;
        // Computer-played neighbours earn in bursts, each in a rhythm of its own, so that they overtake one another.
        var rhythm = 0.5 + characterId % 7 / 4.0;
        var worked = Math.Min(all, hours + Math.Sin(hours * rhythm) / rhythm);
        return (long)(keenPerDay * all / 24 * ShareOf(place) * Math.Pow(worked / all, Haste));
    }

    /// <summary>Returns the points of the computer-played neighbour at this place, as a factor of a keen player's.</summary>
    public static double ShareOf(long place) => 2.4 * Math.Pow(place, -0.6);

    /// <summary>Returns all characters with points, the best first.</summary>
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
        var alliances = realm.Alliances.All;
        return Rank(
            from one in players.Concat(rivals)
            let alliance = alliances.FirstOrDefault(alliance => alliance.Member(one.Person.CharacterId) is not null)
            select new CharacterRankerData
            {
                id = one.Person.CharacterId,
                value = one.Points,
                serverId = realm.WorldId,
                name = one.Person.Name,
                profileIndex = one.Person.Image,
                allianceName = alliance?.Name ?? "",
                allianceInitial = alliance?.Initial ?? "",
            }
        );
    }

    /// <summary>Returns the ranking of an event that has only one sum of points.</summary>
    public List<CharacterRankerData> Players(ScheduleData schedule, double keenPerDay) =>
        Players(
            schedule.templateId,
            static run => run.Points.GetValueOrDefault(0),
            id => Earned(id, schedule.templateId, schedule.startDate, schedule.endDate, keenPerDay)
        );

    /// <summary>Returns all alliances with points, the best first.</summary>
    public List<AllianceRankerData> Alliances(Func<Alliance, long> points) =>
        Rank(
            realm.Alliances.All.Select(alliance => new AllianceRankerData
            {
                id = alliance.Id,
                value = points(alliance),
                serverId = realm.WorldId,
                name = alliance.Name,
                initial = alliance.Initial,
                leaderName = realm.People.Find(alliance.LeaderId)?.Name ?? "",
                symbol = alliance.Symbol,
            })
        );

    /// <summary>Returns the row with this id, or a row with the id 0 if it isn't on the board.</summary>
    public static T RowOf<T>(List<T> board, long? id)
        where T : RankerData, new() => board.Find(row => row.id == id) ?? new T();

    /// <summary>Returns a rank's prize; null if it gets none.</summary>
    public Prize? PrizeOf(string? rewardId, int rank) =>
        realm.Tables.RankingReward.GetDataNode(rewardId ?? "")?.RewardGroupList.FirstOrDefault(group => rank >= 1 && rank <= group.MinRank);

    /// <summary>Returns what the player wins with a rank, and all prizes of the ranking. Null for a rank that gets nothing.</summary>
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
