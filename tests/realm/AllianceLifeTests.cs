/*
 * Lets neighbours run by the realm live in an alliance with one real player, and checks how they
 * join, wait, lead and obey. The realm is started grown and lively, and the tests move its clock
 * through Live, which ends with a command so that the results are in before anything is asserted.
 * Ask covers requests that have a plain result, while Found swaps the alliance that the player
 * starts in for a new one of the player's own. Many steps change the realm's objects directly to
 * reach a rare situation quickly.
 */
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests an alliance of one player and neighbours, who join, ask for help, give and build by themselves.</summary>
[Collection(nameof(RealmHost))]
public sealed class AllianceLifeTests : IDisposable
{
    private readonly SteppedClock _clock = new();
    private readonly RealmFaults _faults = new();
    private readonly RealmHost _realm;
    private readonly Client _client;

    public AllianceLifeTests()
    {
        _realm = new RealmHost(
            new RealmOptions
            {
                Meter = new TrafficMeter(),
                Clock = _clock,
                Log = _ => { },
                Failed = _faults.Add,
                Grown = true,
                IsLively = true,
            }
        );
        _client = Client.Login(_realm, 7);
    }

    public void Dispose()
    {
        _client.Dispose();
        _realm.Dispose();
        _faults.ThrowIfAny();
    }

    /// <summary>
    /// The first to log in, also when a test adds a second player.
    /// </summary>
    private Player Player => _realm.Players.First();
    /// <summary>
    /// Looked up at each use, because the player changes alliances during the tests. It may be used
    /// only while the player is in one.
    /// </summary>
    private Alliance Own => _realm.Alliances.Of(Player)!;

    /// <summary>
    /// The answer's type is named by the caller, as the request does not reveal it; a wrong pair
    /// would wait for a message that does not come.
    /// </summary>
    private EResultCS Ask<T>(OBase.Network.INetworkSerializable request)
        where T : OBase.Network.INetworkSerializable, IHasResult
    {
        _client.Send(request);
        return _client.Await<T>().Result;
    }

    private void Found()
    {
        // A player who still belongs to an alliance could not found another, so the old one is
        // left first.
        _client.Command("AllianceLeave");
        var founding = new CS_ALLIANCE_CREATE_REQUEST
        {
            allianceInitial = "TEA",
            allianceName = "Teapots",
            symbol = new() { mainColorTId = 3 },
            notice = "",
        };
        Assert.Equal(EResultCS.Success, Ask<SC_ALLIANCE_CREATE_REQUEST>(founding));
    }

    private EResultCS HandOverTo(AllianceMember heir) =>
        Ask<SC_ALLIANCE_CHANGE_LEADER_RESULT>(new CS_ALLIANCE_CHANGE_LEADER_REQUEST { memberCharacterId = heir.CharacterId });

    // Lets time pass in steps of ten seconds. The command's answer comes after everything that the steps have caused.
    private void Live(TimeSpan time)
    {
        // Five minutes are 30 steps. A time that is no multiple of ten seconds is rounded up to
        // the next step.
        for (var step = TimeSpan.Zero; step < time; step += TimeSpan.FromSeconds(10))
            _clock.Advance(TimeSpan.FromSeconds(10));
        _client.Command("RefreshAllianceList");
    }

    [Fact]
    public void Who_is_turned_down_or_removed_stays_away_and_open_doors_let_in_who_waits()
    {
        Found();
        Live(TimeSpan.FromMinutes(5));
        // The five minutes before have brought in neighbours; the first of them who is not the
        // player is removed.
        var removed = Own.Members.Select(static one => one.CharacterId).First(id => id != Player.CharacterId);
        Assert.Equal(
            EResultCS.Success,
            Ask<SC_ALLIANCE_MEMBER_KICK_REQUEST>(new CS_ALLIANCE_MEMBER_KICK_REQUEST { characterId = removed })
        );
        _client.Send(new CS_ALLIANCE_MODIFY_JOIN_TYPE_REQUEST { joinType = EAllianceJoinType.Approval });
        // Brings an applicant at once instead of after a wait, now that joining needs approval.
        _client.Command("AllianceNewcomer");
        var rejected = Own.Applicants.Keys.First();
        Assert.Equal(
            EResultCS.Success,
            Ask<SC_ALLIANCE_APPLICANT_CANCEL_REQUEST>(new CS_ALLIANCE_APPLICANT_CANCEL_REQUEST { applicantId = rejected })
        );
        Live(TimeSpan.FromMinutes(30));
        // Without any applicants, the two checks below would pass without proving anything.
        Assert.NotEmpty(Own.Applicants);
        Assert.DoesNotContain(removed, Own.Applicants.Keys);
        Assert.DoesNotContain(rejected, Own.Applicants.Keys);

        // A copy, because the applicants leave the list when the doors open.
        var waiting = Own.Applicants.Keys.ToList();
        _client.Send(new CS_ALLIANCE_MODIFY_JOIN_TYPE_REQUEST { joinType = EAllianceJoinType.Instant });
        // Its answer comes after the change of the join type has been dealt with, so the members
        // can be checked right away.
        _client.Command("RefreshAllianceList");
        Assert.All(waiting, id => Assert.NotNull(Own.Member(id)));
    }

    [Fact]
    public void Who_joins_sees_the_rally_that_waits()
    {
        // The rally is started while the player is still a member, so that it already waits when
        // the player comes back.
        _client.Command("NeighbourWar", "AllyRally");
        _client.Command("AllianceLeave");
        _client.Send(new CS_CMD { cmd = "AllianceJoin", arg = "" });
        _client.Await<SC_ALLIANCE_DETAIL_DATA>();
        Assert.NotEmpty(_client.Await<SC_RALLY_INFO_LIST>().rallyInfos);
    }

    [Fact]
    public void Who_joins_has_answered_the_invitation_and_is_led_by_nobody_smaller()
    {
        _client.Command("AllianceLeave");
        _client.Command("MailInvite");
        var invitation = Player.Part<Mailbox>().Mails[^1];
        var leader = _realm.People.NeighbourOf(_realm.Alliances.Find(invitation.senderId)!.LeaderId)!;
        // Makes the leader smaller than the player, so that joining has something to correct.
        leader.TempleLevel = 1;
        _client.Send(new CS_ALLIANCE_MEMBER_JOIN_REQUEST { allianceId = invitation.senderId, joinType = EAllianceJoinType.Instant });
        // Joining sends back exactly one mail, the invitation, now read and answered.
        Assert.Equal(invitation.mailId, Assert.Single(_client.Await<SC_MAIL_LIST>().loadedMails).mailId);
        Assert.Equal((true, 1), (invitation.isRead, invitation.isInteracted));
        Assert.Equal(_realm.People.Describe(Player).TempleLevel, leader.TempleLevel);
        // The leader keeps up afterwards, too, when the player's temple grows.
        _client.Command("BuildingUpgradeByType", "Temple");
        Assert.Equal(_realm.People.Describe(Player).TempleLevel, leader.TempleLevel);
    }

    [Fact]
    public void A_leader_hands_over_also_when_all_offices_are_taken_but_not_beyond_that()
    {
        _client.Command("AllianceRank", "Leader");
        var others = Own.Members.FindAll(one => one.CharacterId != Player.CharacterId);
        others.ForEach(static one => one.Rank = EAllianceMemberRank.Rank1);
        // Eight members take office; others[8] is then the first without one. The test needs at
        // least ten members besides the player.
        others.Take(8).ToList().ForEach(static one => one.Rank = EAllianceMemberRank.Rank4);
        Assert.Equal(EResultCS.Success, HandOverTo(others[8]));
        // Takes the lead back, so that the same request can be made a second time. Now it is
        // refused, because no office is free any more.
        _client.Command("AllianceRank", "Leader");
        Assert.Equal(EResultCS.FailedAllianceMemberAppointmentOfficerIsFull, HandOverTo(others[9]));
    }

    [Fact]
    public void A_neighbour_who_takes_over_the_lead_answers_those_who_wait()
    {
        Found();
        Live(TimeSpan.FromMinutes(1));
        _client.Send(new CS_ALLIANCE_MODIFY_JOIN_TYPE_REQUEST { joinType = EAllianceJoinType.Approval });
        using var other = Client.Login(_realm, 8);
        other.Command("AllianceLeave");
        // The second login is the last in the realm's list.
        var applicant = _realm.Players.Last().CharacterId;
        other.Send(new CS_ALLIANCE_MEMBER_JOIN_REQUEST { allianceId = Own.Id, joinType = EAllianceJoinType.Approval });
        Assert.Equal(EResultCS.Success, other.Await<SC_ALLIANCE_MEMBER_JOIN_REQUEST>().result);
        Live(TimeSpan.FromMinutes(1));
        // While the player leads, nobody answers for them: the applicant still waits after a
        // minute.
        Assert.Null(Own.Member(applicant));
        Assert.Equal(EResultCS.Success, HandOverTo(Own.Members.First(one => one.CharacterId != Player.CharacterId)));
        Live(TimeSpan.FromMinutes(1));
        Assert.NotNull(Own.Member(applicant));
    }

    [Fact]
    public void Nobody_is_asked_to_fund_what_the_alliance_knows_already()
    {
        var running = AllianceResearchFeature.RunningOf(Own)!;
        var id = _realm.Tables.AllianceResearch.GetDataNodeByIndex(running.templateId)!.Id;
        // Puts the research one level below its highest: with 10 rows for it, the level becomes 9,
        // and the command that follows completes the last one.
        running.level = (byte)(_realm.Tables.AllianceResearchLevel.DataList.Count(row => row.ResearchId == id) - 1);
        Own.RecommendedResearch = running.templateId;
        _client.Command("AllianceResearchFinish");
        // Nothing is recommended when the value is 0.
        Assert.Equal(0, Own.RecommendedResearch);
    }

    [Fact]
    public void An_alliance_may_change_the_case_of_its_own_letters()
    {
        Found();
        // Both requests differ from the alliance's own initial and name in case alone, so a
        // comparison that counted the alliance itself would call them taken.
        Assert.Equal(
            EResultCS.Success,
            Ask<SC_ALLIANCE_MODIFY_INITIAL_REQUEST>(new CS_ALLIANCE_MODIFY_INITIAL_REQUEST { allianceInitial = "Tea" })
        );
        Assert.Equal(EResultCS.Success, Ask<SC_ALLIANCE_NAME_CHECK>(new CS_ALLIANCE_NAME_CHECK { allianceName = "TeaPots" }));
        Assert.Equal("Tea", Own.Initial);
    }
}
