/*
 * Tests the field of a running client, from the change between kingdom and stages to what the map
 * shows of cities, troops, woods, rivers and ground. A typical test sets the camera with Look,
 * puts a record into Objects, steps Runtime so that frames pass, and then asks Views for the view
 * that has come of it. The steps matter, because views appear, fade and part the woods over
 * several frames; where a test checks without stepping, the change has to be there at once.
 * Terrain, woods and alliance are reached through shared instances, so a test changes the same
 * state that the views read.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using R3;
using Xunit;

namespace Verdanth.Tests;

public class FieldViewTests : ViewTest
{
    /// <summary>
    /// Ids of the objects that the tests create. Where a test needs another of the same kind it
    /// adds 100 or 200, so City + 100 is 900_103 and meets none of these four.
    /// </summary>
    private const long Monster = 900_001;
    private const long Gather = 900_002;
    private const long City = 900_003;
    private const long Troop = 900_004;

    /// <summary>
    /// Worked out anew at each use, about 16 units from the player's city. Tests place further
    /// things relative to it, so a change of this offset moves them all.
    /// </summary>
    private Vector2 Free => Me.CityPosition + new Vector2(15, 5);

    [Fact]
    public void The_player_goes_to_a_stage_and_back()
    {
        // Collects what the observable tells from here on. The first assertion after it shows the
        // starting point: the kingdom, with an empty name for the state before.
        var told = new List<EClientFieldType>();
        Fields.OnClientFieldTypeChanged.Subscribe(told.Add);
        Assert.Equal((EClientFieldType.Kingdom, ""), (Fields.GetCurrFieldType(), Fields.PrevStateName));
        // Leaving while already in the kingdom must change nothing, as there is no stage to come
        // back from.
        Fields.Exit();
        Assert.Equal(EClientFieldType.Kingdom, Fields.GetCurrFieldType());

        var city = Views.GetFieldObject(Me.CityObjectId)!;
        Assert.True(city.Owner.ActiveInTree);
        var chapter = new AdventureChapterDataExtension(DataCenter.DataContext.Tables.Adventure.DataList[0], null);
        AdventureManager.Instance.EnterField(chapter.Areas[0]);
        Assert.Equal((EClientFieldType.Adventure, "Kingdom"), (Fields.GetCurrFieldType(), Fields.PrevStateName));
        Assert.False(city.Owner.ActiveInTree);
        // In a stage the rule for spawning is turned round: objects of the map are refused and
        // those of the dungeon are let in. After the return the city's view must be active in the
        // tree again.
        Assert.False(FieldGame.Current.CanSpawn(EFieldObjectDataType.Field));
        Assert.True(FieldGame.Current.CanSpawn(EFieldObjectDataType.InstanceDungeon));
        Assert.False(FieldGame.Current.CanControlMyTroop);
        // Entering alone does not give control of the troop. The stage's own state machine has to
        // reach Ingame, and the test moves it there by hand instead of playing the introduction.
        Fields.GetCurrFieldStateMachine()!.ManuallyMoveState(nameof(EAdventureFieldState.Ingame));
        Assert.True(FieldGame.Current.CanControlMyTroop);

        Fields.Exit();
        Assert.Equal((EClientFieldType.Kingdom, "Adventure"), (Fields.GetCurrFieldType(), Fields.PrevStateName));
        Assert.True(city.Owner.ActiveInTree);
        // One entry for two changes: neither the subscription itself nor the return to the kingdom
        // has added one by now.
        Assert.Equal([EClientFieldType.Adventure], told);
        // Gives the change a few frames to settle. Then just one ground may be active; one left
        // over from the stage would make Single fail, and so would none.
        Runtime.Step(5);
        Assert.Single(
            Runtime.Scenes.Persistent.Roots.SelectMany(static root => root.FindAllBelow<Field>()),
            static ground => ground.IsActive
        );
    }

    [Fact]
    public void The_city_is_back_in_its_place_as_soon_as_the_tutorials_battle_is_left()
    {
        // Read before the battle is entered, because entering moves the city's data to another
        // place. The NotEqual below proves that move; without it the last comparison would hold
        // even if nothing were ever restored.
        var home = Me.MyCityData!.Position;
        Fields.Enter(FieldManager.FieldEntryData.CreateEntryParam(1, EClientFieldType.ForcedTutorialBattle));
        Assert.NotEqual(home, Me.MyCityData.Position);
        Fields.Exit();
        Assert.Equal(home, Me.MyCityData.Position);
        // The server's message that the player is in the kingdom comes at the same time.
        Fields.Enter(FieldManager.FieldEntryData.CreateEntryParam(1, EClientFieldType.Kingdom));
        // Entering the kingdom right after leaving for it must not leave the change half done, so
        // after two frames there has to be both the right field and something to make a transition
        // with.
        Runtime.Step(2);
        Assert.Equal(EClientFieldType.Kingdom, Fields.GetCurrFieldType());
        Assert.NotNull(Fields.GetCurrTransitionable());
    }

    /// <summary>
    /// Goes through three camera distances: 600 for the full view, 1500 for the icon and 10,000 for
    /// nothing but the player's own city, then back to 600.
    /// </summary>
    [Fact]
    public void What_stands_on_the_map_is_seen_in_full_as_an_icon_and_not_at_all()
    {
        Look(Me.CityPosition, 600);
        foreach (
            var record in new FieldObjectData[]
            {
                Records.Monster(Monster, Free),
                Records.Gather(Gather, Free + new Vector2(0, 12)),
                Records.City(City, Free - new Vector2(0, 25)),
                Records.UserTroop(Troop, Free + new Vector2(8, 0)),
            }
        )
            Objects.CreateFieldObject(record, isFieldSpawnInView: true);
        Runtime.Step(60);
        long[] all = [Monster, Gather, City, Troop];
        Assert.All(all, id => Assert.Equal(EVisualState.ZoomInOut, Views.GetFieldObject(id)!.GetVisualState()));
        // In full, a view may consist of many sprites, so one that is active and has a picture is
        // enough. At the icon's distance below, Single demands exactly one, so no part of the full
        // view may stay on beside the icon.
        Assert.All(
            all,
            id =>
                Assert.Contains(
                    Views.GetFieldObject(id)!.FindAllBelow<WorldSprite>(),
                    sprite => sprite is { IsActive: true, Sprite: not null }
                )
        );

        Look(Me.CityPosition, 1500);
        Assert.All(all, id => Assert.Equal(EVisualState.Minimalize, Views.GetFieldObject(id)!.GetVisualState()));
        Assert.All(
            all,
            id =>
                Assert.Single(
                    Views.GetFieldObject(id)!.FindAllBelow<WorldSprite>(),
                    sprite => sprite is { IsActive: true, Sprite: not null }
                )
        );

        Look(Me.CityPosition, 10_000);
        // The views are gone but the objects are not: coming back to 600 brings the views again
        // without any new record.
        Assert.All(all, id => Assert.Null(Views.GetFieldObject(id)));
        Assert.NotNull(Views.GetFieldObject(Me.CityObjectId));
        Look(Me.CityPosition, 600);
        Assert.All(all, id => Assert.Equal(EVisualState.ZoomInOut, Views.GetFieldObject(id)!.GetVisualState()));

        // A removed object's view still fades, but is no longer found. When the view is used again, it must not be pale.
        var view = Views.GetFieldObject(Gather)!;
        Objects.DestroyFieldObject(Gather, EDestroyReason.DeleteLatest);
        Assert.Null(Views.GetFieldObject(Gather));
        // Six frames fall within the fade, so the view is still in the tree though Views no longer
        // finds it. The 60 frames after them are enough for the fade to end and the view to be
        // parked.
        Runtime.Step(6);
        Assert.True(view.Owner.ActiveInTree);
        Runtime.Step(60);
        Assert.True(view.Owner.IsParked);
        Objects.CreateFieldObject(Records.Gather(Gather, Free), isFieldSpawnInView: false);
        Runtime.Step(60);
        // Checks each sprite, because a single one that kept its faded alpha would make the reused
        // view pale.
        Assert.All(Views.GetFieldObject(Gather)!.FindAllBelow<WorldSprite>(), sprite => Assert.Equal(1, sprite.Alpha));
    }

    [Fact]
    public void No_icon_flashes_up_when_the_camera_comes_near()
    {
        // The view is first made far away, where it shows its icon, and then parked in that state.
        // Taking it again near the city is the case in which the old icon could be seen for a
        // moment.
        Look(Me.CityPosition, 1500);
        Objects.CreateFieldObject(Records.Gather(Gather, Free), isFieldSpawnInView: false);
        Runtime.Step(60);
        var first = Views.GetFieldObject(Gather)!;
        Objects.DestroyFieldObject(Gather, EDestroyReason.DeleteLatest);
        Runtime.Step(60);
        Look(Me.CityPosition, 600);
        Objects.CreateFieldObject(Records.Gather(Gather, Free), isFieldSpawnInView: false);
        // Stops as soon as the view exists. Stepping a fixed number of frames could pass over a
        // flash that lasts only one.
        Runtime.RunUntil(() => Views.GetFieldObject(Gather) is not null, 1);
        // Makes sure that the parked view was really used again; with a fresh one the next check
        // would prove nothing.
        Assert.Same(first, Views.GetFieldObject(Gather));
        Assert.False(first.FindBelow<MinimalizeFieldObjectBase>()!.Owner.Active);

        // On the plan of the world, the own city's icon is many times as large. It must have its small size as soon as the camera is back.
        var icon = Views.GetFieldObject(Me.CityObjectId)!.FindBelow<MinimalizeFieldObjectCity>()!;
        var size = icon.Owner.LocalScale.X;
        Look(Me.CityPosition, 10_000);
        Assert.True(icon.Owner.LocalScale.X > size * 2);
        // Sets the distance directly and checks without stepping a frame, so the size has to
        // follow in the same moment. The factor 1.01 allows for rounding only.
        Camera.DistanceFromViewPoint = 600;
        Assert.InRange(icon.Owner.LocalScale.X, 0, size * 1.01f);
    }

    /// <summary>
    /// The last two places lie on or beyond the edge of the map, which is 8000 wide: there the
    /// answer is Forest, even at x = 8000 beside the desert of x = 7500.
    /// </summary>
    [Theory]
    [
        InlineData(7500, 300, ThemeType.Desert),
        InlineData(4296, 3980, ThemeType.Forest),
        InlineData(8000, 300, ThemeType.Forest),
        InlineData(-1, 300, ThemeType.Forest)
    ]
    public void Things_look_as_the_land_that_they_stand_on(float x, float y, ThemeType theme) =>
        Assert.Equal(theme, TerrainManager.Instance.GetThemeTypeToPosition(new Vector2(x, y)));

    [Fact]
    public void All_of_the_map_is_dry_and_its_rivers_reach_the_sea()
    {
        var map = TerrainManager.Instance.MapInfo!;
        var shores = ShoreLines.Trace(map.Coast);

        // Each separate shore is a line of its own, so a count of one would mean a single coast
        // without islands.
        Assert.True(shores.Count > 1, "There are no islands");
        Assert.All(
            shores.SelectMany(static shore => shore),
            place => Assert.True(map.Coast.Beyond(place) > 10, $"The sea reaches {place}")
        );
        // Pairs each point with the next one. A distance of Coast.Step or more would mean that the
        // traced line has a gap or jumps to another shore.
        Assert.All(shores, shore => Assert.All(shore.Zip(shore.Skip(1), Vector2.Distance), step => Assert.True(step < Coast.Step)));
        var ends = map.Rivers.SelectMany(static river => new[] { river.Points[0], river.Points[^1] });
        // Both must be true or both false: an end beyond the map lies below height zero, in the
        // sea, and an end within the map, such as a spring, lies on land.
        Assert.All(ends, end => Assert.Equal(map.Coast.Beyond(end) > 0, map.Coast.HeightAt(end) < 0));
    }

    /// <summary>
    /// Makes alliance 7 the player's own, with City as its leader. Records with allianceId 7 count
    /// as allies from then on, so tests call this before they create objects or ask for a
    /// relationship.
    /// </summary>
    private static void JoinTheOaks() =>
        AllianceManager.Instance.Info.UpdateDetailData(
            new()
            {
                baseData = new() { allianceId = 7, leaderId = City },
            }
        );

    [Fact]
    public void A_city_shows_what_happens_to_it()
    {
        Look(Me.CityPosition, 600);
        var record = Records.City(City, Free + new Vector2(0, 20));
        (record.effects, record.buildingState) = (1, ESocialBuildingState.Burning);
        // The record starts with effects 1 and a burning building, which have to show as the dome
        // and the flames, while the temple is still opaque.
        Objects.CreateFieldObject(record, isFieldSpawnInView: false);
        Runtime.Step(60);
        var view = Views.GetFieldObject(City)!;
        Assert.Equal((true, true, 1f), (Shows("peace-dome"), Emits("Flames"), Temple().Alpha));

        var city = (FieldObjectCity)view.FieldObjectData!;
        // Updates the data object and not the view. No frame is stepped before the check, so the
        // view has to hear of the change and swap both effects at once: dome for swords, flames
        // for smoke.
        city.Update(
            new UpdateCityData
            {
                objectId = City,
                characterName = "",
                allianceInitial = "",
                templeLevel = 4,
                effects = 2,
                buildingState = ESocialBuildingState.Smoking,
            }
        );
        Assert.Equal((false, true, false, true), (Shows("peace-dome"), Shows("war-swords"), Emits("Flames"), Emits("Smoke")));

        // The temple is transparent while a troop is behind it.
        Objects.CreateFieldObject(Records.UserTroop(Troop, record.position + new Vector2(0, 3)), isFieldSpawnInView: false);
        // The temple fades over some frames, both when the troop comes and when it goes, so each
        // wait is long enough for the fade to end. Afterwards alpha must be exactly 1 again.
        Runtime.Step(120);
        Assert.True(Temple().Alpha < 1);
        Objects.DestroyFieldObject(Troop, EDestroyReason.DeleteLatest);
        Runtime.Step(120);
        Assert.Equal(1, Temple().Alpha);

        // From far away only the icon is left. The effects must not go on in the parked view.
        Look(Me.CityPosition, 1500);
        Assert.False(Shows("war-swords") || Emits("Smoke"));
        Look(Me.CityPosition, 600);
        Assert.True(Shows("war-swords"));
        Objects.DestroyFieldObject(City, EDestroyReason.DeleteLatest);
        Runtime.Step(60);
        // Unlike Shows, this also counts sprites that are not active. The view is kept in a
        // variable because Views no longer finds it, and it must not carry the swords to the next
        // city that uses it.
        Assert.DoesNotContain(view.FindAllBelow<WorldSprite>(), sprite => sprite.Sprite?.Name == "war-swords");

        // Compares the beginning of the name only. A sprite without a picture gives null, which is
        // not equal to true, so it does not count.
        bool Shows(string name) =>
            view.FindAllBelow<WorldSprite>().Any(sprite => sprite.IsActive && sprite.Sprite?.Name.StartsWith(name) == true);
        bool Emits(string name) => view.FindAllBelow<Emitter>().Any(emitter => emitter.IsActive && emitter.Owner.Name == name);
        WorldSprite Temple() => view.FindAllBelow<WorldSprite>().First(static sprite => sprite.Owner.Name == "Temple")!;
    }

    [Fact]
    public void Icons_tell_whose_a_city_is()
    {
        JoinTheOaks();
        Look(Me.CityPosition, 1500);
        var (leader, friend, stranger) = (
            Records.City(City, Free),
            Records.City(City + 100, Free + new Vector2(0, 40)),
            Records.City(City + 200, Free + new Vector2(40, 0))
        );
        leader.allianceId = friend.allianceId = 7;
        foreach (var record in new[] { leader, friend, stranger })
            Objects.CreateFieldObject(record, isFieldSpawnInView: false);
        Runtime.Step(60);
        long[] all = [Me.CityObjectId, leader.objectId, friend.objectId, stranger.objectId];
        // The player, the alliance's leader, another member and a stranger need four different
        // colours.
        Assert.Equal(4, all.Select(ColourOf).Distinct().Count());
        // The stranger joins the alliance by changing the same record and giving it to the data
        // object. No frame is stepped, so the icon must take the member's colour at once.
        stranger.allianceId = 7;
        ((FieldObjectCity)Objects.GetFieldObject(stranger.objectId)!).Update(stranger);
        Assert.Equal(ColourOf(friend.objectId), ColourOf(stranger.objectId));

        Color? ColourOf(long id) => Views.GetFieldObject(id)!.FindBelow<MinimalizeFieldObjectCity>()!.FindBelow<WorldSprite>()!.Banner;
    }

    [Fact]
    public void The_icon_of_a_troop_that_turns_on_the_player_is_red_at_once()
    {
        Look(Me.CityPosition, 1500);
        Objects.CreateFieldObject(
            Records.UserTroop(Troop, Free, Records.Move(1, Free, Free + new Vector2(40, 0))),
            isFieldSpawnInView: true
        );
        Runtime.Step(60);
        var before = Colour();
        // The new way leads to the player's city and names it as the target. The first way led
        // past it and had no such target, so only the relation to the player changes the colour.
        var way = Records.Move(1, Free, Me.CityPosition);
        way.targetObjectId = Me.CityObjectId;
        var turned = new UpdateTroopMoveData
        {
            objectId = Troop,
            position = Free,
            moveData = way,
        };
        // Goes through the handler of the server's message instead of updating the object
        // directly, so the way from message to icon is tested too. Two frames are all that the
        // icon gets.
        Objects.OnSC_UPDATE_FIELD_OBJECT_OPTIMIZED(new() { updatedOptimized = [turned] });
        Runtime.Step(2);
        Assert.NotEqual(before, Colour());

        Color? Colour() => Views.GetFieldObject(Troop)!.FindBelow<MinimalizeFieldObjectBase>()!.FindBelow<WorldSprite>()!.Banner;
    }

    [Fact]
    public void A_city_known_only_in_short_says_whose_it_is()
    {
        JoinTheOaks();
        var far = new CitySummaryData
        {
            objectId = City,
            position = new(7000, 7000),
            serverId = 3,
            characterId = 5,
            characterName = "Selene",
            characterImage = 2,
            allianceId = 7,
            allianceInitial = "OAK",
            allianceName = "Oaks",
        };
        // The summary reads from the record it was made of, so changes to far below show up in
        // city without another conversion.
        var city = Assert.IsType<CitySummary>(FieldObjectSummaryBase.Convert(far));
        Assert.Equal(
            (ERelationship.Ally, "Selene", "[OAK] Selene", new Vector2(7000, 7000)),
            (city.GetRelationship(), city.Name, city.NameWithAllianceInitial, city.GetWorldPosition())
        );
        // Alliance 8 is not the player's, so the same city turns from ally to opponent.
        far.allianceId = 8;
        Assert.Equal(ERelationship.Opponent, city.GetRelationship());
        // With the player's own id the answers come from the player's data: the relationship is
        // Me, whatever the alliance, and the position is that of the real city and not the 7000,
        // 7000 of the record.
        far.objectId = Me.CityObjectId;
        Assert.Equal((ERelationship.Me, Me.CityPosition), (city.GetRelationship(), city.GetWorldPosition()));
    }

    [Fact]
    public void A_gather_point_that_an_ally_has_left_is_free()
    {
        JoinTheOaks();
        var ally = Records.UserTroop(Troop, Free);
        (ally.allianceId, ally.stayAt) = (7, Gather);
        // The point's record names the troop that is there, and the troop's record names the point
        // in stayAt. As the troop is an ally's, the player cannot gather here.
        Objects.CreateFieldObject(Records.Gather(Gather, Free, Troop), isFieldSpawnInView: false);
        Objects.CreateFieldObject(ally, isFieldSpawnInView: false);
        var place = (FieldObjectGatherable)Objects.GetFieldObject(Gather)!;
        Assert.False(place.CanGather);
        // An update that names no troop frees the point. The ally's troop is still among the
        // objects with its old stayAt, and that alone must not keep the place taken.
        place.Update(new UpdateGatherObjectData { objectId = Gather });
        Assert.True(place.CanGather);
    }

    [Fact]
    public void Whoever_places_something_sees_what_ground_is_taken()
    {
        Look(Me.CityPosition, 600);
        Objects.CreateFieldObject(Records.City(City, Free + new Vector2(30, 0)), isFieldSpawnInView: false);
        Objects.CreateFieldObject(Records.Gather(Gather, Free + new Vector2(40, 0)), isFieldSpawnInView: false);
        Runtime.Step(60);
        Assert.False(Ring(City));
        // Some objects are there before the boundaries are switched on and some come after it.
        // Both kinds need a ring, except the troop, which takes no ground, and the player's city,
        // which is left out by the argument.
        Views.ShowCollisionBoundaries(true, withMyCity: false);
        Objects.CreateFieldObject(Records.UserTroop(Troop, Free), isFieldSpawnInView: false);
        Objects.CreateFieldObject(Records.Gather(Gather + 100, Free - new Vector2(0, 20)), isFieldSpawnInView: false);
        Runtime.Step(60);
        Assert.Equal((true, true, true, false, false), (Ring(City), Ring(Gather), Ring(Gather + 100), Ring(Troop), Ring(Me.CityObjectId)));
        // Asks at the very place of the second object, with a radius of 1, so the answer has to be
        // that something is touched.
        Assert.True(FieldObjectCollision.MarkTouched(Free + new Vector2(40, 0), 1, except: null));
        Views.ShowCollisionBoundaries(false);
        // Looks at one object from before the switch and one from after it, since both have to
        // lose their rings, and without waiting for a frame.
        Assert.False(Ring(City) || Ring(Gather + 100));

        bool Ring(long id) =>
            Views
                .GetFieldObject(id)!
                .FieldObjectCollision.FindAllBelow<WorldRing>()
                .Any(static ring => ring is { IsActive: true, Enabled: true });
    }

    [Fact]
    public void A_troops_view_goes_where_the_troop_goes()
    {
        Look(Me.CityPosition, 600);
        Objects.CreateFieldObject(
            Records.UserTroop(Troop, Free, Records.Move(10, Free, Free + new Vector2(30, 0))),
            isFieldSpawnInView: false
        );
        Runtime.Step(60);
        var view = Views.GetFieldObject(Troop)!;
        var before = view.GetWorldPosition();
        Runtime.Step(60);
        // At a speed of 10 the 60 frames, one second, make 10 units. The way is 30 long, so the
        // troop is still marching after both waits.
        Assert.Equal(10, view.GetWorldPosition().X - before.X, 0.5f);
        Assert.Equal(Objects.GetFieldObject(Troop)!.GetWorldPosition(), view.GetWorldPosition());
        var figure = ((Verdanth.Troop)view).TroopAppearance!.AllTroopers[0];
        Assert.StartsWith("Sylva-walk-2", figure.FindBelow<WorldSprite>()!.Sprite!.Name);
    }

    [Fact]
    public void For_whoever_falls_where_both_sides_meet_the_next_one_steps_up()
    {
        Look(Me.CityPosition, 300);
        var record = Records.UserTroop(Troop, Free);
        // Men gives the amount to each of two kinds of soldiers, so 6000 stands for 12,000 in all
        // and 4000 later for 8000.
        record.troop.soldierData = [.. Men(6000)];
        Objects.CreateFieldObject(record, isFieldSpawnInView: false);
        Runtime.Step(60);
        var army = ((Verdanth.Troop)Views.GetFieldObject(Troop)!).TroopAppearance!;
        // Takes up the battle formation without a transition, so the figures can be counted right
        // away.
        army.SetFormation(battle: true, immediate: true);
        var (all, front) = (army.AllTroopers.Count, CountFront());
        // The front needs at least three figures and at most half of the army; otherwise nobody
        // would be left behind it to step up.
        Assert.InRange(front, 3, all / 2);
        army.UpdateFormation(Men(4000));
        Assert.True(army.AllTroopers.Count < all);
        // The army has lost figures, yet as many as before hold a locked place: those behind have
        // filled the gaps.
        Assert.Equal(front, CountFront());

        int CountFront() => army.AllTroopers.Count(static one => one.Role.IsLocked);
        static List<SoldierData> Men(long amount) =>
            [new() { templateId = 11, amount = amount }, new() { templateId = 31, amount = amount }];
    }

    [Fact]
    public void Who_marches_over_a_river_wades_through_a_ford()
    {
        // Takes the widest point of the first river, so that figures standing around it are surely
        // in the water.
        var river = TerrainManager.Instance.WaterWays[0];
        var widest = Array.IndexOf(river.Widths, river.Widths.Max());
        var (place, across) = (river.Places[widest], river.Across(widest));
        Look(place, 600);
        Objects.CreateFieldObject(
            Records.UserTroop(Troop, place, Records.Move(0.01f, place - across, place + across * 60)),
            isFieldSpawnInView: false
        );
        Runtime.Step(60);
        var army = (Verdanth.Troop)Views.GetFieldObject(Troop)!;
        Assert.Contains(army.TroopAppearance!.AllTroopers, static man => man.Wades);
        var ford = SpatialUIManager.Instance.FindAllBelow<WorldSprite>().First(static one => one.Sprite?.Name == "ford")!;
        // The ford has to lie under this army, so its distance to the army's centre is checked as
        // well as its existence.
        Assert.True(Vector3.Distance(ford.Owner.Position, army.Centre.Position) < 5);
    }

    /// <summary>
    /// The side turns the direction across the river round. The same range then holds for both
    /// banks, and a place that had slipped to the other bank would give a negative distance.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void From_afar_a_place_by_a_river_stays_on_its_bank(int side)
    {
        const float distance = 8000;
        const float reach = 16;
        var river = TerrainManager.Instance.WaterWays[0];
        var point = river.Places.Length / 2;
        var across = river.Across(point) * side;
        // The place is 0.3 of the width from the river's middle. From afar the river is drawn
        // broader, so without being moved it would lie in the water.
        var place = river.Places[point] + across * (river.Widths[point] * 0.3f);
        var shown = Waters.FindBank(place, 60)!.Value.Clear(place, reach, distance);
        var breadth = Courses.BreadthAt(distance);
        // The drawn river also sways more the broader it is, so its middle is moved by the sway
        // times the breadth beyond 1. At breadth 1 the middle is the true one.
        var middle = river.Places[point] + river.Sways[point] * (breadth - 1);
        // The near edge of what is shown, its distance less its reach, must be clear of the water
        // but not far off. For a width of 10 and a breadth of 5 the lower limit would be 10 × 5 ×
        // 0.24 = 12.
        Assert.InRange(Vector2.Dot(shown - middle, across) - reach, river.Widths[point] * breadth * 0.24f, 60);
    }

    [Fact]
    public void A_finger_on_the_tents_means_the_band_that_stands_before_them()
    {
        Look(Me.CityPosition, 600);
        Objects.CreateFieldObject(Records.Monster(Monster, Free), isFieldSpawnInView: true);
        Runtime.Step(60);
        var view = Views.GetFieldObject(Monster)!;
        var camp = view.FindAllBelow<WorldSprite>().First(sprite => sprite.Sprite?.Name?.Contains("camp-") == true)!;
        var roof = MathUtil.SwizzleXY(camp.Owner.Position) + new Vector2(0, camp.Bounds.Width * 0.3f);
        // The roof must lie outside the radius around the band. If it were within, the finger
        // would find the band there anyway and the tents would not be tested.
        Assert.True(Vector2.Distance(roof, view.GetWorldPosition()) > view.ShownRadius);
        foreach (var place in (Vector2[])[roof, view.GetWorldPosition()])
            Assert.Equal([view], InputStatics.FindAllInputReceiver2D(Lens.Main!.ToScreen(new Vector3(place, 0)), place));
    }

    [Fact]
    public void A_finger_on_a_troop_means_it_also_where_it_stands_on_a_resource_field()
    {
        Look(Me.CityPosition, 600);
        var field = new AllianceResourceObjectData
        {
            objectId = Gather,
            type = EFieldObjectType.AllianceResourceObject,
            position = Free,
            templateId = 1,
            battleData = new(),
            allianceInitial = "",
            allianceName = "",
            symbol = new(),
        };
        Objects.CreateFieldObject(field, isFieldSpawnInView: false);
        Objects.CreateFieldObject(Records.UserTroop(Troop, Free + new Vector2(3, 0)), isFieldSpawnInView: false);
        Runtime.Step(60);
        // The troop's figures stand beside its position.
        var place = MathUtil.SwizzleXY(Views.GetFieldObject(Troop)!.Centre.Position);
        // The troop is 3 units from the middle of the field, so both may be found. Only the first
        // one counts, and that has to be the troop.
        var found = InputStatics.FindAllInputReceiver2D(Lens.Main!.ToScreen(new Vector3(place, 0)), place);
        Assert.Equal(Troop, ((FieldObjectBase)found[0]!).GetObjectId());
    }

    // Returns the nearest wood that is whole. Some woods close to the city have made room for the city itself.
    private static DecoGroupController FindWoodNearCity() =>
        DecoUpdater
            .Instance.Groups.Where(static one => one is { IsSeen: true, Wood.Enabled: true })
            .MinBy(static one => Vector2.Distance(MathUtil.SwizzleXY(one.Owner.Position), Me.CityPosition))!;

    [Fact]
    public void A_wood_parts_around_soldiers_and_closes_behind_them()
    {
        Look(Me.CityPosition, 600);
        var group = FindWoodNearCity();
        var wood = group.Wood!;
        Objects.CreateFieldObject(Records.UserTroop(Troop, MathUtil.SwizzleXY(group.Owner.Position)), isFieldSpawnInView: false);
        Runtime.Step(60);
        // While a wood is parted its whole sprite is off and a mesh below it draws the trees that
        // are left. So these two checks belong together, as do the opposite ones at the end.
        Assert.False(wood.Enabled);
        Assert.NotNull(wood.Owner.FindBelow<WorldMesh>());

        Objects.DestroyFieldObject(Troop, EDestroyReason.DeleteLatest);
        // The first number is in seconds, the second the length of a frame. After 15 seconds the
        // wood is still open, and after 65 it has to be whole again.
        Runtime.Run(15, 1 / 30.0);
        Assert.False(wood.Enabled);
        Runtime.Run(50, 1 / 30.0);
        Assert.True(wood.Enabled);
        Assert.Null(wood.Owner.FindBelow<WorldMesh>());
    }

    [Fact]
    public void A_wood_parts_as_soon_where_frames_are_slow()
    {
        Look(Me.CityPosition, 600);
        var group = FindWoodNearCity();
        Objects.CreateFieldObject(Records.UserTroop(Troop, MathUtil.SwizzleXY(group.Owner.Position)), isFieldSpawnInView: false);
        // Waits until each object has been checked once for whether it is in view.
        Runtime.Step(FieldObjectUpdater.FramesBetweenLooks);
        // Four frames of 0.2 seconds. A parting that went on by a fixed share per frame would be
        // far behind here, so it has to go by the time that has passed.
        Runtime.Run(0.8, 0.2);
        Assert.False(group.Wood!.Enabled);
    }

    [Fact]
    public void A_wood_is_as_large_however_small_the_cameras_last_step_was()
    {
        Look(Me.CityPosition, 600);
        var wood = FindWoodNearCity().Owner;
        var size = wood.Scale;
        // Comes back to 600 by a last step of only 10. If such a small step were passed over, the
        // wood would keep the size it had at 610.
        Look(Me.CityPosition, 700);
        Look(Me.CityPosition, 610);
        Look(Me.CityPosition, 600);
        Assert.Equal(size, wood.Scale);
    }

    [Fact]
    public void Where_a_nest_was_beaten_no_tree_comes_back_before_the_players_eyes_or_while_he_is_away()
    {
        Look(Me.CityPosition, 600);
        var group = FindWoodNearCity();
        var place = MathUtil.SwizzleXY(group.Owner.Position);
        Objects.CreateFieldObject(Records.Nest(900_100, place), isFieldSpawnInView: false);
        Runtime.Step(60);
        Assert.False(group.Wood!.Enabled);

        Objects.DestroyFieldObject(900_100, EDestroyReason.DeleteLatest);
        // The camera stays where it is, so for these 600 frames the player would see trees come
        // back.
        Runtime.Step(600);
        Assert.False(group.Wood.Enabled);

        Look(place + new Vector2(1500, 0), 600);
        Look(place, 600);
        // Looks for the wood again, as after the journey another controller may stand at this
        // place. Parted woods are let through here, unlike in FindWoodNearCity, because a parted
        // one is just what is expected.
        var there = DecoUpdater
            .Instance.Groups.Where(static one => one is { IsSeen: true, Wood: not null })
            .MinBy(one => Vector2.Distance(MathUtil.SwizzleXY(one.Owner.Position), place))!;
        Assert.False(there.Wood!.Enabled);
    }

    [Fact]
    public void A_city_that_lands_in_a_wood_takes_only_the_trees_on_its_own_ground()
    {
        Look(Me.CityPosition, 600);
        var group = FindWoodNearCity();
        var wood = group.Wood!;
        Objects.CreateFieldObject(
            Records.City(900_100, MathUtil.SwizzleXY(group.Owner.Position) + new Vector2(group.DrawnReach, 0)),
            isFieldSpawnInView: false
        );
        Runtime.Step(60);
        Assert.True(group.IsSeen);
        Assert.False(wood.Enabled);
        Assert.NotNull(wood.Owner.FindBelow<WorldMesh>());
    }

    [Fact]
    public void A_wood_has_parted_around_a_camp_before_a_flight_from_the_plan_comes_to_it()
    {
        Look(Me.CityPosition, 600);
        var place = MathUtil.SwizzleXY(FindWoodNearCity().Owner.Position);
        Look(place, 90_000);
        // The flight is not awaited; the steps below carry it on. The camp is created two frames
        // after the start, when the camera is still on its way.
        Camera.FlyTo(new CameraView(place, 450), 1).Forget();
        Runtime.Step(2);
        Objects.CreateFieldObject(Records.Monster(Monster, place), isFieldSpawnInView: false);
        WorldSprite? wood = null;
        while (Camera.IsFilterView)
        {
            // Searches before each step, so after the loop this holds the wood found in the last
            // frame before the flight's view ended. It compares the places that FindAhead gives,
            // not where the woods are at that moment.
            wood = DecoUpdater
                .Instance.Groups.Where(static one => one is { IsSeen: true, Wood: not null })
                .MinBy(one => Vector2.Distance(Wood.FindAhead(one.Owner).Place, place))
                ?.Wood;
            Runtime.Step(1);
        }
        Assert.False(wood!.Enabled);
    }

    [Fact]
    public void The_plan_gives_way_to_the_woods_of_the_map_once_all_of_them_are_there()
    {
        Look(Me.CityPosition, 3300);
        var plan = MapPlan.Current!;
        Camera.DistanceFromViewPoint = 2400;
        // As long as the plan still has its woods, the plants of the map must not be seen, or both
        // would be drawn together. The limit of 120 frames also keeps the loop from running on for
        // ever.
        for (var frames = 0; plan.HasWoods; frames++)
        {
            Assert.False(ArePlantsSeen());
            Assert.InRange(frames, 0, 120);
            Runtime.Step(1);
        }
        Assert.True(ArePlantsSeen());
        Assert.True(TerrainManager.Instance.IsLaid && DecoUpdater.Instance.ExpectPlants());

        // The shift comes before the &, so this tests the one bit of the plants' layer in the
        // camera's mask. For a layer of 3 that would be the bit 8.
        static bool ArePlantsSeen() => (Lens.Main!.Mask & 1 << DecoGroupController.Layer) != 0;
    }

    [Fact]
    public void What_stands_beside_a_city_is_the_same_however_high_the_camera_was_when_it_came()
    {
        // Spreads eight cities in rows of three; the division is one of whole numbers. Id 1 stands
        // at (0, -40) from the player's city and id 8 at (60, 40).
        foreach (var id in Enumerable.Range(1, 8))
            Objects.CreateFieldObject(
                Records.City(900_100 + id, Me.CityPosition + new Vector2(id % 3 * 60 - 60, id / 3 * 40 - 40)),
                isFieldSpawnInView: false
            );
        // The first time the camera comes to 600 from 1150, the second time from 2700. What is
        // seen at 600 must not depend on that.
        Look(Me.CityPosition, 1150);
        Look(Me.CityPosition, 600);
        var first = Sights();
        Assert.Contains(first, static sight => sight.IsSeen);
        Look(Me.CityPosition, 2700);
        Look(Me.CityPosition, 600);
        // Only trees on which an army has trodden may differ.
        foreach (var (before, after) in first.Zip(Sights()))
            Assert.True(before == after || before.IsTrodden || after.IsTrodden, $"{before} has become {after}");

        // Lists the plants in the order of the cities' ids, so that Zip compares each plant with
        // itself. The mirroring is counted only for plants that are seen; for hidden ones it is
        // false.
        List<(string? Name, bool IsSeen, bool IsMirrored, bool IsTrodden)> Sights() =>
            [
                .. Enumerable
                    .Range(900_101, 8)
                    .SelectMany(id => Views.GetFieldObject(id)!.FindAllBelow<DecoGroupController>())
                    .Select(static group => (group.IsSeen, View: group.FindBelow<WorldSprite>()!, group.IsTrodden))
                    .Select(static one =>
                        (one.View.Sprite?.Name, one.IsSeen, one.IsSeen && one.View.Owner.LocalScale.X < 0, one.IsTrodden)
                    ),
            ];
    }

    [Theory]
    [InlineData(4180, 6360)]
    [InlineData(5000, 800)]
    public void No_wood_reaches_over_the_border_of_snow_or_sand(int x, int y)
    {
        Look(new Vector2(x, y), 1000);
        var woods = DecoUpdater.Instance.Groups.Where(static group => group is { IsSeen: true, Wood: not null }).ToList();
        Assert.NotEmpty(woods);
        foreach (var wood in woods)
        {
            // Takes a point on the left and one on the right, each at 0.9 of the wood's radius.
            // Different ground at the two would mean that the wood lies across the border.
            var (place, reach) = (MathUtil.SwizzleXY(wood.Owner.Position), new Vector2(wood.CollisionRadius * 0.9f, 0));
            Assert.Equal(TerrainManager.Instance.GroundAt(place - reach), TerrainManager.Instance.GroundAt(place + reach));
        }
    }

    [Fact]
    public void Rocks_of_the_desert_stand_on_sand_alone()
    {
        Look(new Vector2(6500, 3300), 1000);
        // Knows rocks by the name of their first look. A group without a look gives null and is no
        // rock.
        var rocks = DecoUpdater.Instance.Groups.Where(static group => group.IsSeen && IsRock(group.LookAt(0)?.Name)).ToList();
        Assert.NotEmpty(rocks);
        Assert.All(rocks, rock => Assert.Equal(GroundKind.Sand, TerrainManager.Instance.GroundAt(MathUtil.SwizzleXY(rock.Owner.Position))));

        static bool IsRock(string? name) => name is not null && (name.StartsWith("arch") || name.StartsWith("mesa-"));
    }

    [Fact]
    public void No_brook_springs_below_a_camp()
    {
        Look(new Vector2(4300, 3700), 1000);
        var brook = DecoUpdater.Instance.Groups.First(static group =>
            group.IsSeen && group.LookAt(0) is { } look && look.Name.StartsWith("brook-")
        )!;
        // Ground that is taken to the left or right hides the brook, while the same ground 20
        // above it does not.
        Assert.False(HasRoomBeside(new Vector2(20, 0)));
        Assert.False(HasRoomBeside(new Vector2(-20, 0)));
        Assert.True(HasRoomBeside(new Vector2(0, 20)));

        bool HasRoomBeside(Vector2 away)
        {
            // Each call hands over the whole list of taken ground, so what the call before had set
            // no longer counts. EndFade brings the result at once, without stepping frames.
            brook.HandleAsyncUpdate([new TakenGround(MathUtil.SwizzleXY(brook.Owner.Position) + away, 5)]);
            brook.EndFade();
            return brook.IsSeen;
        }
    }

    [Fact]
    public void No_bush_lies_on_the_treetops_at_a_mountains_foot()
    {
        Look(new Vector2(3945, 4655), 2000);
        var crowns = TerrainManager
            .Instance.Landscape.Ridges.WoodsBehind.SelectMany(static woods => woods)
            .Select(static wood => (wood with { Rank = 0 }).Grown(1, 1))
            .Select(static ground => Area.Around(ground.Centre, ground.Size / 3))
            .ToList();
        var plants = DecoUpdater.Instance.Groups.Where(static group => group.IsSeen && group.Wood is null).ToList();
        Assert.NotEmpty(plants);
        Assert.DoesNotContain(plants, plant => crowns.Exists(one => one.Contains(MathUtil.SwizzleXY(plant.Owner.Position))));
    }

    [Fact]
    public void The_ground_is_there_wherever_the_camera_goes_and_gives_way_to_cities()
    {
        var ground = Runtime
            .Scenes.Persistent.Roots.Select(root => root.FindBelow<FieldTransformObject>())
            .First(one => one is not null)!
            .MainField.Get(FieldTransform.EFlag.Terrain)!;
        foreach (
            var (place, distance) in (IEnumerable<(Vector2, float)>)
                [(Me.CityPosition, 600), (new(100, 100), 2700), (new(6000, 2000), 2700), (Me.CityPosition, 2700)]
        )
        {
            Look(place, distance);
            // Cuts the view to the map, because beyond it there need be no ground.
            var view = Camera.ViewBox2D.Intersect(new Area(0, 0, 8000, 8000));
            var chunks = ground
                .Owner.FindAllBelow<ChunkProxy>()
                .Where(chunk => chunk.IsActive)
                .Select(chunk => chunk.Owner.Position)
                .ToList();
            // Goes over the view in steps of 100, half the side of a piece of ground, so no piece
            // is passed over.
            for (var x = view.X + 1; x < view.Right; x += 100)
            for (var y = view.Y + 1; y < view.Top; y += 100)
                Assert.Single(
                    chunks,
                    chunk =>
                        Math.Abs(chunk.X - x) <= 100
                        && Math.Abs(chunk.Y - y) <= 100
                        && Math.Floor(x / 200) == Math.Floor(chunk.X / 200)
                        && Math.Floor(y / 200) == Math.Floor(chunk.Y / 200)
                );
            // Keeps the pieces of earlier places from piling up while the camera moves on.
            Assert.True(chunks.Count < 60);
        }

        var city = Views.GetFieldObject(Me.CityObjectId)!;
        var woods = ground.FindAllBelow<DecoGroupController>().Where(group => group.IsActive && group.Wood is null).ToList();
        Assert.NotEmpty(woods);
        Assert.All(
            woods,
            group =>
                Assert.True(
                    Vector2.Distance(city.GetWorldPosition(), MathUtil.SwizzleXY(group.Owner.Position))
                        >= city.CollisionRadius + group.CollisionRadius
                )
        );
        Assert.All(woods, group => Assert.Equal(0, group.Owner.Children[0].Angles.Z, 0.01f));
    }
}
