/*
 * Plays a grown city through cheats, presses and taps, and checks the state that the game's
 * singleton managers hold afterwards. Actions, Wall and People read those managers anew at each
 * use, so a test sees walkers come and go while the game runs. An operation is started first, then
 * Until advances the game to the expected state. The path-finder test is the exception: it builds
 * its own finder and needs no running city.
 */
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the grown city's list of things to do, its wall and its people, by taps, beside a realm.</summary>
public sealed class CityLifeTests : CityTest
{
    protected override bool Grown => true;

    private static CityActionManager Actions => CityActionManager.Instance;
    private static WallStatusData Wall => GovernorManager.Instance.WallStatusData;
    private static IReadOnlyList<VillageNpcStateMachine> People => VillageNpcManager.Instance.VillageNpcs;

    /// <summary>
    /// Single makes the lookup fail if an id is missing or stands in more than one category.
    /// </summary>
    private static CityActionManager.InfoData Entry(string id) =>
        Actions.CategoryDatas.SelectMany(data => data.InfoDataList).Single(entry => entry.Node.Id == id);

    [Fact]
    public void The_list_leads_to_an_idle_barracks_marks_it_again_when_it_is_done_and_finds_work_for_a_builder()
    {
        var barracks = Entry("InfantryTraining");
        Assert.True(barracks.ReddotFlag);
        Press("CityActions");
        Press("Action_InfantryTraining");
        Until(() => Find(EBuildingType.InfantryTraining).IsSelected && Told == "");
        // Following the entry to the barracks has cleared its red dot. The second value shows that
        // Builder_2 has something to offer.
        Assert.Equal((false, true), (barracks.ReddotFlag, Entry("Builder_2").State != DataCenter.ECityActionShortCutType.None));

        var order = new DataCenter.TrainingOrder(new TrainingBuilding(barracks.Building!).Soldiers[0], 500);
        TrainingManager.Instance.Training(barracks.Building!, order, instant: false).Forget();
        // The state must first drop to None, which shows that the order has begun. Only then is
        // there a job to wait for, and Complete can follow.
        Until(() => barracks.State == DataCenter.ECityActionShortCutType.None);
        WaitFor(TrainingManager.Instance.JobAt(barracks.Building!)!);
        Until(() => barracks.State == DataCenter.ECityActionShortCutType.Complete);
        Press("CityActions");
        Press("close");
        Until(() => Told == "");
        // Opening and closing the list leaves the dot alone; it was pressing the entry that
        // cleared it earlier.
        Assert.True(barracks.ReddotFlag);

        // The temple's next level needs a higher castle, so the builder's entry leads to the castle.
        Press("CityActions");
        Press("Action_Builder_1");
        Until(() => Find(EBuildingType.Castle).IsSelected);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_tree_behind_the_temple_is_seen_through_it_as_long_as_it_is_selected()
    {
        var temple = Find(EBuildingType.Temple);
        var behind = temple.GetWorldPosition() + new System.Numerics.Vector2(0, 1);
        // Takes the decoration nearest to a point one unit further along Y than the temple, among
        // those lying beyond that point.
        var tree = ConstructionManager
            .Instance.Tiler!.GetVillageObjects<Decoration>()
            .Where(one => one.GetWorldPosition().Y > behind.Y)
            .MinBy(one => System.Numerics.Vector2.Distance(one.GetWorldPosition(), behind))!;
        tree.ReverseSelector();
        // Four seconds in small frames give the temple time to fade before its solidity is read.
        Runtime.Run(4, 1 / 30.0);
        Assert.True(temple.Visual!.Solidity < 0.5f);
    }

    [Fact]
    public void Two_neighbours_in_view_are_both_whole()
    {
        var others = FieldObjectContextManager.Instance.FieldObjects.OfType<FieldObjectCity>().Where(static one => !one.IsMyCity).ToList();
        // The comparison of ids keeps each pair once and no city with itself: ids 3, 5 and 9 give
        // (3, 5), (3, 9) and (5, 9).
        var (one, other) = others
            .SelectMany(one => others.Where(other => other.ObjectId > one.ObjectId).Select(other => (one, other)))
            .MinBy(static pair => System.Numerics.Vector2.Distance(pair.one.Position, pair.other.Position));
        CameraManager.Instance.SetViewPointOnField((one.Position + other.Position) / 2);
        CameraManager.Instance.DistanceFromViewPoint = 245;
        Until(() => IsWhole(one) && IsWhole(other));
        // Moving away from 245 to 600 must take both villages down again, so the test covers
        // leaving as well as arriving.
        CameraManager.Instance.DistanceFromViewPoint = 600;
        Until(() => !IsWhole(one) && !IsWhole(other));

        // A city counts as whole only when it has a view and that view's village is initialized. A
        // missing view or village gives false.
        static bool IsWhole(FieldObjectCity city) =>
            FieldObjectManager.Instance.GetFieldObject<City>(city.ObjectId) is { } view
            && VillageManager.Instance.OtherVillageOf(view) is { IsInitialize: true };
    }

    [Fact]
    public void A_touch_on_the_mark_of_the_wall_means_the_wall_each_time()
    {
        var wall = Find(EBuildingType.Wall);
        Cheat("BuildingUpgradeByType", "Temple");
        Until(() => wall.BearsUpgradeMark);
        UIManager.Instance.ClosePopupAll();
        UIManager.Instance.SetEnableFloatings(false);
        for (var touches = 0; touches < 2; touches++)
        {
            // Without this, the second round would pass on the selection left by the first touch.
            VillageManager.Instance.MyVillageUnselect();
            Look(EBuildingType.Temple);
            // The mark's place in the field is turned into a screen point, so the tap lands on the
            // mark and not on the wall's own ground.
            Fingers.Tap(CameraManager.Instance.FieldToScreenPoint(wall.Owner.FindAllBelow<CalmMarker>().Single().Owner.Position));
            Until(() => wall.IsSelected);
        }
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_wall_answers_wherever_it_is_touched_also_on_fire()
    {
        Cheat("CityRaid");
        var wall = Find(EBuildingType.Wall);
        var village = VillageManager.Instance.MyVillage!;
        var half = LogicalGridPositionData
            .Instance.GetLogicalGridPositionValue(VillageManager.MyVillageData.LatestAge.Value)!
            .NegativeHalfSizeX;
        UIManager.Instance.SetEnableFloatings(false);
        List<string> silent = [];
        // Walks along two sides of the wall in steps of 5, keeping off the corners. With a half
        // size of 20, along runs from -16 to 14, which makes 7 places on each side and 14 taps.
        for (var along = 4 - half; along < half - 3; along += 5)
            foreach (var (x, y) in new[] { ((float)along, -half + 0.2f), (-half + 0.2f, along) })
            {
                VillageManager.Instance.MyVillageUnselect();
                // The grid place is relative to the castle, so the castle's own position is added
                // before the camera and the finger use it.
                var place = MathUtil.SwizzleXY(village.Castle!.Owner.Position + GridPosition.GridPositionToLocalPosition(x, y));
                CameraManager.Instance.SetViewPointOnField(place, teleport: true);
                Runtime.Run(0.5, 0.05);
                Fingers.Tap(CameraManager.Instance.FieldToScreenPoint(new System.Numerics.Vector3(place, 0)));
                Runtime.Run(0.5, 0.05);
                // Failures are gathered with the building that was selected instead, so one run
                // reports all the silent places.
                if (!wall.IsSelected)
                    silent.Add(
                        $"{x} {y}: {ConstructionManager.Instance.Tiler?.GetVillageObjects<Building>().FirstOrDefault(one => one.IsSelected)?.BuildingType}"
                    );
            }
        Assert.Empty(silent);
    }

    [Fact]
    public void A_raided_wall_is_put_out_repaired_once_and_manned()
    {
        Cheat("CityRaid");
        UIManager.Instance.OpenPopupAsync("UIBuildingWallPopup");
        // The balance is read before the fire is put out, as the check below expects exactly 5
        // gems to be gone.
        var gems = Owned(ECurrencyType.Gem);
        Assert.Equal(DataCenter.ECityActionShortCutType.StandBy, Entry("Fire").State);
        Press("PutOutFire");
        Press("button1");
        Until(() => Wall.CurrentState.Value == ESocialBuildingState.Smoking && Seen("PutOutFire") is null);
        Assert.Equal(DataCenter.ECityActionShortCutType.None, Entry("Fire").State);
        Assert.Equal(gems - 5, Owned(ECurrencyType.Gem));

        var hp = Wall.CurrentHp.Value;
        Press("RepairWall");
        // The second press must change nothing: hit points rise by 500 in all, not by 1000.
        Press("RepairWall");
        Assert.Equal(hp + 500, Wall.CurrentHp.Value);

        Press("SubDefender");
        Runtime.Run(0.5, 0.1);
        var list = Seen("list")!.Find<UICommanderList2>()!;
        var offered = list.GetCommanders(isApplyFilter: true);
        // The main commander already has a role on the wall, so the list for the second role must
        // leave him out.
        Assert.DoesNotContain(CommanderManager.Instance.GetCommander(ECommanderRoleType.Main), offered);
        // Raises the list's own event in place of a tap on a row. The list must offer at least two
        // commanders for this index to exist.
        list.ItemSelectEvent.Raise(offered[1]);
        Until(() => CommanderManager.Instance.GetCommander(ECommanderRoleType.Sub) == offered[1]);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_builder_walks_around_the_buildings_to_his_site_and_is_gone_with_the_camera()
    {
        Until(() => People.OfType<VillageBuilderNpcStateMachine>().Any());
        var builder = People.Last(one => one.Context.Commander.Id == "BuildNPC_1")!;
        // The site must accept an upgrade now and be visible, or the builder would get no work
        // there.
        var site = VillageManager
            .Instance.Tiler!.GetVillageObjects<Building>()
            .First(one => one.UpgradeRefusal is null && !one.IsInvisible)!;
        ConstructionManager.Instance.Upgrade(site, instant: false).Forget();
        var cells = VillageManager.Instance.CellsOf(MyCharacterContextManager.Instance.CharacterId);
        Until(
            () =>
            {
                // On a building's ground, the builder may only walk in the front rows.
                var (at, place) = (cells.At(builder.Context.CurGridPosition.Index), builder.Context.CurGridPosition);
                // Cells that share the building's own X or Y are its front rows. For a building at
                // (4, 4), the cell (4, 6) is allowed and (5, 5) fails. The check sits inside the
                // condition, so it is repeated along the way.
                Assert.False(at is Building && place.X > at.GridPosition.X && place.Y > at.GridPosition.Y);
                return builder.GetCurrTransitionableName() == "Build";
            },
            120
        );
        var (x, y, _) = builder.Context.CurGridPosition;
        // A square of 3 around the builder must touch the site. At (5, 5) it covers 4 to 6 both
        // ways, so he may stand beside the building or at its corner.
        Assert.True(VillageNpcContext.SquareOf(site).Overlaps(new GridPosition(x - 1, y - 1, 3)));

        CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.Field).Forget();
        Until(() => People.Count == 0);
        CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.MyVillage).Forget();
        // The walkers were removed with the village view, so the builder is looked up afresh. He
        // must be back at work soon, without repeating the long walk.
        Until(() => People.Any(one => one.GetCurrTransitionableName() == "Build"), 4);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_commander_in_charge_blesses_and_a_recruit_walks_to_the_temple()
    {
        var commander = CommanderManager.Instance.GetCommander("Sylva")!;
        DeployManager.Instance.RequestDeploy(commander, EBuildingType.Orchard).Forget();
        // Raising the event is enough to bring a recruit into the city.
        CommanderManager.Instance.OnAddCommander.Raise(CommanderManager.Instance.GetCommander("Theron")!);
        Until(() => People.OfType<VillageSummonNpcStateMachine>().Any());
        var recruit = People.OfType<VillageSummonNpcStateMachine>().Single();
        var hasBlessed = false;
        Until(
            () =>
            {
                // The blessing may be over before the recruit has gone, so it is remembered once
                // seen.
                hasBlessed |= People.Any(one => one.GetCurrTransitionableName() == "Bless");
                return hasBlessed && !People.Contains(recruit);
            },
            200
        );
        // The recruit has left People by now, but his context still holds the last cell he stood
        // on.
        var (x, y, _) = recruit.Context.CurGridPosition;
        Assert.True(VillageNpcContext.SquareOf(Find(EBuildingType.Temple)).Overlaps(new GridPosition(x - 1, y - 1, 3)));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_way_cuts_no_corner_and_a_closed_wall_has_none()
    {
        var ways = new VillageNpcPathFinder(3);
        ways.InitVillageGridMapData(EAge.AGE3);
        var (start, target) = (new GridPosition(-2, 2), new GridPosition(2, -2));
        // Closes the diagonal between start and target. Its cells touch only at corners, so a step
        // such as (0, 1) to (1, 0) would slip through if corners could be cut.
        ways.SetWalls(cell => cell.X == cell.Y);
        Assert.Null(ways.PathFinding(start, target));

        // Opens the diagonal at (3, 3) alone, so a valid way has to pass through that cell.
        ways.SetWalls(cell => cell.X == cell.Y && cell.X != 3);
        var way = ways.PathFinding(start, target)!;
        Assert.Equal((start, target), (way[0], way[^1]));
        Assert.Contains(new GridPosition(3, 3), way);

        // With every cell closed, the random search must also return null instead of a way.
        ways.SetWalls(_ => true);
        Assert.Null(ways.PathFindingRandomly(start));
    }
}
