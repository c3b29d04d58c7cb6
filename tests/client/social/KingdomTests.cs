/*
 * Covers what reaches beyond the player's own city: kingdom titles, a second character, visits to
 * other worlds, passes and the season. The constructor enters the grown city before each test.
 * Creating or changing a character and moving to or from the battlefield start the client again,
 * and `EnterAnew` has to follow before the new state is read. `Cheat` sets titles and the season's
 * state, while other requests go through the windows or straight to the server.
 */
using ClientNetwork;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests titles, further characters, visits to other worlds, and the season of wars.</summary>
public class KingdomTests : BootTest
{
    /// <summary>
    /// The titles' ids, as they go to the server in `templateId`. The cases below use 0 where there
    /// is no title.
    /// </summary>
    private const int King = 1;
    private const int Marshal = 2;
    private const int Chancellor = 3;
    private const int Builder = 4;

    public KingdomTests()
    {
        StartGame();
        StartRealm();
        Enter();
    }

    protected override bool Grown => true;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;
    private static KingdomTitleManager Titles => KingdomTitleManager.Instance;

    [Fact]
    public void Authority_follows_the_sheet()
    {
        (int Own, int Other, bool May)[] cases =
        [
            (0, 0, false),
            (Builder, 0, false),
            (King, 0, true),
            (King, Marshal, true),
            (King, King, false),
            (Marshal, Chancellor, false),
            (Marshal, Builder, true),
        ];
        // Authority depends on both titles. A king may replace a marshal but no other king, and a
        // marshal may replace a builder but no chancellor.
        Assert.All(cases, one => Assert.Equal(one.May, KingdomTitleManager.CanAppointTitle(one.Own, one.Other)));
        Assert.Equal(["category2", "category3"], KingdomTitleManager.GetAppointDatasFromCategory(Marshal));
    }

    [Fact]
    public void A_seat_of_the_council_takes_a_boost_from_the_king_and_cannot_be_given_again_at_once()
    {
        var neighbour = Realm!.People.Neighbours[^1].CharacterId;
        // Without a title of one's own, the server refuses. The cheat below then makes the player
        // king, and the same request succeeds.
        Assert.Equal(EResultCS.FailedKingdomTitleNotUserAuthority, Appoint(Chancellor, neighbour));
        var training = StatManager.Instance.GetStatFloatValue("SpeedUp_Training");
        Cheat("KingdomTitle", "King");
        Assert.Equal(training + 10, StatManager.Instance.GetStatFloatValue("SpeedUp_Training"));

        Assert.Equal(EResultCS.Success, Appoint(Chancellor, neighbour));
        // The occupied seat takes away the king's boost of 10, so the value is back where it was
        // before the title.
        Assert.Equal((1, training), (Titles.KingdomTitleK1AppointCount, StatManager.Instance.GetStatFloatValue("SpeedUp_Training")));

        var seat = KingdomTitleManager.GetKingdomTitleData(Chancellor)!;
        var removal = KingdomTitleManager.RequestRemove(seat, neighbour);
        Until(() => removal.IsCompleted);
        Runtime.Run(0.5, 0.05);
        Assert.Null(Titles.GetHolder(seat));
        // The wait is checked with a margin, since a few seconds have gone by since the
        // appointment.
        Assert.True(Titles.GetRemainAppointTime(seat) > TimeSpan.FromHours(23));
        Assert.Equal(EResultCS.FailedKingdomTitleAppointCoolTime, Appoint(Chancellor, neighbour));
        // The boost returns as soon as the seat is empty, even though the wait still keeps the
        // king from filling it.
        Assert.Equal(training + 10, StatManager.Instance.GetStatFloatValue("SpeedUp_Training"));
        Assert.Equal("", Errors());
    }

    /// <summary>
    /// World 1 is the one where the first character lives and 20 is another, so both kinds of
    /// choice are tried.
    /// </summary>
    [Theory, InlineData(1), InlineData(20)]
    public void A_second_character_begins_in_the_chosen_world_and_the_first_is_still_there(int world)
    {
        var first = Me.CharacterId;
        CharacterLogin.Create(world);
        EnterAnew();
        Assert.NotEqual(first, Me.CharacterId);
        Assert.Equal((world, 2), (Me.ServerId, Me.AccountCharacterDatas.Count));

        UIManager.Instance.OpenPopupAsync("UICharacterManagementPopup");
        Until(() => Told == "UICharacterManagementPopup");
        Runtime.Run(0.4, 0.05);
        // The second row belongs to the first character. Tapping it and confirming brings the
        // player back to world 1, whichever world the new character chose.
        Fingers.Tap(Seen("characters")!.Find<UIScrollListView>()!.VisibleRows[1].Root);
        Press("button1");
        EnterAnew();
        Assert.Equal((1, first), (Me.ServerId, Me.CharacterId));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_place_in_another_world_begins_a_visit_unless_that_world_lies_in_fog()
    {
        var worlds = SocialServerManager.Instance;
        var place = new System.Numerics.Vector2(4200, 3700);
        WorldTravel.GoTo(20, place, CameraActionTargetType.PositionInMail);
        // Nothing is expected to happen, so there is nothing to wait for. The game runs for a
        // second and must still be in world 1.
        Runtime.Run(1, 0.05);
        Assert.Equal(1, worlds.CurrentWorldId.Value);

        WorldTravel.GoTo(5, place, CameraActionTargetType.PositionInMail);
        Until(() => SceneId == "HUDVisit" && System.Numerics.Vector2.Distance(CameraManager.Instance.ViewPointOnField, place) < 1);
        // A visit changes the world that is shown but not the one the player belongs to.
        Assert.Equal((5, 1), (worlds.CurrentWorldId.Value, Me.ServerId));
        // A letter to a player of another world is not possible: the own kingdom would deliver it to somebody else.
        Assert.Null(UISendMailPopupBase.Open(new MailUserInfo { socialId = 5 }).Result);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_pass_leads_to_its_place_and_an_unknown_one_nowhere()
    {
        var pass = FieldMapResource.GetStaticSpotGroupNode(EFieldObjectType.Pass)!.SpotDataList[0];
        // No pass has the id -1. The tooltip still opens, but without the button that leads to a
        // place.
        UITooltipPassInfo.Show(Seen("settings")!, Me.ServerId, 1, -1);
        Until(() => Seen("ToolTipPass") is not null);
        Assert.Null(Seen("goOn"));
        UITooltip.CloseAllTooltip();
        // Lets the first tooltip disappear, so that `goOn` is looked for in the second one.
        Runtime.Run(0.5, 0.05);

        UITooltipPassInfo.Show(Seen("settings")!, Me.ServerId, 1, pass.TemplateId);
        Press("goOn");
        Until(() => System.Numerics.Vector2.Distance(CameraManager.Instance.ViewPointOnField, new(pass.Position.X, pass.Position.Y)) < 1);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_season_takes_a_ticket_and_sends_everybody_home_at_its_end()
    {
        Cheat("SeasonState", "Open");
        // The announcement's badge stays until the player taps the button.
        Until(() => SVSInfoManager.Instance is { State: ESeasonState.Open, ChangedStandby: true });
        Press("season");
        // Tapping the button counts as having seen the announcement and clears its badge.
        Assert.False(SVSInfoManager.Instance.ChangedStandby);
        Press("goToWar");
        Press("payTicket");
        EnterAnew();
        // The player is now on the battlefield but still belongs to kingdom 1, and the only ticket
        // has been used up.
        Assert.Equal(
            (true, 1, 0),
            (Me.InSvSServer(), Me.ServerOriginId, InventoryManager.Instance.GetItemHaveAmount("Material_SeasonTicket"))
        );
        // Players whose land is in another part of the map can attack the citadel from the first minute on.
        InRealm(player =>
        {
            var citadel = Realm!.Feature<global::Realm.MapFeature>().Objects.OfType<LokiSanctuaryObjectData>().Single();
            Assert.Equal(EResultCS.Success, Realm.Feature<global::Realm.SiegeFeature>().CheckAttack(player, citadel));
        });
        var notices = MailManager.Instance.GetMailsOfCategory(EMailCategory.System);
        Assert.NotEmpty(notices.FindMailGroupsOfContentType(EMailContentsType.SvSPassOpenedReadyNotice));
        // The passes nearest to the players open after an hour.
        InRealm(_ => Realm!.Skip(TimeSpan.FromMinutes(61)));
        Until(() => notices.FindMailGroupsOfContentType(EMailContentsType.SvSPassOpenedNotice).Count > 0);

        // Links may name the player's kingdom or the battlefield. Both lead to the map that the player is on, during the season and after
        // it.
        var battlefield = Me.ServerId;
        GoTo(Me.ServerOriginId);
        // Ending the season moves the player home without a tap, so the game has to be entered
        // again.
        Cheat("SeasonState", "None");
        EnterAnew();
        Assert.False(Me.InSvSServer());
        Assert.Null(Seen("season"));
        GoTo(battlefield);

        void GoTo(int world)
        {
            var place = new System.Numerics.Vector2(4200, 3700);
            WorldTravel.GoTo(world, place, CameraActionTargetType.PositionInMail);
            Until(() => System.Numerics.Vector2.Distance(CameraManager.Instance.ViewPointOnField, place) < 1);
            // The view must reach the place on the player's own map, not by way of a visit to
            // another world.
            Assert.Equal(SocialServerManager.ESocialState.World, SocialServerManager.Instance.SocialState);
        }
    }

    [Fact]
    public void A_season_that_has_closed_lets_players_home_but_nobody_in()
    {
        Cheat("SeasonState", "Open");
        Press("season");
        Press("goToWar");
        Press("payTicket");
        EnterAnew();
        // The season closes while the player is on the battlefield. The run after it gives the
        // client time to hear of it.
        Cheat("SeasonState", "Close");
        Runtime.Run(8, 0.1);
        Press("season");
        Press("goHome");
        Press("button1");
        EnterAnew();
        Runtime.Run(8, 0.1);
        Assert.False(Me.InSvSServer());
        Press("season");
        Press("goToWar");
        // Going home was allowed, but the same way in now ends in a window that refuses the entry.
        Until(() => Told == "UITeleportSvSEnterFailedPopup");
        Assert.Equal("", Errors());
    }

    private void EnterAnew()
    {
        // Waits until the old scene is gone. `Enter` could otherwise be satisfied by the scene
        // that is just being left.
        Until(() => SceneId == "");
        Enter();
    }

    private EResultCS Appoint(int title, long characterId)
    {
        // Sends the request without any window. With `handlesErrors`, a refusal comes back as a
        // result that the test can compare.
        var reply = NetworkManager.Instance.Send<SC_KINGDOMTITLE_UPDATE_TIER>(
            new CS_KINGDOMTITLE_UPDATE_TIER { templateId = title, characterDbId = characterId },
            handlesErrors: true
        );
        // The reply arrives only while the game runs, which `Until` sees to. `Result` is read
        // after that.
        Until(() => reply.IsCompleted);
        return reply.Result!.result;
    }
}
