/*
 * Checks that client and realm agree about an alliance's buildings, the troops that stay in them
 * and the carriages sent to an ally. The constructor brings game and realm up to the main screen;
 * a test then acts through client managers, cheats or InRealm, and the outcome is read from either
 * side. Time passes only while a helper runs it, so whatever needs a message or a march has to be
 * awaited with Until, Await or Within. March goes straight to the realm and leaves the client to
 * learn of the troop by message.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>
/// Tests forts, flags, troops that stay in them, and carriages, in the whole game beside a realm. The player has a grown city, and is an
/// officer of an alliance that holds land.
/// </summary>
public sealed class HoldingTests : BootTest
{
    private const int FlagRow = 4;

    public HoldingTests()
    {
        // Enter has to come before the cheat, because a cheat runs for the first player in the
        // realm and so needs one that has joined.
        StartGame();
        StartRealm();
        Enter();
        Cheat("FogAllClear");
    }

    protected override bool Grown => true;

    /// <summary>
    /// These properties ask the managers anew on each access, so a condition that is polled sees
    /// the present state. Keep an object id, not an object, to follow one building through a test.
    /// </summary>
    private static AllianceManager Alliance => AllianceManager.Instance;
    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;
    private static List<AllianceObjectData> Flags => [.. Alliance.GetBuildings(FlagRow)];
    /// <summary>
    /// Single throws without a fort, so this can't be read once a test has destroyed it.
    /// </summary>
    private static AllianceObjectData Fort => Alliance.GetBuildings(EAllianceBuildingType.AllianceFort).Single();
    /// <summary>
    /// SingleOrDefault throws if there are two troops. A test must therefore wait until the first
    /// is home before it sends another.
    /// </summary>
    private static FieldObjectUserTroop? Troop => TroopManager.Instance.GetPlayerUserTroops().SingleOrDefault();

    private static FieldObjectAssistCarriage? Carriage =>
        TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: true).OfType<FieldObjectAssistCarriage>().SingleOrDefault();

    private static long Food => Me.GetResourceAmount(ECurrencyType.Food);

    /// <summary>
    /// Moves the clock until the task is complete. Reading Result earlier would block the very
    /// thread that has to move the clock.
    /// </summary>
    private T Await<T>(Task<T> task)
    {
        Until(() => task.IsCompleted);
        return task.Result;
    }

    /// <summary>
    /// Runs a second at a time in coarse steps of 0.5, which suits long marches, and looks at the
    /// condition in between. The last Until allows one more second and makes the test fail if the
    /// condition still doesn't hold.
    /// </summary>
    private void Within(double seconds, Func<bool> condition)
    {
        for (var passed = 0; passed < seconds && !condition(); passed++)
            Runtime.Run(1, 0.5);
        Until(condition, 1);
    }

    private void Look(Vector2 place)
    {
        CameraManager.Instance.DistanceFromViewPoint = 600;
        CameraManager.Instance.SetViewPointOnField(place, teleport: true);
        Runtime.Run(2, 0.05);
    }

    /// <summary>
    /// Sends the request without the client's preview, so that places the preview would refuse
    /// reach the realm too. The result is null if no answer came.
    /// </summary>
    private EResultCS? Create(Vector2 place, int row = FlagRow) =>
        Await(
            NetworkManager.Instance.Send<SC_ALLIANCE_BUILDING_CREATE_REQUEST>(
                new CS_ALLIANCE_BUILDING_CREATE_REQUEST { templateId = row, position = place },
                handlesErrors: true
            )
        )?.result;

    // Plants a flag where the client's preview is green. The realm must allow that, too.
    private AllianceObjectData PlantFlag()
    {
        var edge = Flags[1].position;
        Look(edge);
        var placing = FieldObjectConstructionManager.Instance.EnterAllianceBuildingConstructionMode(FlagRow);
        Until(() => placing.IsCompleted);
        var preview = FieldObjectConstructionManager.Instance.TemporaryAllianceBuilding!;
        // Tries a grid of 11 by 11 places, 10 apart, around an existing flag until the preview has
        // no reason to refuse. For example, i = 0 is 50 below the flag's position on both axes,
        // and i = 60 is the position itself.
        for (var i = 0; i < 121 && preview.Reason != 0; i++)
            preview.OnMove(edge + new Vector2(i % 11 - 5, i / 11 - 5) * 10, default);
        var view = FieldObjectManager.Instance.GetFieldObject(preview.ObjectId)!;
        // The preview has a floating bar for hit points, but it must stay hidden while nothing is
        // built.
        Assert.False(UIFloatingManager.Instance.GetFloating(view, EFloatingId.AllianceBuildingHp)!.Owner.Active);
        Assert.Equal(EResultCS.Success, Create(preview.Position));
        FieldObjectConstructionManager.Instance.LeaveMode();
        // Relies on a new flag being the last in the client's list.
        return Flags[^1];
    }

    /// <summary>
    /// Musters in the realm with the commander of the lowest key and the kind of soldier the player
    /// has most of. The amount must be covered by that one kind, as no other is added.
    /// </summary>
    private void March(long targetId, long soldiers = 3000) =>
        InRealm(player =>
        {
            var army = player.Part<global::Realm.Army>();
            var kind = army.Soldiers.MaxBy(static one => one.Value).Key.TemplateId;
            Realm!
                .Feature<global::Realm.MarchFeature>()
                .Muster(
                    player,
                    army.Commanders.Keys.Min(),
                    0,
                    [new() { templateId = kind, amount = soldiers }],
                    new() { targetObjectId = targetId }
                );
        });

    /// <summary>
    /// Takes the first member who isn't the player; an alliance without another member would end in
    /// a null reference.
    /// </summary>
    private long Ally => Alliance.Info.MemberList.Find(one => !Me.IsMyCharacter(one.characterId))!.characterId;

    [Fact]
    public void A_site_grows_only_while_a_troop_stays_and_pays_for_the_time()
    {
        var wood = Alliance.GetAllianceCurrency(EAllianceCurrencyType.AllianceWood)!.Amount;
        var credit = Me.GetResourceAmount(ECurrencyType.IndividualCredit);
        var site = PlantFlag().objectId;
        Assert.True(Alliance.GetAllianceCurrency(EAllianceCurrencyType.AllianceWood)!.Amount < wood);
        Runtime.Run(20, 0.5);
        // Twenty seconds without a troop must add nothing, which shows that the later progress
        // comes from the troop alone.
        Assert.Equal((EConstructState.ConstructionPending, 0), (Site().constructState, Site().constructData.constructElapsedCost));

        March(site);
        Within(200, () => Site().constructState == EConstructState.Construction);
        Runtime.Run(20, 0.5);
        Troop!.RequestMoveToHome();
        Until(() => Site().constructState == EConstructState.ConstructionPending);
        // The troop builds for the 20 seconds above plus up to about a second before Within
        // notices the start, and a little until the order home takes effect. The ranges leave room
        // for that, so a change to the step lengths can shift both values.
        Assert.InRange(Site().constructData.constructElapsedCost, 1400, 1800);
        Assert.InRange(Me.GetResourceAmount(ECurrencyType.IndividualCredit) - credit, 19, 23);

        Within(200, () => Troop is null);
        March(site, soldiers: 30000);
        Within(400, () => Site().constructState == EConstructState.Complete);
        Assert.Equal((ETerritoryState.Activate, site, ""), (Site().state, Troop!.StayingInfo.StayAt, Errors()));

        // Finds the flag by its id on each call, so the waiting conditions don't depend on the
        // object that PlantFlag returned.
        AllianceObjectData Site() => Flags.Find(one => one.objectId == site)!;
    }

    [Fact]
    public void The_realm_refuses_what_the_preview_would_not_allow()
    {
        var count = Flags.Count;
        Assert.Equal(EResultCS.FailedFieldObjectInvalidPosition, Create(new(float.NaN, 1)));
        // The fort's own place is used for several refusals, which also pins the order of the
        // realm's checks: a flag there collides, yet too many forts, an unknown row or too low a
        // rank is reported instead. The rank is lowered last, as it would hide the other results.
        Assert.Equal(EResultCS.FailedFieldObjectCollision, Create(Fort.position));
        Assert.Equal(EResultCS.FailedAllianceBuildingTerritoryConnect, Create(new(2900, 2900)));
        Assert.Equal(EResultCS.FailedAllianceBuildingMaxCount, Create(Fort.position, row: 1));
        Assert.Equal(EResultCS.FailedAllianceBuildingNotExists, Create(Fort.position, row: 99));
        Assert.False(Await(Alliance.RequestDestroyBuilding(Fort.objectId)));
        Cheat("AllianceRank", "Rank3");
        Assert.Equal(EResultCS.FailedAllianceAuthorityCheckAllianceBuildingConstruct, Create(Fort.position));
        Assert.Equal(count, Flags.Count);
    }

    [Fact]
    public void A_building_whose_place_is_no_number_is_left_out()
    {
        var listed = Alliance.AllBuildings;
        // Hands the client an answer as if the realm had sent it. The bad entry comes first, so
        // the good ones behind it must still be read. Comparisons with NaN are false, so a plain
        // range check can let such a place through.
        Alliance.OnSC_ALLIANCE_BUILDING_LIST_REQUEST(
            new()
            {
                allianceBuildingList = [new() { templateId = FlagRow, position = new(4000, float.NaN) }, .. listed],
                anotherServerBuildingCounts = [],
            }
        );
        Assert.Equal(listed, Alliance.AllBuildings);
    }

    [Fact]
    public void Only_a_place_that_still_stands_lies_too_far_from_the_alliances_land() =>
        InRealm(player =>
        {
            // The same place is checked before and after its removal: first it is refused for the
            // border, then the border check passes because the place is gone. This runs wholly in
            // the realm, in one action.
            var conquests = Realm!.Feature<global::Realm.ConquestFeature>();
            var far = conquests.All.First(one => conquests.CheckBorder(player, one.ObjectId) != EResultCS.Success)!.ObjectId;
            Realm.Feature<global::Realm.MapFeature>().Remove(far);
            Assert.Equal(EResultCS.Success, conquests.CheckBorder(player, far));
        });

    [Fact]
    public void Without_its_fort_the_land_is_out_of_force_and_yields_nothing()
    {
        var fields = Await(Alliance.RequestSyncAllianceResourceObject())!;
        // A share above zero at the start gives the empty list at the end its meaning.
        var share = fields.personalCurrencyData.Sum(static one => one.amount);
        Assert.True(share > 0);
        // An officer may not destroy the fort, as another test shows, so the player becomes leader
        // first. The troop is sent in to see that it is turned out along with the building.
        Cheat("AllianceRank", "Leader");
        March(Fort.objectId);
        Within(200, () => Troop is { IsStay: true });
        Assert.True(Await(Alliance.RequestDestroyBuilding(Fort.objectId)));
        Assert.All(Flags, static flag => Assert.Equal(ETerritoryState.Deactivate, flag.state));
        Assert.Equal(0, Alliance.HasBuildingReddot());
        Assert.Empty(Await(Alliance.RequestSyncAllianceResourceObject())!.allianceResourceCountData);
        Assert.False(Troop!.IsStay);
    }

    [Fact]
    public void A_fire_is_put_out_once_in_its_cool_time_and_a_flag_left_alone_falls()
    {
        Cheat("AllianceBuildingFire");
        Runtime.Run(20, 0.5);
        Alliance.RequestAllianceBuildingExtinguish(Fort.objectId, isExtinguishSpecial: false);
        Until(() => Fort.buildingState == EAllianceBuildingState.Repair);
        Within(30, () => Fort.buildingState == EAllianceBuildingState.Activate);
        // The fort must burn again before the second request; otherwise the refusal might be about
        // a missing fire rather than the cool time.
        Cheat("AllianceBuildingFire");
        var again = NetworkManager.Instance.Send<SC_ALLIANCE_BUILDING_EXTINGUISH>(
            new CS_ALLIANCE_BUILDING_EXTINGUISH { objectId = Fort.objectId },
            handlesErrors: true
        );
        Assert.Equal(EResultCS.FailedAllianceBuildingExtinguish_Cooltime, Await(again)?.result);

        var burning = Flags.Find(static flag => flag.buildingState == EAllianceBuildingState.Burning)!.objectId;
        // Lowers the hit points in the realm's own record, so the fire needs only seconds to bring
        // the flag down. The client must then drop it from its list.
        InRealm(player => Realm!.Alliances.Of(player)!.Buildings.Find(one => one.objectId == burning)!.hp = 10);
        Within(10, () => Flags.TrueForAll(flag => flag.objectId != burning));
    }

    [Fact]
    public void A_raider_must_beat_the_troop_in_a_flag_before_it_burns()
    {
        var flag = Flags.FindLast(static one => one.buildingState == EAllianceBuildingState.Activate)!.objectId;
        // Only 50 soldiers are sent, so that the raid can beat them.
        March(flag, soldiers: 50);
        Within(200, () => Troop is { IsStay: true });
        Cheat("AllianceRaid");
        Within(400, () => Flags.Find(one => one.objectId == flag)!.buildingState == EAllianceBuildingState.Burning);
        // Accepts both a troop that has vanished, which gives null, and one that is on its way
        // home, which gives false.
        Assert.NotEqual(true, Troop?.IsStay);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_crack_that_is_beaten_is_the_alliances_and_takes_the_troop_in()
    {
        long crack = 0;
        InRealm(player =>
            crack = Realm!
                .Feature<global::Realm.ConquestFeature>()
                .All.FirstOrDefault(static one => one.Kind == EFieldObjectType.Crack)!
                .ObjectId
        );
        // The larger force has to win the fight first; the same troop then stays, without a second
        // order.
        March(crack, soldiers: 30000);
        Within(400, () => Troop?.StayingInfo.StayAt == crack);
        Assert.Contains(Await(Alliance.RequestOccupiedBuildingList())!.Single().occupiedBuildings, one => one.objectId == crack);

        // Leaving the alliance must turn the troop out of the crack and empty the client's list of
        // flags.
        Cheat("AllianceLeave");
        Until(() => Troop is { IsStay: false });
        Assert.Equal((0, ""), (Flags.Count, Errors()));
    }

    [Fact]
    public void A_city_that_is_dropped_where_a_troop_of_its_own_stays_sends_another_to_stay_there()
    {
        var home = MyCharacterContextManager.Instance.CityPosition;
        CameraManager.Instance.DistanceFromViewPoint = 900;
        CameraManager.Instance.SetViewPointOnField(home, teleport: true);
        // The ally's city has to be among the client's field objects before its id can be read,
        // hence the camera over the player's home and the wait.
        Until(() => FieldObjectContextManager.Instance.FieldObjects.OfType<FieldObjectCity>().Any(static one => one.IsAlly()));
        var city = FieldObjectContextManager.Instance.FieldObjects.OfType<FieldObjectCity>().ToList().Find(static one => one.IsAlly())!;
        March(city.ObjectId, soldiers: 50);
        Within(300, () => Troop is { IsStay: true });
        // Drops the player's city onto the troop that stays with the ally. The plan must name the
        // ally's city with the target type Stay, not the troop itself.
        Assert.True(Troop!.OnDrop([MyCharacterContextManager.Instance.MyCityData!]));
        Until(() => Seen("UIOrganizeTroopPopup") is not null);
        var plan = Seen("UIOrganizeTroopPopup")!.Find<UIOrganizeTroopPopup>()!.Formation.Plan;
        Assert.Equal((city.ObjectId, ETargetType.Stay, ""), (plan.TargetObjectId, plan.TargetType, Errors()));
    }

    [Fact]
    public void A_guest_is_listed_logged_and_sent_home()
    {
        UIAllianceSupportTroopPopup.Open().Forget();
        Until(() => Told == "UIAllianceSupportTroopPopup");
        var window = UIManager.Instance.GetOpenedUI<UIAllianceSupportTroopPopup>()!;
        Cheat("AllianceGuest");
        // StationData is read again in each poll, so the open window itself must take in the
        // guest's arrival and departure.
        Within(200, () => window.StationData!.stayTroops.Count == 1);
        Press("expel");
        Until(() => Told == "UIAllianceSupportTroopExpelPopup");
        UIManager.Instance.GetLastOpenedPopup()!.OnButton1Clicked();
        Until(() => window.StationData!.stayTroops.Count == 0);
        // The log keeps its one entry although the guest has been sent away.
        InRealm(static player => Assert.Single(player.Part<global::Realm.SupportLog>().Entries));

        Cheat("AllianceLeave");
        // Nothing is pressed here: the window must close by itself when the player leaves the
        // alliance.
        Until(() => Told == "");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_carriage_that_is_called_back_brings_its_goods_home_and_one_that_delivers_does_not()
    {
        var food = Food;
        List<CurrencyData> goods = [new() { type = ECurrencyType.Food, amount = 50_000 }];
        var carriages = AssistCarriageManager.Instance;
        Assert.True(Await(carriages.CS_ASSIST_REQUEST(Ally, goods)));
        // The goods leave the stock when the carriage sets out, not when it arrives. Index 0 is
        // then in use, so the next free one is 1.
        Assert.Equal((food - 50_000, 1), (Food, carriages.GetFreeIndex()));
        // The carriage takes the place of one troop, for the client and for the realm.
        Runtime.Run(2, 0.5);
        Assert.Equal(1, TroopManager.Instance.PlayerTroopsCount(bWithScoutTroop: false));
        InRealm(player =>
        {
            var marches = Realm!.Feature<global::Realm.MarchFeature>();
            // Compares the client's own count with the realm's limit, so both have to subtract the
            // carriage. If only one did, the client would offer a march that the realm refuses, or
            // hold back one it allows.
            Assert.Equal(TroopManager.Instance.GetOrganizableTroopCount(), marches.MostMarchesOf(player));
            Assert.Equal(1, Realm.Feature<global::Realm.CarriageFeature>().CountOf(player));
        });
        Carriage!.RequestMoveToHome();
        Within(20, () => Carriage is null);
        Assert.Equal((food, 0), (Food, carriages.GetFreeIndex()));

        // The first carriage is home and index 0 is free again, so the same goods can be sent once
        // more, this time to the end.
        Assert.True(Await(carriages.CS_ASSIST_REQUEST(Ally, goods)));
        Within(100, () => Carriage!.AssistCarriageState == EAssistCarriageState.DoAssist);
        Within(100, () => Carriage is null);
        Assert.Equal(food - 50_000, Food);

        // Covers a negative amount, one so large that adding to it would overflow, and half of the
        // first stock; a currency that can't be sent follows. The final check shows that a refused
        // request takes no goods and occupies no carriage.
        foreach (var amount in new[] { -5, long.MaxValue, food / 2 })
            Assert.False(Await(carriages.CS_ASSIST_REQUEST(Ally, [new() { type = ECurrencyType.Food, amount = amount }])));
        Assert.False(Await(carriages.CS_ASSIST_REQUEST(Ally, [new() { type = ECurrencyType.Gem, amount = 1 }])));
        Assert.Equal((food - 50_000, 0), (Food, carriages.GetFreeIndex()));
    }
}
