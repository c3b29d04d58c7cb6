/*
 * Turns alliances and their members into the data that messages carry, from a short listing entry
 * to the full description with members and stats. The records are built anew from the alliance and
 * from `Realm.People` at each call, so nothing here has to be kept up to date. `Hear` watches for
 * deeds that can alter a member's looks, power or room, and has `ShowMember` send the new values
 * to the alliance.
 */
using DataCenter;

namespace Realm;

// Describes alliances and their members for messages.
public sealed partial class AllianceFeature
{
    /// <summary>
    /// The leader's name is empty when the alliance has no leader or the leader isn't known.
    /// `DescribeWhole` uses the same record as its base.
    /// </summary>
    public AllianceData Describe(Alliance alliance) =>
        new()
        {
            socialId = Realm.WorldId,
            allianceId = alliance.Id,
            allianceInitial = alliance.Initial,
            allianceName = alliance.Name,
            leaderId = alliance.LeaderId,
            leaderName = Realm.People.Find(alliance.LeaderId)?.Name ?? "",
            symbol = alliance.Symbol,
            joinType = alliance.JoinType,
            godPower = PowerOf(alliance),
            memberCount = (short)alliance.Members.Count,
            maxMemberCount = (short)SeatsOf(alliance),
            language = alliance.Language,
            notice = alliance.Notice,
        };

    /// <summary>Returns how many soldiers of allies a character's support center can hold.</summary>
    public int RoomOf(Person person)
    {
        // A character with a `Player` has exact stats, so these are used. For others the room is
        // estimated from the temple.
        if (Realm.People.PlayerOf(person.CharacterId) is { } player)
            return (int)Realm.Stats.OfBuilding(player, EBuildingType.SupportCenter, "SupportTroopsAmount");
        // The support center is taken to be one level below the temple, but at least level 1:
        // temple level 10 reads the row of level 9, and temple level 1 that of level 1.
        var hall = Realm.Tables.BuildingLevel.GetDataNode(EBuildingType.SupportCenter, Math.Max(1, person.TempleLevel - 1));
        return (int)PlayerStats.Parse(hall?.StatDataList.FirstOrDefault(static stat => stat.StatId == "SupportTroopsAmount")?.StatValue);
    }

    public override void Hear(Player player, Deed deed)
    {
        // Other kinds of deeds are ignored, which spares the alliance needless messages.
        if (deed.Kind is DeedKind.Built or DeedKind.Fetched or DeedKind.CommanderChanged)
            ShowMember(player.CharacterId);
    }

    /// <summary>Sends the alliance a member's new looks, power and room for allies' soldiers.</summary>
    public void ShowMember(long characterId)
    {
        // Characters without an alliance are passed over, so callers needn't check that first.
        if (Of(characterId) is not { } alliance || Realm.People.Find(characterId) is not { } person)
            return;
        // `Of` has found this alliance for the character, so the character must also be in its
        // list of members; the two must agree.
        Tell(alliance, new SC_ALLIANCE_MEMBER_UPDATE { allianceMemberData = Describe(alliance, alliance.Member(characterId)!, person) });
        Tell(alliance, new SC_CHANGE_ALLIANCE_MEMBER_STATDATA { updated = [RoomOf(alliance, person)] });
        Announce(alliance);
    }

    private static AllianceMemberData Describe(Alliance alliance, AllianceMember member, Person person) =>
        new()
        {
            characterId = person.CharacterId,
            allianceId = alliance.Id,
            rank = member.Rank,
            name = person.Name,
            characterImage = person.Image,
            civilType = person.Civilization,
            godPower = person.Power,
            killCount = person.Kills,
        };

    private static AllianceCityData CityOf(Alliance alliance, Person person) =>
        new()
        {
            leader = alliance.LeaderId == person.CharacterId,
            objectId = person.CityId,
            position = person.Position,
        };

    /// <summary>Returns how many finished flags the alliance has.</summary>
    public int FlagsOf(Alliance alliance) =>
        FinishedOf(alliance).Count(one => Realm.Feature<HoldingFeature>().RowOf(one).BuildingType != EAllianceBuildingType.AllianceFort);

    /// <summary>
    /// Wraps the number from the other `RoomOf` for a message.
    /// </summary>
    private AllianceMemberStatValueData RoomOf(Alliance alliance, Person person) =>
        new()
        {
            allianceId = alliance.Id,
            characterId = person.CharacterId,
            name = person.Name,
            supportTroopsAmount = RoomOf(person),
        };

    /// <summary>
    /// The territory count includes a finished fort, unlike `FlagsOf`: a fort and three flags give
    /// 4 here and 3 there. Each member must be a known person.
    /// </summary>
    private AllianceFullData DescribeWhole(Alliance alliance) =>
        new()
        {
            allianceData = new()
            {
                baseData = Describe(alliance),
                territoryCount = FinishedOf(alliance).Count(),
                presentLevel = Realm.Feature<GiftFeature>().LevelOf(alliance),
                createTime = alliance.Founded,
            },
            members = alliance.Members.ConvertAll(one => Describe(alliance, one, Realm.People.Find(one.CharacterId)!)),
            allianceStats = Realm.Feature<AllianceResearchFeature>().DescribeStats(alliance),
        };

    /// <summary>
    /// Leaves out the leader and the notice, which `Introduce` sends when a player asks about a
    /// single alliance.
    /// </summary>
    private AllianceListingViewData DescribeShortly(Alliance alliance) =>
        new()
        {
            allianceId = alliance.Id,
            allianceInitial = alliance.Initial,
            allianceName = alliance.Name,
            symbol = alliance.Symbol,
            joinType = alliance.JoinType,
            godPower = PowerOf(alliance),
            memberCount = (short)alliance.Members.Count,
            maxMemberCount = (short)SeatsOf(alliance),
            language = alliance.Language,
        };
}
