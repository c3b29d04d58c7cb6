/*
 * Answers the requests for rankings, of the whole kingdom or of the members of the asking player's
 * alliance. Each `Board` overload builds unsorted rows with `Rows` or `AllianceRows` and hands
 * them to `Rank`, which sorts and numbers them and sets the arrows for rise and fall. The arrows
 * compare with `MorningRanks`, which `Rank` itself fills when it first meets an id and `NewDay`
 * empties. Detail requests also carry a revision, so that unchanged rows needn't be sent again.
 */
namespace Realm;

/// <summary>
/// Each character's or alliance's rank when the ranking was first opened today, by its id, to show who has risen or fallen.
/// </summary>
[Kept]
public sealed class MorningRanks
{
    public readonly Dictionary<ERankingBasicType, Dictionary<long, int>> OfKingdom = [];
    /// <summary>
    /// One dictionary per type serves the members of all alliances: its keys are character ids, and
    /// its values are ranks within the member's own alliance.
    /// </summary>
    public readonly Dictionary<EAllianceMemberRankingType, Dictionary<long, int>> OfMembers = [];
}

/// <summary>The rankings of the kingdom and of each alliance's members. They are worked out whenever somebody opens them.</summary>
public sealed class RankingFeature : Feature
{
    private ProfileFeature Profiles => Realm.Feature<ProfileFeature>();
    private MorningRanks Morning => Realm.Part<MorningRanks>();

    public override void NewDay()
    {
        // With no ranks noted, the next `Rank` of each board takes the ranks it finds as the new
        // starting point, so no row shows a rise or fall at first.
        Morning.OfKingdom.Clear();
        Morning.OfMembers.Clear();
    }

    protected override void Begin()
    {
        var boards = Enum.GetValues<ERankingBasicType>().Where(static type => type != ERankingBasicType.Count);
        var memberBoards = Enum.GetValues<EAllianceMemberRankingType>().Where(static type => type != EAllianceMemberRankingType.Count);
        // Works out each board in full to send only its first row, so opening this popup also
        // notes the morning ranks of every board. A board without rows adds nothing to the answer.
        On<CS_RANKING_POPUP_OPEN>(
            (player, _) =>
                player.Send(
                    new SC_RANKING_POPUP_OPEN
                    {
                        topRankers =
                        [
                            .. boards.SelectMany(type =>
                                Board(type).Take(1).Select(row => new TopRankerData { type = type, rankerData = row })
                            ),
                        ],
                    }
                )
        );
        On<CS_ALLIANCE_MEMBER_RANKING_POPUP_OPEN>(
            (player, _) =>
                player.Send(
                    new SC_ALLIANCE_MEMBER_RANKING_POPUP_OPEN
                    {
                        topMemberRankers = [.. memberBoards.SelectMany(type => Board(player, type).Take(1))],
                    }
                )
        );
        On<CS_RANKING_DETAIL_POPUP_OPEN>(Detail);
        On<CS_ALLIANCE_MEMBER_RANKING_DETAIL_POPUP_OPEN>(
            (player, message) =>
            {
                var rows = Board(player, message.type);
                // The revision depends on the rows' order as well as their contents. Setting the
                // lowest bit keeps it from being 0: a sum of 6 becomes 7, and 0 becomes 1.
                // `HashCode` is seeded anew in each process, so after a restart of the server
                // clients normally get the full rows again.
                var revision = RevisionOf(rows.Select(static row => row.rankerData));
                player.Send(
                    new SC_ALLIANCE_MEMBER_RANKING_DETAIL_POPUP_OPEN
                    {
                        revision = revision,
                        allianceMemberRankData = revision == message.revision ? [] : rows,
                    }
                );
            }
        );
    }

    // Returns a number that is the same for equal rankings. It is never 0, since a client that has no ranking yet sends 0.
    private static int RevisionOf(IEnumerable<RankData> rows) =>
        rows.Aggregate(0, static (sum, row) => HashCode.Combine(sum, row.id, row.name, row.allianceInitial, row.value, row.upDownType)) | 1;

    private void Detail(Player player, CS_RANKING_DETAIL_POPUP_OPEN message)
    {
        var rows = Board(message.type);
        // Relies on the enum's order: the types up to `AllianceFlags` have rows with alliance ids,
        // the later ones with character ids. For a player without an alliance this is null on the
        // alliance boards, which matches no row, and an empty `RankData` is sent.
        var ownId = message.type <= ERankingBasicType.AllianceFlags ? Realm.Alliances.Of(player)?.Id : player.CharacterId;
        // Covers the whole board, so a change below the last row that is sent also gives a new
        // revision.
        var revision = RevisionOf(rows);
        // No rows are sent if the client's revision still holds or the table has no row for this
        // type. The player's own row is looked up in the full board regardless, so it arrives even
        // from below the cut.
        var length = revision == message.revision ? 0 : Realm.Tables.RankingBasic.GetDataNode(message.type)?.TopRankerCount ?? 0;
        player.Send(
            new SC_RANKING_DETAIL_POPUP_OPEN
            {
                revision = revision,
                myRankData = rows.Find(row => row.id == ownId) ?? new RankData(),
                rankData = [.. rows.Take(length)],
            }
        );
    }

    private List<RankData> Board(ERankingBasicType type) =>
        Rank(
            Morning.OfKingdom,
            type,
            type switch
            {
                ERankingBasicType.AllianceGodPower => AllianceRows(static (_, members) => members.Sum(static one => one.Power)),
                ERankingBasicType.AllianceKills => AllianceRows(static (_, members) => members.Sum(static one => one.Kills)),
                ERankingBasicType.AllianceFlags => AllianceRows((alliance, _) => Realm.Alliances.FlagsOf(alliance)),
                ERankingBasicType.IndividualGodPower => Rows(Rulers, static one => one.Power),
                ERankingBasicType.IndividualKills => Rows(Rulers, static one => one.Kills),
                ERankingBasicType.IndividualTempleLevel => Rows(Rulers, static one => one.TempleLevel),
                ERankingBasicType.ResourceGathering => Rows(
                    Rulers,
                    one => Profiles.Count(one, ECharacterStatisticType.Resource_Gather_CurrencyType)
                ),
                _ => [],
            }
        );

    private List<AllianceMemberRankData> Board(Player player, EAllianceMemberRankingType type)
    {
        // A player without an alliance gets an empty board. Types without a case of their own
        // below read the amount in the member's `Given`, or 0 if there is none.
        var members = Realm.Alliances.Of(player) is { } alliance ? MembersOf(alliance) : [];
        var rows = Rows(
            members,
            one =>
                type switch
                {
                    EAllianceMemberRankingType.IndividualGodPower => one.Power,
                    EAllianceMemberRankingType.IndividualKills => one.Kills,
                    EAllianceMemberRankingType.SupportCount => Profiles.Count(one, ECharacterStatisticType.Alliance_AllySupportCount),
                    _ => Realm.Alliances.Of(one.CharacterId)?.Member(one.CharacterId)?.Given.GetValueOrDefault(type) ?? 0,
                }
        );
        // Members whose value is 0 are left out.
        return Rank(Morning.OfMembers, type, rows.Where(static row => row.value > 0))
            .ConvertAll(row => new AllianceMemberRankData { type = type, rankerData = row });
    }

    private IEnumerable<Person> Rulers => Realm.People.All.Where(one => !Realm.People.IsForeign(one.CharacterId));

    /// <summary>
    /// `Find` returns null for an id that belongs to neither a player nor a neighbour; `OfType`
    /// drops those.
    /// </summary>
    private IEnumerable<Person> MembersOf(Alliance alliance) =>
        alliance
            .Members.Select(static one => one.CharacterId)
            .Where(id => !Realm.People.IsForeign(id))
            .Select(Realm.People.Find)
            .OfType<Person>();

    /// <summary>
    /// `MembersOf` is lazy, so members are only looked up and described if `value` goes through
    /// them, which the flags board doesn't do. Rulers from other kingdoms add nothing to the sums.
    /// </summary>
    private IEnumerable<RankData> AllianceRows(Func<Alliance, IEnumerable<Person>, long> value) =>
        Realm.Alliances.All.Select(alliance => new AllianceRankData
        {
            id = alliance.Id,
            allianceId = alliance.Id,
            name = alliance.Name,
            allianceInitial = alliance.Initial,
            symbol = alliance.Symbol,
            leaderName = Realm.People.Find(alliance.LeaderId)?.Name ?? "",
            value = value(alliance, MembersOf(alliance)),
        });

    private IEnumerable<RankData> Rows(IEnumerable<Person> people, Func<Person, long> value)
    {
        var alliances = Realm.Alliances.All;
        foreach (var person in people)
        {
            var alliance = alliances.FirstOrDefault(one => one.Member(person.CharacterId) is not null);
            yield return new CharacterRankData
            {
                id = person.CharacterId,
                name = person.Name,
                characterImage = person.Image,
                allianceName = alliance?.Name ?? "",
                allianceInitial = alliance?.Initial ?? "",
                value = value(person),
            };
        }
    }

    /// <summary>
    /// Sorts the rows, then writes rank and arrow into the row objects themselves.
    /// </summary>
    private static List<RankData> Rank<T>(Dictionary<T, Dictionary<long, int>> morning, T type, IEnumerable<RankData> unsorted)
        where T : Enum
    {
        if (!morning.TryGetValue(type, out var before))
            morning[type] = before = [];
        // Equal values are ordered by the lower id, so the order, and with it the revision, stays
        // the same while the data does. They still get different ranks. The list is needed because
        // the lazy sources make new row objects on each pass, which would lose the ranks written
        // below.
        var rows = unsorted.OrderByDescending(static row => row.value).ThenBy(static row => row.id).ToList();
        foreach (var (index, row) in rows.Index())
        {
            row.rank = index + 1;
            // Keeps the first rank noted since the last clearing. An id that joins the board later
            // starts from its current rank and so shows no change.
            before.TryAdd(row.id, row.rank);
            // A smaller rank is better: from 5 in the morning to 3 now gives -2, which is `Up`.
            row.upDownType = (row.rank - before[row.id]) switch
            {
                < 0 => ERankingUpDownType.Up,
                > 0 => ERankingUpDownType.Down,
                _ => ERankingUpDownType.None,
            };
        }
        return rows;
    }
}
