using System.Numerics;
using OBase.Network;
using Rank = NetworkMessage.EAllianceMemberRank;

namespace Realm;

/// <summary>
/// Keeps the members of all alliances and their ranks. Every change goes through this class, which tells the players concerned.
/// </summary>
public sealed partial class AllianceFeature : Feature
{
    /// <summary>Raised when a new alliance has been added to the world. One that a player creates has no members yet.</summary>
    public event Action<Alliance>? Founded;

    /// <summary>Raised when the character with this id has become a member, and all members have been told.</summary>
    public event Action<Alliance, long>? Joined;

    /// <summary>
    /// Raised when the character with this id is no longer a member. When an alliance disbands, this is raised for each member.
    /// </summary>
    public event Action<Alliance, long, Removal?>? Left;

    /// <summary>Raised when the alliance is gone, after all its members have left.</summary>
    public event Action<Alliance>? Disbanded;

    /// <summary>Raised when the alliance's name, initial or symbol has changed.</summary>
    public event Action<Alliance>? Changed;

    /// <summary>Raised when the character with this id has applied.</summary>
    public event Action<Alliance, long>? Applied;

    /// <summary>Raised when a player has invited the character with this id.</summary>
    public event Action<Alliance, Player, long>? Invited;

    /// <summary>
    /// Raised when a member has got another rank, but not for a leader whom another member replaces. The arguments are the member's id, the
    /// member's former rank, and the id of the character who led the alliance until then.
    /// </summary>
    public event Action<Alliance, long, Rank, long>? Appointed;

    /// <summary>Raised when an applicant has been turned down.</summary>
    public event Action<Alliance, long>? Rejected;

    /// <summary>Raised when the alliance is about to end, and still has its members.</summary>
    public event Action<Alliance>? Disbanding;

    /// <summary>
    /// Raised when a member has logged in or joined, and the member's client has the alliance's record. Other features now send what they
    /// know of the alliance.
    /// </summary>
    public event Action<Player, Alliance>? Welcoming;

    public IReadOnlyList<Alliance> All => Realm.Part<Alliances>().All;

    private MapFeature Map => Realm.Feature<MapFeature>();

    protected override void Begin()
    {
        AnswerSeekers();
        AnswerLeaders();
        Map.CityMoved += TellMove;
        Realm.Feature<BattleFeature>().Ended += fight =>
        {
            foreach (var player in fight.Attacker.Players.Concat(fight.Defender.Players))
                ShowMember(player.CharacterId);
        };
        foreach (var alliance in All)
        foreach (var member in alliance.Members)
            Tag(member.CharacterId);
        Command("AllianceJoin", (Player player) => JoinNearest(player, Rank.Rank1));
        Command("AllianceRank", (Player player, Rank rank) => Promote(player, rank));
        Command("AllianceLeave", (Player player) => Expel(player));
    }

    public override void Grow(Player player) => JoinNearest(player, Rank.Rank4);

    public override void Login(Player player)
    {
        if (Of(player) is { } alliance)
            Welcome(player, alliance);
        else
            player.Send(new SC_ALLIANCE_BASE_DATA());
    }

    public Alliance? Find(long allianceId) => All.FirstOrDefault(one => one.Id == allianceId);

    public Alliance? Of(long characterId) => All.FirstOrDefault(one => one.Member(characterId) is not null);

    public Alliance? Of(Player player) => Of(player.CharacterId);

    public Rank RankOf(long characterId) => Of(characterId)?.Member(characterId)?.Rank ?? Rank.None;

    public bool May(Player player, EAllianceAuthority right) => RankOf(player.CharacterId).GetAllianceContentAuthority(right);

    public bool AreAllies(long characterId, long otherId) => Of(characterId)?.Member(otherId) is not null;

    /// <summary>Returns the members who are players, online or not.</summary>
    public List<Player> PlayersOf(Alliance alliance) => [.. Realm.Players.Where(one => alliance.Member(one.CharacterId) is not null)];

    public List<Neighbour> NeighboursOf(Alliance alliance) =>
        [.. alliance.Members.Select(one => Realm.People.NeighbourOf(one.CharacterId)).OfType<Neighbour>()];

    public void Tell(Alliance alliance, INetworkSerializable message) => PlayersOf(alliance).ForEach(player => player.Send(message));

    public int Setting(EAllianceSetting key) => Realm.Tables.CustomLoaders.AllianceSettingCustomLoader.GetValue(key);

    /// <summary>Returns what the alliance's research adds to a stat.</summary>
    public float StatOf(Alliance alliance, string statId) =>
        Realm
            .Feature<AllianceResearchFeature>()
            .StatsOf(alliance)
            .Where(one => one.StatId == statId)
            .Sum(static one => PlayerStats.Parse(one.Value));

    /// <summary>Returns how many members the alliance can have. Research and finished buildings add seats.</summary>
    public int SeatsOf(Alliance alliance)
    {
        var ofBuildings = FinishedOf(alliance)
            .Sum(one =>
                Realm.Tables.AllianceBuilding.GetDataNodeByIndex(one.templateId)?.RefNodeBy_BuildingType()?.AddMemberLimitCount ?? 0
            );
        return Setting(EAllianceSetting.AllianceMemberLimitBase) + (int)ofBuildings + (int)StatOf(alliance, "AllianceMemberLimit_Up");
    }

    public long PowerOf(Alliance alliance) =>
        alliance.Members.Where(one => !Realm.People.IsForeign(one.CharacterId)).Sum(one => Realm.People.Find(one.CharacterId)?.Power ?? 0);

    /// <summary>
    /// Sends the members the alliance's current numbers of members and seats, its power, land and leader. Call this when one of them has
    /// changed.
    /// </summary>
    public void Announce(Alliance alliance)
    {
        if (PlayersOf(alliance).Count == 0)
            return;
        var record = Describe(alliance);
        Update(
            alliance,
            new AllianceMemberCountUpdateData { memberCount = record.memberCount, maxMemberCount = record.maxMemberCount },
            new AllianceGodPowerUpdateData { godPower = record.godPower },
            new AllianceTerritoryCountUpdateData { territoryCount = FinishedOf(alliance).Count() },
            new AllianceLeaderNameUpdateData { leaderName = record.leaderName }
        );
    }

    /// <summary>
    /// Adds an alliance of computer-played neighbours to the world. The first neighbour leads it, and the ranks of the others fall in their
    /// order.
    /// </summary>
    public void Found(Alliance alliance, IEnumerable<long> neighbours)
    {
        Rank[] ranks = [Rank.Leader, Rank.Rank4, Rank.Rank4, Rank.Rank3, Rank.Rank3, Rank.Rank3, Rank.Rank2, Rank.Rank2, Rank.Rank2];
        foreach (var (place, id) in neighbours.Index())
            alliance.Members.Add(new AllianceMember { CharacterId = id, Rank = place < ranks.Length ? ranks[place] : Rank.Rank1 });
        AllianceManners.Give(alliance, All.Count);
        Enter(alliance);
        alliance.Members.ForEach(one => Tag(one.CharacterId));
    }

    /// <summary>Makes a character a member, unless it already has an alliance or no seat is free.</summary>
    public EResultCS Join(Alliance alliance, long characterId, Rank rank = Rank.Rank1)
    {
        if (Realm.People.Find(characterId) is not { } person)
            return EResultCS.FailedNotFoundCharacter;
        if (Of(characterId) is not null)
            return EResultCS.FailedAllianceAlreadyJoined;
        if (alliance.Members.Count >= SeatsOf(alliance))
            return EResultCS.FailedAllianceJoinMemberLimit;
        var others = PlayersOf(alliance);
        var member = new AllianceMember { CharacterId = characterId, Rank = rank };
        alliance.Members.Add(member);
        foreach (var any in All)
            any.Applicants.Remove(characterId);
        foreach (var other in others)
        {
            other.Send(new SC_ALLIANCE_MEMBER_UPDATE { allianceMemberData = Describe(alliance, member, person) });
            other.Send(new SC_CHANGE_ALLIANCE_MEMBER_STATDATA { added = [RoomOf(alliance, person)] });
            other.Send(new SC_CHANGE_ALLIANCE_CITY { added = [CityOf(alliance, person)] });
        }
        var player = Realm.People.PlayerOf(characterId);
        // The city gets its alliance before the player is told, as at a login, since what is sent to the player depends on it.
        Tag(characterId);
        if (player is not null)
            Welcome(player, alliance);
        Announce(alliance);
        if (rank != Rank.Leader)
            Tell(alliance, Notice(new NotificationAllianceJoin { type = ENotificationType.AllianceJoin, memberName = person.Name }));
        Joined?.Invoke(alliance, characterId);
        if (player is not null)
            Realm.Raise(player, DeedKind.AllianceJoined);
        return EResultCS.Success;
    }

    /// <summary>Takes a member out of the alliance. `removal` tells who has expelled the member; null when nobody has.</summary>
    public void Leave(Alliance alliance, long characterId, Removal? removal = null)
    {
        var person = Realm.People.Find(characterId)!;
        var player = Realm.People.PlayerOf(characterId);
        var told = PlayersOf(alliance);
        alliance.Members.RemoveAll(one => one.CharacterId == characterId);
        if (removal is not null)
        {
            alliance.SentAway[characterId] = Realm.Now.UtcDateTime;
            player?.Send(new SC_ALLIANCE_MEMBER_KICKED_NOTIFY());
        }
        told.ForEach(one => one.Send(new SC_ALLIANCE_MEMBER_LEAVE { characterId = characterId, name = person.Name }));
        Tell(alliance, new SC_CHANGE_ALLIANCE_MEMBER_STATDATA { deletedCharacterIds = [characterId] });
        Tell(alliance, new SC_CHANGE_ALLIANCE_CITY { deleted = [person.CityId] });
        Announce(alliance);
        SeeOff(alliance, characterId, removal);
    }

    public void Disband(Alliance alliance)
    {
        Disbanding?.Invoke(alliance);
        var members = alliance.Members.ToArray();
        Tell(alliance, new SC_ALLIANCE_DESTROY { allianceId = alliance.Id });
        Tell(
            alliance,
            Notice(
                new NotificationAllianceDestroy
                {
                    allianceInitial = alliance.Initial,
                    allianceName = alliance.Name,
                    type = ENotificationType.AllianceDestroy,
                }
            )
        );
        alliance.Members.Clear();
        Realm.Part<Alliances>().All.Remove(alliance);
        foreach (var member in members)
            SeeOff(alliance, member.CharacterId, null);
        Disbanded?.Invoke(alliance);
    }

    /// <summary>Gives a member a rank. A new leader takes the place of the old one, who becomes an officer.</summary>
    public void Appoint(Alliance alliance, long characterId, Rank rank)
    {
        var former = alliance.LeaderId;
        var before = RankOf(characterId);
        SetRank(alliance, characterId, rank);
        if (Realm.People.PlayerOf(characterId) is { } player)
            TellOfApplicants(player);
        Appointed?.Invoke(alliance, characterId, before, former);
        if (rank != Rank.Leader || former == characterId)
            return;
        SetRank(alliance, former, Rank.Rank4);
        Announce(alliance);
        Tell(
            alliance,
            new SC_CHANGE_ALLIANCE_CITY
            {
                updated = [CityOf(alliance, Realm.People.Find(former)!), CityOf(alliance, Realm.People.Find(characterId)!)],
            }
        );
    }

    internal void Update(Alliance alliance, params List<AllianceUpdateData> changes)
    {
        changes.ForEach(change => change.allianceId = alliance.Id);
        Tell(alliance, new SC_ALLIANCE_UPDATE { updateData = changes });
    }

    private static SC_NOTIFICATION_MESSAGE Notice(NotificationMessageData data) => new() { data = data };

    private static IEnumerable<AllianceBuildingData> FinishedOf(Alliance alliance) =>
        alliance.Buildings.Where(static one => one.constructState == EConstructState.Complete);

    private void Enter(Alliance alliance)
    {
        alliance.Founded = Realm.Now.UtcDateTime;
        Realm.Part<Alliances>().All.Add(alliance);
        Founded?.Invoke(alliance);
    }

    private void SetRank(Alliance alliance, long characterId, Rank rank)
    {
        alliance.Member(characterId)!.Rank = rank;
        Tell(
            alliance,
            new SC_ALLIANCE_MEMBER_APPOINTMENT_NOTIFY
            {
                characterId = characterId,
                name = Realm.People.Find(characterId)!.Name,
                rank = rank,
            }
        );
    }

    private void SeeOff(Alliance alliance, long characterId, Removal? removal)
    {
        Realm.People.PlayerOf(characterId)?.Send(new SC_REMOVE_ALLIANCE_CITY());
        Tag(characterId);
        Left?.Invoke(alliance, characterId, removal);
    }

    private void Welcome(Player player, Alliance alliance)
    {
        var people = alliance.Members.Select(one => Realm.People.Find(one.CharacterId)).OfType<Person>().ToList();
        player.Send(
            new SC_ALLIANCE_BASE_DATA
            {
                allianceId = alliance.Id,
                allianceInitial = alliance.Initial,
                allianceName = alliance.Name,
            }
        );
        player.Send(new SC_ALLIANCE_DETAIL_DATA { data = DescribeWhole(alliance) });
        player.Send(new SC_ALLIANCE_MEMBER_STATDATA { datas = [.. people.Select(one => RoomOf(alliance, one))] });
        player.Send(new SC_INIT_ALLIANCE_CITY { data = [.. people.Select(one => CityOf(alliance, one))] });
        TellOfApplicants(player);
        Welcoming?.Invoke(player, alliance);
    }

    private void TellOfApplicants(Player player)
    {
        if (
            May(player, EAllianceAuthority.AllianceApproval)
            && ApplicantsFor(player).Any(one => one.createDate > player.Part<AllianceShare>().ApplicantsSeen)
        )
            player.Send(new SC_ALLIANCE_APPLICANT_ADD_NOTIFY());
    }

    // Writes a character's alliance on its city and its troops.
    private void Tag(long characterId)
    {
        var player = Realm.People.PlayerOf(characterId);
        var cityId = player?.Part<Character>().CityId.objectId ?? Realm.People.NeighbourOf(characterId)?.CityId ?? 0;
        if (Map.Find(cityId) is not CityData city)
            return;
        var alliance = Of(characterId);
        (city.allianceId, city.allianceInitial) = (alliance?.Id ?? 0, alliance?.Initial ?? "");
        Map.ShowCity(city, player);
    }

    private void TellMove(CityData city)
    {
        if (Of(city.characterId) is not { } alliance)
            return;
        var change = new SC_CHANGE_ALLIANCE_CITY { updated = [CityOf(alliance, Realm.People.Find(city.characterId)!)] };
        foreach (var player in PlayersOf(alliance).Where(static one => one.IsOnline))
            player.Send(change);
    }

    private string? JoinNearest(Player player, Rank rank)
    {
        var home = player.Part<Character>().Position;
        var nearest = All.Where(one => one.Buildings.Count > 0 && one.Members.Count < SeatsOf(one))
            .MinBy(one => Vector2.Distance(one.Buildings[0].position, home));
        var result = nearest is null ? EResultCS.FailedAllianceNotExists : Join(nearest, player.CharacterId, rank);
        return result == EResultCS.Success ? null : result.ToString();
    }

    private string? Promote(Player player, Rank rank)
    {
        if (Of(player) is not { } alliance || rank == Rank.None)
            return "It takes an alliance and a rank.";
        if (alliance.LeaderId == player.CharacterId && rank != Rank.Leader)
        {
            if (alliance.Members.Find(one => one.CharacterId != player.CharacterId) is not { } heir)
                return "Nobody else could lead.";
            Appoint(alliance, heir.CharacterId, Rank.Leader);
        }
        Appoint(alliance, player.CharacterId, rank);
        return null;
    }

    private void Expel(Player player)
    {
        if (Of(player) is not { } alliance)
            return;
        if (Promote(player, Rank.Rank1) is null)
            Leave(alliance, player.CharacterId, new Removal(alliance.LeaderId, EAllianceKickReason.AllianceKickReason1));
        else
            Disband(alliance);
    }
}
