/*
 * Plays whole scout trips against a realm, partly through taps and buttons and partly through
 * direct requests. TapGround and PressWhenSeen do the player's part, InRealm reads or changes the
 * server's side, and Until lets the game run until a state is reached. Trips across the map get
 * MaxTripSeconds, since they take longer than the usual wait. The states have to be awaited in the
 * order in which a scout passes through them.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests scouts in the whole game: how they are sent out, explore the fog, spy and come home.</summary>
public sealed class ScoutTests : BootTest
{
    private const double MaxTripSeconds = 400;

    public ScoutTests()
    {
        StartGame();
        StartRealm();
        Enter();
    }

    protected override bool Grown => true;

    private static ScoutManager Scouts => ScoutManager.Instance;
    private static FogManager Fog => FogManager.Instance;
    private static Vector2 Home => MyCharacterContextManager.Instance.CityPosition;
    /// <summary>
    /// Searched anew on each access, so the answer moves on once a block is uncovered. A test that
    /// needs the same place again has to keep it. Without any fog left the access throws.
    /// </summary>
    private static Vector2 NearestFog => FogData.CentreOf(Fog.FogData.FindNearestFogIndex(Home, new HashSet<Vector2Int>())!.Value);

    private void TapGround(Vector2 place)
    {
        CameraManager.Instance.DistanceFromViewPoint = 1500;
        CameraManager.Instance.SetViewPointOnField(place, teleport: true);
        // The camera must have arrived before the place is turned into a point on the screen, or
        // the tap would land elsewhere.
        Runtime.Run(1, 1 / 30d);
        Fingers.Tap(CameraManager.Instance.FieldToScreenPoint(new Vector3(place, 0)));
        Runtime.Run(1, 1 / 30d);
    }

    private void PressWhenSeen(string button)
    {
        Until(() => Seen(button) is not null);
        // A button can be seen a little before it is ready to be pressed.
        Runtime.Run(0.5, 1 / 30d);
        Press(button);
    }

    [Fact]
    public void A_tap_on_fog_sends_a_scout_that_uncovers_the_block_waits_and_comes_home()
    {
        var place = NearestFog;
        var scout = Scouts.Scouts[0];
        // Makes the scout wait at its target, so that the test can observe that state and call it
        // home itself.
        ScoutManager.WillBeWaitAfterScout = true;
        TapGround(place);
        // Kept now, because sending the scout clears the selection.
        var block = Fog.SelectedData!;
        PressWhenSeen("explore");
        PressWhenSeen("send");
        Until(() => scout.State == EScoutState.MoveToTarget);
        Runtime.Run(1, 1 / 30d);
        Assert.Null(Fog.SelectedData);
        Assert.Equal("FailedFogExplorationAlreadySelect", Fog.GetExplorationRefusal(place));
        // A second tap on a block that is already being explored must select nothing.
        TapGround(place);
        Assert.Null(FieldObjectTouchManager.Instance.LatestSelected);

        Until(() => scout.State == EScoutState.InProgress, MaxTripSeconds);
        Assert.NotNull(scout.BusyRefusal);
        Assert.Equal(block.Bounds, scout.SelectedFogData!.Bounds);
        Until(() => scout.State == EScoutState.Waiting);
        // The cells stay open for good, and not only while the scout stands there.
        Assert.All(block.IndexDataGroup, cell => Assert.Equal(EVisionType.Permanent, Fog.FogData.GetVision(cell)));

        scout.ScoutTroop!.RequestMoveToHome();
        Until(() => !scout.IsSpawned, MaxTripSeconds);
        // Once the scout is home its block must be released, or it would go on counting as taken.
        Assert.Empty(Scouts.ExploredBlocks);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void An_only_scout_leaves_without_being_chosen()
    {
        var post = DataContext.Tables.BuildingBasic.GetDataNode(EBuildingType.ObservationPost)!.TemplateId;
        InRealm(player =>
        {
            // The number of scouts depends on the observation post's level. The change is made in
            // the realm, and the login of its building feature then passes it on to the client.
            player.Part<global::Realm.City>().Buildings.Values.Single(one => one.templateId == post).level = 1;
            Realm!.Feature<global::Realm.BuildingFeature>().Login(player);
        });
        Until(() => ScoutManager.ScoutAmount == 1);
        TapGround(NearestFog);
        PressWhenSeen("explore");
        // No press on "send" comes before this: with a single scout, "explore" alone has to start
        // the trip.
        Until(() => Scouts.Scouts[0].State == EScoutState.MoveToTarget);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_scout_that_is_called_back_from_a_memorial_leaves_it_as_it_was()
    {
        var memorial = MemorialManager.Instance.Memorials.First(static one => one.State == EMemorialState.Restorable)!;
        var scout = Scouts.Scouts[0];
        ScoutManager.RequestMemorialWork(scout, memorial);
        Until(() => scout.State == EScoutState.MemorialRestoring, MaxTripSeconds);
        // Called back during the work, so the memorial must return to Restorable and not remain in
        // between.
        scout.ScoutTroop!.RequestMoveToHome();
        Until(() => scout.State == EScoutState.Return);
        Assert.Equal(EMemorialState.Restorable, memorial.State);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Fog_far_from_known_land_is_refused_and_the_nearest_that_can_be_explored_is_marked()
    {
        var place = new Vector2(500, 500);
        TapGround(place);
        Assert.Equal("FailedFogExploration", Fog.GetExplorationRefusal(place));
        // The tap on refused fog has selected another block, and this is the one that must be
        // allowed.
        var marked = Fog.SelectedData!;
        Fog.Unselect();
        // Null means that nothing speaks against exploring.
        Assert.Null(Fog.GetExplorationRefusal(marked.TargetIndexPosition));
    }

    [Fact]
    public void The_observation_post_leads_to_the_nearest_fog()
    {
        UIManager.Instance.OpenPopupAsync<UIScoutInfoPopup>("UIScoutInfoPopup");
        PressWhenSeen("explore");
        Until(() => Fog.SelectedData is not null && Seen("patch") is not null);
        // Nothing has been explored yet, so NearestFog still gives the place to which the button
        // should have led.
        Assert.Contains(FogData.IndexAt(NearestFog), Fog.SelectedData!.IndexDataGroup);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_reconnaissance_is_paid_once_and_brings_a_report()
    {
        var city = FieldObjectContextManager
            .Instance.FieldObjects.OfType<FieldObjectCity>()
            .First(one => one.AllianceId == 0 && one.BuffEffects == 0)!;
        var cost = ScoutManager.GetScoutCost(city)!.Value;
        // The position passed in differs from the city's by one unit on each axis, which counts as
        // the target being gone.
        Assert.Equal("FailedScoutDelete", ScoutManager.GetScoutRefusal(city, city.Position + Vector2.One)?.ToastId);
        // Before any report the number of foes is unknown, which is null and not zero.
        Assert.Null(FightOutlook.Of(city, ETargetType.Action, [])!.Foes);
        // Opened before the scout leaves, so that the same window has to notice the report later.
        UITroopProcessionLayerPopup.Open(city.Position, city, ETargetType.Action).Forget();
        Until(() => Seen("unknown") is not null);
        // Holds the balance before the trip. What is left afterwards is subtracted from it, so
        // paying twice would show.
        long paid = 0;
        InRealm(player => paid = Realm!.Wallet.Amount(player, Realm.ToStuff(cost.Type, cost.Id, 1)!));

        NetworkManager.Instance.SendToServer(new CS_SCOUT_RECON { scoutIndex = 1, targetObjectId = city.ObjectId });
        Until(() => Scouts.GetScoutData(1)!.State == EScoutState.Return, MaxTripSeconds);

        InRealm(player =>
        {
            Assert.Equal(cost.Amount, paid - Realm!.Wallet.Amount(player, Realm.ToStuff(cost.Type, cost.Id, 1)!));
            Assert.Contains(player.Part<global::Realm.Mailbox>().Mails, mail => mail.contentsType == EMailContentsType.ScoutSuccessReport);
        });
        // The window for a troop against this city shows what the scout has seen, and the open list of troops no longer asks for a scout.
        Until(() => FightOutlook.Of(city, ETargetType.Action, [])?.SeenAt is not null);
        Until(() => Seen("unknown") is null && Seen("UITroopProcessionLayerPopup") is not null);
        Assert.True(FightOutlook.Of(city, ETargetType.Action, [])!.Foes > 0);
    }

    [Fact]
    public void A_report_tells_nothing_of_those_who_gather_there_by_now()
    {
        var map = Realm!.Feature<global::Realm.MapFeature>();
        GatherObjectData point = null!;
        // Of the 20 free points nearest to the city this is the richest: the trip stays short, and
        // the point takes longest to empty.
        InRealm(player =>
            point = map
                .Objects.OfType<GatherObjectData>()
                .Where(static one => one.troopObjectId == 0)
                .OrderBy(one => Vector2.Distance(one.position, map.CityOf(player).position))
                .Take(20)
                .MaxBy(static one => one.amount)!
        );
        LetGather(0);
        CameraManager.Instance.DistanceFromViewPoint = 600;
        CameraManager.Instance.SetViewPointOnField(point.position, teleport: true);
        NetworkManager.Instance.SendToServer(new CS_SCOUT_RECON { scoutIndex = 1, targetObjectId = point.objectId });
        Until(() => Outlook()?.SeenAt is not null, MaxTripSeconds);
        LetGather(1);
        // The pattern also requires that an outlook exists, so a point that has vanished doesn't
        // pass as one without a report.
        Until(() => Outlook() is { SeenAt: null });

        FightOutlook? Outlook() =>
            FightOutlook.Of(FieldObjectContextManager.Instance.GetFieldObject(point.objectId), ETargetType.Action, []);

        void LetGather(int neighbour) =>
            InRealm(player =>
            {
                // The former troop has to leave first, because the point names a single troop as
                // its gatherer.
                if (map.Marches.Find(point.troopObjectId) is { } former)
                    map.Marches.GoHome(former);
                var alliance = map.CityOf(player).allianceId;
                // The index picks different cities, so the second call brings a troop other than
                // the one that was scouted.
                var home = map.Objects.OfType<CityData>().Where(city => city.allianceId != alliance).ElementAt(neighbour);
                var march = map.Marches.MakeForNeighbour(home, point.position)!;
                // Puts the troop straight onto the point, so that it gathers without marching
                // there.
                march.Troop.position = point.position;
                Assert.True(map.Marches.Gather(march, point));
            });
    }
}
