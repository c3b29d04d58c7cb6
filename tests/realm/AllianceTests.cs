/*
 * Connects two or three clients to one realm and checks what each sees of the other's alliance
 * actions, and what outlasts a lost connection or a restart. A test opens the realm with Open,
 * logs in its clients and lets one of them found the alliance; Ask then serves where the result
 * alone matters. Messages on different connections have no fixed order, so a test awaits the
 * notice on one client before it lets that client act on it. All realms of a test share one file,
 * which is how a second Open finds the state of the first.
 */
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests an alliance of two players, each with a connection of their own.</summary>
[Collection(nameof(RealmHost))]
public sealed class AllianceTests : IDisposable
{
    /// <summary>
    /// A folder for each test, so that no realm finds the state of another test.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("alliance").FullName;
    private readonly RealmFaults _faults = new();

    public void Dispose()
    {
        // The realms are closed by then, as each test disposes its own before it ends; the file
        // can thus be deleted.
        Directory.Delete(_folder, recursive: true);
        _faults.ThrowIfAny();
    }

    private RealmHost Open() =>
        new(
            new RealmOptions
            {
                Clock = new HeldClock(),
                Log = _ => { },
                Failed = _faults.Add,
                KeepFile = Path.Combine(_folder, "realm.db"),
            }
        );

    /// <summary>
    /// Always asks for approval, so that joining takes an application and a decision.
    /// </summary>
    private static CS_ALLIANCE_CREATE_REQUEST Founding(string initial, string name) =>
        new()
        {
            allianceInitial = initial,
            allianceName = name,
            symbol = new() { mainColorTId = 3 },
            joinType = EAllianceJoinType.Approval,
            notice = "Tea at five.",
        };

    private static EResultCS Ask<T>(Client client, OBase.Network.INetworkSerializable request)
        where T : OBase.Network.INetworkSerializable, IHasResult
    {
        client.Send(request);
        return client.Await<T>().Result;
    }

    [Fact]
    public void A_second_character_applies_is_accepted_is_helped_and_is_removed()
    {
        using var realm = Open();
        using var leader = Client.Login(realm, 7);
        using var second = Client.Login(realm, 8);
        var secondId = realm.PlayerOf(8)!.CharacterId;
        leader.Send(Founding("TEA", "Teapots"));
        var id = leader.Await<SC_ALLIANCE_BASE_DATA>().allianceId;

        // The request names no join type, so it carries the enum's default, which does not match
        // the Approval of the alliance. The same request with the right type is accepted next.
        Assert.Equal(
            EResultCS.FailedAllianceJoinConditionChanged,
            Ask<SC_ALLIANCE_MEMBER_JOIN_REQUEST>(second, new CS_ALLIANCE_MEMBER_JOIN_REQUEST { allianceId = id })
        );
        second.Send(new CS_ALLIANCE_MEMBER_JOIN_REQUEST { allianceId = id, joinType = EAllianceJoinType.Approval });
        // The leader may accept only after the application has arrived, and this notice is the
        // sign of it.
        leader.Await<SC_ALLIANCE_APPLICANT_ADD_NOTIFY>();
        leader.Send(new CS_ALLIANCE_APPLICANT_ACCEPT_REQUEST { applicantId = secondId });
        Assert.Equal(2, second.Await<SC_ALLIANCE_DETAIL_DATA>().data.members.Count);

        // The new member has no say in the alliance, while the leader has all of it but cannot
        // simply leave.
        Assert.Equal(EResultCS.FailedAllianceAuthority, Ask<SC_ALLIANCE_DESTROY_REQUEST>(second, new CS_ALLIANCE_DESTROY_REQUEST()));
        Assert.Equal(
            EResultCS.FailedAllianceAuthority,
            Ask<SC_ALLIANCE_MODIFY_NOTICE_REQUEST>(second, new CS_ALLIANCE_MODIFY_NOTICE_REQUEST { notice = "Mine" })
        );
        Assert.Equal(
            EResultCS.FailedAllianceLeaderCannotLeave,
            Ask<SC_ALLIANCE_MEMBER_LEAVE_REQUEST>(leader, new CS_ALLIANCE_MEMBER_LEAVE_REQUEST())
        );

        // Renaming uses up an item, which the player must have first.
        second.Command("ItemCreate", "Material_ChangeNickname 1");
        Assert.Equal(EResultCS.Success, Ask<SC_CHANGE_NICKNAME>(second, new CS_CHANGE_NICKNAME { name = "Kettle" }));
        SC_ALLIANCE_MEMBER_UPDATE news;
        // The leader may have older updates about members waiting, so they are read until the one
        // with the new name turns up.
        do news = leader.Await<SC_ALLIANCE_MEMBER_UPDATE>();
        while (news.allianceMemberData.name != "Kettle");

        var templeRow = realm.Tables.BuildingBasic.GetDataNode(EBuildingType.Temple)!.TemplateId;
        second.Send(new CS_BUILDING_UPGRADE { objectId = second.Buildings.Single(one => one.templateId == templeRow).objectId });
        // The upgrade shows up as a job, whose id is needed to ask for help and, later, to call it
        // off.
        var job = second.Await<SC_CHANGE_TIME_JOB_DATA>().added[0];
        Assert.Equal(
            EResultCS.Success,
            Ask<SC_ALLIANCE_SUPPORT_REGISTER>(second, new CS_ALLIANCE_SUPPORT_REGISTER { jobObjectId = job.jobObjectId })
        );
        leader.Await<SC_ALLIANCE_SUPPORT_ADD>();
        leader.Send(new CS_ALLIANCE_SUPPORT_JOIN());
        // One helper takes off 30 at most, and never more than the work needs: with a need of 20,
        // it would be 20.
        Assert.Equal(Math.Min(30, job.needTime), second.Await<SC_CHANGE_TIME_JOB_DATA>().updated[0].supportReduceTime);
        Assert.Equal(10, leader.Await<SC_INDIVIDUALCREDIT_DAILY_ACHIEVE_INFO>().dailyAchieveInfos[0].amount);
        // When the work is called off, the request for help with it goes, too.
        second.Send(new CS_TIME_JOB_CANCEL { data = [job.jobObjectId] });
        leader.Await<SC_ALLIANCE_SUPPORT_DELETE>();

        leader.Send(new CS_ALLIANCE_MEMBER_KICK_REQUEST { characterId = secondId });
        second.Await<SC_ALLIANCE_MEMBER_KICKED_NOTIFY>();
        // The removed player gets both the notice of the removal and the message of the departure;
        // after them, the player counts as having no alliance.
        Assert.Equal(secondId, second.Await<SC_ALLIANCE_MEMBER_LEAVE>().characterId);
        Assert.Equal(EResultCS.FailedAllianceNotJoined, Ask<SC_ALLIANCE_SUPPORT_JOIN>(second, new CS_ALLIANCE_SUPPORT_JOIN()));
    }

    [Fact]
    public void Every_member_sees_who_applies_and_officers_decide()
    {
        using var realm = Open();
        using var leader = Client.Login(realm, 7);
        using var member = Client.Login(realm, 8);
        using var guest = Client.Login(realm, 9);
        leader.Send(Founding("TEA", "Teapots"));
        // One request serves both who apply, since it names the alliance and not the applicant.
        var knock = new CS_ALLIANCE_MEMBER_JOIN_REQUEST
        {
            allianceId = leader.Await<SC_ALLIANCE_BASE_DATA>().allianceId,
            joinType = EAllianceJoinType.Approval,
        };
        Assert.Equal(EResultCS.Success, Ask<SC_ALLIANCE_MEMBER_JOIN_REQUEST>(member, knock));
        leader.Send(new CS_ALLIANCE_APPLICANT_ACCEPT_REQUEST { applicantId = realm.PlayerOf(8)!.CharacterId });
        // The member must be in before the guest knocks, so that the list below holds the guest
        // alone.
        member.Await<SC_ALLIANCE_DETAIL_DATA>();
        Assert.Equal(EResultCS.Success, Ask<SC_ALLIANCE_MEMBER_JOIN_REQUEST>(guest, knock));

        member.Send(new CS_ALLIANCE_APPLICANT_LIST_REQUEST());
        var applicant = member.Await<SC_ALLIANCE_APPLICANT_LIST_REQUEST>().applicants.Single().applicantId;
        Assert.Equal(realm.PlayerOf(9)!.CharacterId, applicant);
        // An ordinary member may read the list, but not decide on it.
        Assert.Equal(
            EResultCS.FailedAllianceAuthority,
            Ask<SC_ALLIANCE_APPLICANT_ACCEPT_REQUEST>(member, new CS_ALLIANCE_APPLICANT_ACCEPT_REQUEST { applicantId = applicant })
        );
    }

    [Fact]
    public void A_leader_hears_at_the_login_of_who_has_applied_meanwhile()
    {
        using var realm = Open();
        using var second = Client.Login(realm, 8);
        long id;
        // The leader's connection ends with this block while the realm runs on, so the application
        // below meets a leader who is away.
        using (var leader = Client.Login(realm, 7))
        {
            leader.Send(Founding("TEA", "Teapots"));
            id = leader.Await<SC_ALLIANCE_BASE_DATA>().allianceId;
        }
        Assert.Equal(
            EResultCS.Success,
            Ask<SC_ALLIANCE_MEMBER_JOIN_REQUEST>(
                second,
                new CS_ALLIANCE_MEMBER_JOIN_REQUEST { allianceId = id, joinType = EAllianceJoinType.Approval }
            )
        );
        using var back = Client.Enter(7, Client.Ask(realm.GatewayPort, 7));
        // The notice must come from the login alone, as this client has asked for nothing.
        back.Await<SC_ALLIANCE_APPLICANT_ADD_NOTIFY>();
    }

    [Fact]
    public void An_alliance_is_there_after_a_restart_and_bad_names_cost_nothing()
    {
        (string Initial, string Name, EResultCS Verdict)[] attempts =
        [
            ("ktl", "Teapots", EResultCS.FailedAllianceInitialDuplicated),
            ("T A", "Teapots", EResultCS.FailedInvalidAllianceInitial),
            ("TEA", "kettle guard", EResultCS.FailedAllianceNameDuplicated),
            ("TEA", "Tea\npots", EResultCS.FailedInvalidAllianceName),
            ("TEA", "Stupid pots", EResultCS.FailedBanWord),
            ("TEA", "Teapots", EResultCS.Success),
        ];
        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            // The refused attempts come first, because the last one puts the player into an
            // alliance. "ktl" and "kettle guard" are refused although they are in lower case, so
            // case does not make a name new.
            foreach (var (initial, name, verdict) in attempts)
                Assert.Equal(verdict, Ask<SC_ALLIANCE_CREATE_REQUEST>(client, Founding(initial, name)));
            // Puts something into the store and, next, into the gifts, so that the restart has
            // more to bring back than the name.
            Assert.Equal(
                EResultCS.Success,
                Ask<SC_ALLIANCE_STORE_GOODS_STOCK>(client, new CS_ALLIANCE_STORE_GOODS_STOCK { templateId = 2, amount = 3 })
            );
            client.Command("AllianceGift", "1 2");
        }

        // The first realm is closed by now, so all that is read here comes from the file.
        using var again = Open();
        var player = again.PlayerOf(7)!;
        var alliance = again.Alliances.Of(player)!;
        Assert.Equal(
            ("Teapots", 3, player.CharacterId, 3),
            (alliance.Name, alliance.Symbol.mainColorTId, alliance.LeaderId, alliance.Goods[2])
        );
        // The gems left show that the five refusals were free of charge; the second number is that
        // of the gifts made before the restart.
        Assert.Equal((200, 2), (player.Part<Wallet>().Currencies[ECurrencyType.Gem_Free], player.Part<AllianceShare>().Gifts.Count));
        // The alliance that was there from the start must not appear a second time after loading.
        Assert.Single(again.Alliances.All, one => one.Initial == "KTL");
    }
}
