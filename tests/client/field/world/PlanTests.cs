/*
 * Runs the client against a realm and reads the plan's markers at several camera distances.
 * LookFrom sets a distance and lets the game run, so tests also call it with an unchanged distance
 * just to let the markers catch up. Changes arrive in three ways: through cheats or the realm
 * itself, through alliance and territory messages handed straight to their managers, or through
 * places that a test spawns on the plan. Places made by a test have small ids such as 7 and 8, by
 * which it finds them again.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the plan of the world, the view from farthest away, in the whole game beside a realm.</summary>
public sealed class PlanTests : BootTest
{
    private const float FarthestOut = 40000;

    public PlanTests()
    {
        StartGame();
        StartRealm();
        Enter();
    }

    private static FilterViewManager Plan => FilterViewManager.Instance;
    private static CameraManager Camera => CameraManager.Instance;

    /// <summary>
    /// A fresh list on each access, so a result that was kept doesn't follow later changes of the
    /// plan.
    /// </summary>
    private static List<FilterViewCommon> Marked => [.. Plan.FilterMapObjectList.Select(marker => marker.FilterViewData!)];

    private static bool IsMarked(EFieldObjectType kind) => Marked.Exists(place => place.GetObjectType() == kind);

    private void LookFrom(float distance)
    {
        Camera.DistanceFromViewPoint = distance;
        Runtime.Run(3, 1 / 30d);
    }

    [Fact]
    public void Markers_follow_the_legend_and_keep_out_of_the_fog()
    {
        LookFrom(FarthestOut);
        // Assert.All also passes on an empty list, so this line makes sure that the two checks
        // below it have something to check.
        Assert.True(IsMarked(EFieldObjectType.City));
        Assert.All(Marked, place => Assert.True(FogManager.Instance.FogData.IsAreaVisible(place.GetWorldPosition(), 10)));
        Assert.All(Marked, place => Assert.False(place.IsMineOrAlly()));

        Cheat("FogAllClear");
        LookFrom(FarthestOut);
        Assert.True(IsMarked(EFieldObjectType.AllianceBuilding));
        Assert.False(IsMarked(EFieldObjectType.AllianceResourceObject));
        Assert.NotEmpty(FilterViewTerrainManager.Instance.Grid.Held);

        // The legend decides between forts and alliance resources, while cities appear under both.
        Plan.CurrentFilterViewLegend = EFilterViewLegend.AllianceResource;
        LookFrom(FarthestOut);
        Assert.False(IsMarked(EFieldObjectType.AllianceBuilding));
        Assert.True(IsMarked(EFieldObjectType.AllianceResourceObject) && IsMarked(EFieldObjectType.City));

        LookFrom(600);
        Assert.Empty(Marked);
    }

    [Fact]
    public void Fog_that_fades_in_two_distant_places_uncovers_nothing_between_them()
    {
        LookFrom(FarthestOut);
        var fog = FogManager.Instance.FogData;
        using var west = new FieldObjectVisionGroupData(fog, EFieldObjectType.UserTroop, new(1500, 6500));
        using var east = new FieldObjectVisionGroupData(fog, EFieldObjectType.UserTroop, new(6500, 6500));
        // Few enough steps for both places to be still fading. If one rectangle enclosed all
        // changing fog, it would reach from x = 1500 to 6500 and include the place in the middle.
        Runtime.Step(5);
        Assert.False(fog.IsAreaVisible(new(4000, 6500), 10));
    }

    [Fact]
    public void Strangers_cities_are_marked_as_soon_as_the_plan_is_seen()
    {
        Cheat("FogAllClear");
        LookFrom(2500);
        Assert.Empty(Marked);
        // Set directly, without LookFrom, because the markers must be there after a single step
        // and not only after a while.
        Camera.DistanceFromViewPoint = 6000;
        Runtime.Step();
        Assert.True(IsMarked(EFieldObjectType.City));
    }

    [Fact]
    public void A_strangers_fallen_fort_leaves_the_plan()
    {
        Cheat("FogAllClear");
        LookFrom(FarthestOut);
        var forts = Forts();
        // Removed in the realm alone, so the client has to learn of it by itself. The plan is
        // left, time passes, and the next look must no longer show the fort.
        InRealm(_ => Realm!.Feature<global::Realm.MapFeature>().Remove(forts[0]));
        LookFrom(600);
        Runtime.Run(30, 0.5);
        LookFrom(FarthestOut);
        Assert.Equal(forts[1..], Forts());

        // Sorted by id, so that the comparison doesn't depend on the order of the markers.
        static List<long> Forts() =>
            [
                .. Marked
                    .Where(place => place.GetObjectType() == EFieldObjectType.AllianceBuilding)
                    .Select(fort => fort.GetObjectId())
                    .Order(),
            ];
    }

    /// <summary>Looks for the beaten dragon's id, since the realm soon places another dragon.</summary>
    [Fact]
    public void A_beaten_dragon_leaves_the_plan()
    {
        Cheat("FogAllClear");
        LookFrom(FarthestOut);
        var dragon = Marked.Find(place => place.GetObjectType() == EFieldObjectType.RaidBoss)!.GetObjectId();
        InRealm(_ => Realm!.Feature<global::Realm.MapFeature>().Remove(dragon));
        LookFrom(600);
        Runtime.Run(30, 0.5);
        LookFrom(FarthestOut);
        Assert.DoesNotContain(Marked, place => place.GetObjectId() == dragon);
    }

    [Fact]
    public void A_member_who_moves_takes_the_marker_and_the_vision_along()
    {
        var (from, to) = (new Vector2(1500, 4000), new Vector2(6500, 4000));
        AllianceManager.Instance.OnSC_INIT_ALLIANCE_CITY(new() { data = [new AllianceCityData { objectId = 7, position = from }] });
        // Lets the marker and the vision arise at the first place, so that the move has something
        // to take away.
        LookFrom(FarthestOut);
        AllianceManager.Instance.OnSC_CHANGE_ALLIANCE_CITY(
            new()
            {
                added = [],
                deleted = [],
                updated = [new AllianceCityData { objectId = 7, position = to }],
            }
        );
        LookFrom(FarthestOut);
        // Single also fails if the old marker stayed beside the new one.
        Assert.Equal(to, Marked.Single(place => place.IsAlly()).GetWorldPosition());
        Assert.False(FogManager.Instance.FogData.IsIndexVisible(FogData.IndexAt(from)));

        // Clearing the vision must remove the allies' markers as well.
        AllianceManager.Instance.ClearVisionData();
        Assert.DoesNotContain(Marked, place => place.IsAlly());
    }

    [Fact]
    public void A_city_gives_way_to_what_matters_more()
    {
        var place = new Vector2(1500, 4000);
        Cheat("FogAllClear");
        AllianceManager.Instance.OnSC_INIT_ALLIANCE_CITY(new() { data = [new AllianceCityData { objectId = 7, position = place }] });
        LookFrom(20_000);
        Assert.Equal(1, Marker(7).Room);

        var boss = new FilterViewData
        {
            objectId = 8,
            type = EFieldObjectType.RaidBoss,
            position = place + new Vector2(10),
        };
        Plan.SpawnOrUpdate(boss);
        LookFrom(20_000);
        // A Room of 0 means that the marker has given way. The city's marker stays in the list and
        // gets its room back when the boss is gone.
        Assert.Equal((0, 1), (Marker(7).Room, Marker(8).Room));

        Plan.Despawn(boss);
        LookFrom(20_000);
        Assert.Equal(1, Marker(7).Room);

        static FilterMapFieldObjectBase Marker(long id) => Plan.FilterMapObjectList.Single(one => one.FilterViewData!.GetObjectId() == id);
    }

    [Fact]
    public void From_anywhere_on_its_icon_the_wheel_leads_into_the_players_city()
    {
        LookFrom(20_000);
        // Beside the city's exact point but still on its icon. The mouse then stays where it is,
        // so a zoom that merely followed it could miss the city.
        var mouse = Camera.FieldToScreenPoint(new Vector3(Camera.MyCityPosition!.Value, 0)) + new Vector2(12, 20);
        // At most 30 turns, so a camera that never arrives fails the assertion and doesn't loop
        // forever.
        for (var i = 0; i < 30 && !Camera.IsCurrentViewCityMine; i++)
        {
            Camera.OnWheel(mouse, 1);
            Runtime.Run(0.5, 1 / 30d);
        }
        Assert.True(Camera.IsCurrentViewCityMine);
    }

    [Fact]
    public void A_name_gives_way_to_the_icon_below_it_and_comes_back()
    {
        Cheat("FogAllClear");
        LookFrom(6000);
        var place = Marked.Find(static one => one.GetObjectType() == EFieldObjectType.AllianceBuilding)!.GetWorldPosition();
        Camera.SetViewPointOnField(place, teleport: true);
        // The fort is now in the middle of the screen, and its name needs time to be laid out
        // there before its position is read.
        LookFrom(6000);
        var name = Plan.FilterMapObjectList.Single(one => one.FilterViewData!.GetWorldPosition() == place).Tag!;
        var belowIcon = name.Owner.MakeRect().OnScreen.Centre;
        // A name belongs to its marker: a point on it finds the same place as the icon.
        Assert.Equal(place, Plan.FindPlaceAt(belowIcon));

        var boss = new FilterViewData
        {
            objectId = 8,
            type = EFieldObjectType.RaidBoss,
            position = MathUtil.SwizzleXY(Camera.ScreenToFieldPoint(belowIcon)),
        };
        Plan.SpawnOrUpdate(boss);
        LookFrom(6000);
        Assert.False(name.HasRoom);

        Plan.Despawn(boss);
        LookFrom(6000);
        Assert.True(name.HasRoom);
    }

    [Fact]
    public void Where_the_main_screens_corners_are_gone_a_long_message_stands_in_the_middle()
    {
        LookFrom(FarthestOut);
        UIToastManager.Instance.ShowToast("CameraNotice_FieldView", "A message that would reach below the events in the upper right");
        Runtime.Run(0.5, 1 / 30d);
        var toast = UIManager.Instance.RootCanvas.Owner.FindBelow<UIToastMessage>()!.Owner.MakeRect().OnScreen;
        Assert.Equal(Screen.Size.X / 2, toast.Centre.X, 1f);
    }

    [Fact]
    public void Land_that_a_reply_leaves_out_is_gone_and_places_outside_the_world_are_never_marked()
    {
        LookFrom(FarthestOut);
        // The reply lists no land, and what was held before must go, not merely stay without an
        // update.
        FilterViewTerrainManager.Instance.OnSC_TERRITORY_FILTER_VIEW_REQUEST(new() { viewTerritories = [] });
        Assert.Empty(FilterViewTerrainManager.Instance.Grid.Held);

        Plan.SpawnOrUpdate(
            new FilterViewData
            {
                objectId = 5,
                type = EFieldObjectType.City,
                position = new(float.NaN, 4000),
            }
        );
        LookFrom(FarthestOut);
        Assert.DoesNotContain(Marked, place => place.GetObjectId() == 5);
    }

    [Fact]
    public void A_tap_on_the_minimap_goes_to_the_very_place_that_is_shown_there()
    {
        LookFrom(4000);
        var place = new Vector2(1200, 6800);
        // ToScreen gives the point at which the minimap shows the place, and the tap has to lead
        // back to it within one unit.
        Fingers.Tap(Seen("minimap")!.Find<UIMinimap>()!.ToScreen(place));
        Runtime.Step(10);
        Assert.InRange(Vector2.Distance(Camera.ViewPointOnField, place), 0, 1);
    }
}
