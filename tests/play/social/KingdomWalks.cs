/*
 * Plays the king and the traveller: titles at court, a visit to another kingdom, the season's
 * battlefield, and the way to a new character. Cheats supply the crown and the state of the
 * season; the rest happens through presses and taps on the map. After each change of world Arrive
 * waits for the main scene again, since nothing can be tapped while scenes change. LookAsGuest,
 * SpotOf and Card find the things that the walks tap.
 */
using System.Numerics;
using ClientNetwork;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

public sealed class KingdomWalks : SocialWalk
{
    [Fact]
    public void The_king_looks_at_his_court_and_appoints_a_neighbour()
    {
        // A panel that is open at the coronation gets its button.
        TapOnMap<FieldObjectCity>(Me.CityPosition, one => !one.IsMyCity && one.KingdomTitleTemplateId == 0);
        // First without the button, then with it: the panel stays open while the crown arrives, so
        // it has to refresh itself.
        Assert.Null(Seen("appoint"));
        Cheat("KingdomTitle", "King");
        Until(() => Seen("appoint") is not null);
        CloseAll();

        TapOnMap<FieldObjectLokiSanctuary>(SpotOf(EFieldObjectType.LokiSanctuary), _ => true);
        Look("throne", "sanctuary");
        Press("throne");
        Look("UILokiSanctuaryPopup", "throne");
        Press("kings");
        Look("UIKingHistoryPopup", "kings");
        Press("close");
        Wait(0.5);
        Press("titles");
        Until(() => Seen("TitleCard") is not null);
        Wait(0.4);
        // Taps the portrait inside the Marshal's card, not the card, to reach the holder. The
        // Chancellor's card is later tapped as a whole.
        Tap(Card("Marshal").FindBelow<UIUserThumbnailWidget>()!.Owner.MakeRect().OnScreen.Centre);
        Look("holderRemove", "titles");
        CloseAll();

        // The city is kept, because its title is checked after the appointment and the same city
        // is opened again.
        var city = TapOnMap<FieldObjectCity>(Me.CityPosition, one => !one.IsMyCity && one.KingdomTitleTemplateId == 0);
        Press("appoint");
        Until(() => Seen("TitleCard") is not null);
        Wait(0.4);
        Tap(PlaceOf(Card("Chancellor")));
        Look("pay", "appoint");
        Press("pay");
        Look("UIKingdomTitleAppointConfirm", "confirm");
        Press("button2");
        // Both must hold: the city has a title, and the window is gone, so that the next tap
        // reaches the map.
        Until(() => city.KingdomTitleTemplateId > 0 && Seen("UIKingdomTitleAppointPopup") is null);
        // Other cities may stand close by, so the predicate accepts this one alone.
        TapOnMap<FieldObjectCity>(city.GetWorldPosition(), one => one == city);
        Press("titles");
        Look("title1", "appointed");
    }

    [Fact]
    public void The_player_visits_another_kingdom_and_comes_home()
    {
        // The button to the worlds is pressed from far above the map, so the camera is raised
        // first.
        CameraManager.Instance.Zoom(4000, 0).Forget();
        Runtime.Run(1, 0.1);
        Press("worlds");
        Look("WorldCell", "worlds");
        Tap(new Vector2(640, 520));
        Look("UIWorldDetailInfoPopup", "world");
        Press("visit");
        Until(() => Seen("HUDVisit") is not null);
        Runtime.Run(6, 0.1);
        TapOnMap<FieldObjectCity>(new Vector2(4000, 3600), _ => true);
        Look("visit", "guest");
        // A guest may look at things but not share them, so the button must be missing from the
        // panel.
        Assert.Null(Seen("share"));
        LookAsGuest<FieldObjectGatherable>(new Vector2(4000, 3600));
        LookAsGuest<FieldObjectNpcTroop>(new Vector2(4000, 3600));
        LookAsGuest<FieldObjectLokiSanctuary>(SpotOf(EFieldObjectType.LokiSanctuary));
        LookAsGuest<FieldObjectPass>(SpotOf(EFieldObjectType.Pass));
        LookAsGuest<FieldObjectAllianceResource>(SpotOf(EFieldObjectType.AllianceResourceObject));
        Press("home");
        Arrive();
        // Coming home must also return the connection's state to the player's own world, not only
        // the picture.
        Assert.Equal(SocialServerManager.ESocialState.World, SocialServerManager.Instance.SocialState);
    }

    [Fact]
    public void The_king_enters_the_season_and_chooses_a_colour()
    {
        Cheat("KingdomTitle", "King");
        Look("season", "announced");
        Press("season");
        Look("UISvSEveCountdownPopup", "countdown");
        Cheat("SeasonState", "Open");
        // The countdown has to close by itself once the season opens. Only then does the same
        // button lead to the gate.
        Until(() => Seen("UISvSEveCountdownPopup") is null);
        Press("season");
        Look("SvSStartScene", "gate");
        Press("goToWar");
        Look("SeasonMinimap", "ticket");
        Press("payTicket");
        // Being in the game is not enough, as that was true before the journey. The player must
        // also be on the season's server.
        Until(() => GameStarter.IsInGame && Me.InSvSServer());
        Arrive();
        Runtime.Run(6, 0.1);
        Look("DefaultScene", "battlefield");
        Press("season");
        Until(() => Seen("goHome") is not null);
        Wait(0.5);
        Press("rightWays/SeasonSceneButton");
        Look("paint", "colours");
        Press("paint");
        Until(() => Seen("SeasonSwatch") is not null);
        Wait(0.4);
        Press("SeasonSwatch");
        Look("choose", "palette");
        Press("choose");
        // The walk ends when the choice is recorded for the player's original server, not when the
        // window closes.
        Until(() => SVSInfoManager.Instance.IsSvsServerColorSettingFinished(Me.ServerOriginId));
    }

    [Fact]
    public void The_settings_lead_to_the_characters_and_the_worlds_for_a_new_one()
    {
        Press("settings");
        Until(() => Seen("characters") is not null);
        Wait(0.4);
        Press("characters");
        Look("CharacterRow", "characters");
        Press("newCharacter");
        Look("CharacterWorldRow", "new-character");
    }

    /// <summary>
    /// Opens the nearest thing of the type as a visitor and checks that its panel offers no buttons
    /// for action. The type's name goes into the picture's name, as in guest-FieldObjectPass. What
    /// was open is closed first, or it could catch the tap.
    /// </summary>
    private void LookAsGuest<T>(Vector2 around)
        where T : FieldObjectCommon
    {
        CloseAll();
        TapOnMap<T>(around, _ => true);
        Look("visit", $"guest-{typeof(T).Name}");
        Assert.Null(Seen("buttons"));
    }

    /// <summary>
    /// Takes the first spot in the map's static data, so the kind must have at least one there.
    /// </summary>
    private static Vector2 SpotOf(EFieldObjectType kind)
    {
        var spot = FieldMapResource.GetStaticSpotGroupNode(kind)!.SpotDataList[0].Position;
        return new(spot.X, spot.Y);
    }

    /// <summary>
    /// Finds a title's card by its id in the popup on top. The popup must be open and its cards
    /// filled, hence the waits for TitleCard before each call.
    /// </summary>
    private static SceneObject Card(string title) =>
        UIManager.Instance.GetLastOpenedPopup()!.FindAllBelow<UIKingdomTitleNode>().Find(card => card.Data?.Id == title)!.Owner;
}
