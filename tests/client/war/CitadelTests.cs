/*
 * Plays the citadel war with a running realm and a client that is logged in to it. The constructor
 * opens the season, sends the player to the war and logs in again there, so the tests begin on the
 * war's map. They then change the realm directly through InRealm or by cheats, and wait with Until
 * for the client to catch up, because the two sides do not change in the same step. What is
 * checked is the client's card, troop colours and building preview, and the state of the citadel
 * in the realm.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the war for the citadel, and what the card with the next aim proposes during it.</summary>
public sealed class CitadelTests : BootTest
{
    public CitadelTests()
    {
        StartGame();
        StartRealm();
        Enter();
        Cheat("SeasonState", "Open");
        Press("season");
        Press("goToWar");
        Press("payTicket");
        // Paying the ticket takes the player out of the scene. The second login may begin only
        // when that has happened.
        Until(() => SceneId == "");
        Enter();
    }

    protected override bool Grown => true;

    private global::Realm.ConquestFeature Conquests => Realm!.Feature<global::Realm.ConquestFeature>();
    /// <summary>
    /// Looked up anew at each use. Single throws if the map has no citadel or more than one.
    /// </summary>
    private global::Realm.Conquest Citadel => Conquests.All.Single(static one => one.Kind == EFieldObjectType.LokiSanctuary);

    // Whether the card with the next aim shows this text. Compares only the part before the first name that is filled in.
    private bool Aims(string textId) =>
        Seen("NextAim") is { } card
        && StringTable.GetUIString(textId) is { } text
        && card.FindAllBelow<Label>().Exists(label => label.Text.StartsWith(text.Split('{')[0]));

    [Fact]
    public void Who_takes_the_citadel_has_to_hold_it_and_the_city_knows_it_too()
    {
        Until(() => Aims("NextAim_War"));
        Assert.NotNull(Seen("Story") ?? Seen("SmallStory"));
        InRealm(player => Conquests.Take(Citadel, Realm!.Alliances.Of(player)!.Id));
        Until(() => Aims("NextAim_Hold"));
        // Kept before the player leaves, because the same alliance is needed for joining again.
        // Only the membership changes in these steps, the citadel is not taken anew, and still the
        // card has to switch both ways.
        var holder = Realm!.Alliances.Find(Citadel.AllianceId)!;
        InRealm(player => Realm.Alliances.Leave(holder, player.CharacterId));
        Until(() => Aims("NextAim_War"));
        InRealm(player => Realm.Alliances.Join(holder, player.CharacterId));
        Until(() => Aims("NextAim_Hold"));
        Assert.Equal(EOccupiedBuildingState.Closed, Citadel.State);
        Runtime.Run(600, 0.5);
        Assert.Equal(EOccupiedBuildingState.Opened, Citadel.State);

        Cheat("NeighbourWar", "Storm");
        Cheat("NeighbourWar", "AllyRally");
        Until(() => Aims("NextAim_Rally"));
        // The last alliance of the list has to be another one than the player's, or IsOurs would
        // never turn false.
        InRealm(_ => Conquests.Take(Citadel, Realm!.Alliances.All[^1].Id));
        Until(() => !CitadelManager.Instance.IsOurs);
        Cheat("RallyMoveStart");
        Until(() => Aims("NextAim_War"));

        // After the war, the card no longer proposes the citadel to a player who is still there.
        Cheat("SeasonState", "Close");
        Until(() => !Aims("NextAim_War"));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Who_has_stormed_the_citadel_in_vain_leaves_in_the_colour_of_the_fight()
    {
        InRealm(player => Conquests.Take(Citadel, Realm!.Alliances.Of(player)!.Id));
        Runtime.Run(600, 0.5);
        Cheat("NeighbourWar", "Reinforce");
        Runtime.Run(120, 0.5);
        Cheat("NeighbourWar", "Storm");
        var place = Realm!.Feature<global::Realm.MapFeature>().Find(Citadel.ObjectId)!.position;
        CameraManager.Instance.DistanceFromViewPoint = 330;
        CameraManager.Instance.SetViewPointOnField(new Vector2(place.X, place.Y), teleport: true);
        Troop? attacker = null;
        Until(
            () =>
            {
                // A troop counts as attacker only while its battle target is the citadel, so
                // troops that merely pass are left out. The search goes through the client's
                // views, which is why the camera was moved there first.
                attacker = FieldObjectManager
                    .Instance.Views.OfType<Troop>()
                    .FirstOrDefault(one => one.TroopObjectData?.BattleTargetObjectId == Citadel.ObjectId);
                return attacker is not null;
            },
            60
        );
        // Taken while the troop still fights, to be compared with its colour once it is beaten and
        // in its DeathMove.
        var color = attacker!.CampColor;
        Until(() => attacker.TroopObjectData is { CurrentMoveState: EMoveState.DeathMove }, 120);
        Assert.Equal(color, attacker.CampColor);
    }

    [Fact]
    public void The_alliance_that_holds_the_citadel_can_plant_a_war_flag_beside_it_but_not_at_home()
    {
        InRealm(player => Conquests.Take(Citadel, Realm!.Alliances.Of(player)!.Id));
        Until(() => CitadelManager.Instance.IsOurs);
        var flag = DataContext.Tables.AllianceBuilding.DataList.First(static row =>
            row.BuildingType == EAllianceBuildingType.AllianceFlagSvS
        )!;
        FieldObjectConstructionManager.Instance.EnterAllianceBuildingConstructionMode(flag.TemplateId).Forget();
        // The preview has to find a place with no reason against it by itself. Moving it onto the
        // alliance's first building must then give OffLimitArea.
        Until(() => FieldObjectConstructionManager.Instance.TemporaryAllianceBuilding is { Reason: 0 });
        var preview = FieldObjectConstructionManager.Instance.TemporaryAllianceBuilding!;
        preview.OnMove(AllianceManager.Instance.AllBuildings[0].position, default);
        Assert.Equal(EConstructUnavailableReason.OffLimitArea, preview.Reason);
    }
}
