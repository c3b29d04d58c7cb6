/*
 * Builds small scenes around a free spot near the player's city by handing records straight to
 * Objects, and then reads what Views draws from them. The Show methods put an object on the map,
 * while Fight, Stay and TellNest change its state as an update would. A fight here changes only
 * when a test sends an update, so amounts stay fixed and only the pictures move. Time passes only
 * through Runtime, often in frames of 1/30 second, and what is checked without running it is the
 * immediate effect of an update. Data and view can disagree on purpose: an army is drawn beside a
 * city while its data lies in the middle of it.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests how armies are drawn in fights, with records as the server sends them.</summary>
public class FightViewTests : ViewTest
{
    /// <summary>
    /// Objects and views are both looked up by these ids, so they must differ from each other.
    /// Tests also count upwards from them: camps take 900_102 to 900_116, and the members of a
    /// rally 900_008 to 900_011 on top of 900_000.
    /// </summary>
    private const long Army = 900_001;
    private const long Monsters = 900_002;
    private const long Town = 900_003;
    private const long Dragon = 900_004;
    private const long Nest = 900_005;
    private const long Field = 900_006;
    private const long Rally = 900_007;

    // The template id of the weakest giant.
    private const int WeakestGiant = 101;

    /// <summary>
    /// Lies away from the player's own city, so that its houses do not interfere with the scene.
    /// </summary>
    private static Vector2 Free => Me.CityPosition + new Vector2(60, 30);

    /// <summary>
    /// Serves records for which no view of a certain type is expected under their own id, such as a
    /// nest. It waits a fixed 8 steps and returns nothing.
    /// </summary>
    private void Show(FieldObjectData record)
    {
        Look(Free, 400, frames: 1);
        Objects.CreateFieldObject(record, isFieldSpawnInView: true);
        Runtime.Step(8);
    }

    /// <summary>
    /// Steps until the view is a city or a troop whose figures exist, but 60 times at most. A view
    /// of another type than T fails in the cast, and a missing one comes back as null despite the
    /// return type.
    /// </summary>
    private T Show<T>(FieldObjectData record)
        where T : FieldObjectBase
    {
        // The camera must be there before the object is created, since the object is announced as
        // appearing in view.
        Look(Free, 400, frames: 1);
        Objects.CreateFieldObject(record, isFieldSpawnInView: true);
        for (
            var left = 60;
            left > 0 && Views.GetFieldObject(record.objectId) is not Troop { TroopAppearance: not null } and not City;
            left--
        )
            Runtime.Step();
        return (T)Views.GetFieldObject(record.objectId)!;
    }

    /// <summary>
    /// There are always 3000 soldiers with template 11, and 3000 more for each kind asked for,
    /// taken from the first row of the table with that category. Archery and cavalry thus give an
    /// army of 9000 in three kinds.
    /// </summary>
    private Troop ShowArmy(params EUnitCategory[] kinds)
    {
        var record = Records.UserTroop(Army, Free);
        record.troop.soldierData = [new SoldierData { templateId = 11, amount = 3000 }];
        foreach (var kind in kinds)
        {
            var row = DataContext.Tables.Soldier.DataList.First(row => row!.UnitCategory == kind)!;
            record.troop.soldierData.Add(new SoldierData { templateId = row.TemplateId, amount = 3000 });
        }
        return Show<Troop>(record);
    }

    /// <summary>
    /// Tells one side only. For a fight seen from both sides a second call with the ids exchanged
    /// is needed: Fight(Army, Town) means that the town fights the army. Amount and maximum are
    /// equal, so no losses are shown.
    /// </summary>
    private static void Fight(long enemy, long who = Army) =>
        Objects
            .GetFieldObject(who)!
            .UpdateBattleData(
                new FieldObjectBattleData
                {
                    targetObjectId = enemy,
                    state = EBattleState.Battle,
                    commanderId = 1,
                    maxSoldierAmount = 3000,
                    curSoldierAmount = 3000,
                }
            );

    [Fact]
    public void An_army_that_turns_from_monsters_to_a_city_gets_the_size_of_its_besiegers_and_back()
    {
        var army = ShowArmy();
        Show<Troop>(Records.Monster(Monsters, Free + new Vector2(12, 0)));
        var city = Show<City>(Records.City(Town, Free - new Vector2(30, 0)));
        Fight(Monsters);
        // The size changes over time, so each measurement waits 1.5 seconds.
        Runtime.Run(1.5, 1 / 30.0);
        var inField = Size();
        // An army that kept its ordinary size of 1 would make the way back at the end meaningless.
        Assert.True(inField > 1);
        Fight(Town);
        Runtime.Run(1.5, 1 / 30.0);
        Assert.Equal(city.BesiegersSize, Size(), 0.01f);
        Fight(Monsters);
        Runtime.Run(1.5, 1 / 30.0);
        Assert.Equal(inField, Size(), 0.01f);

        // Dividing by the zoom factor leaves only the scaling that the fight adds.
        float Size() => army.Centre.Scale.X / Troop.ZoomFactor;
    }

    [Theory]
    [InlineData("arrives", 8, true)]
    [InlineData("is halted", 40, false)]
    public void An_army_that_stood_beside_its_place_goes_where_it_is_sent(string end, float length, bool isThere)
    {
        // The city stands on the army's own place, so the army is drawn beside it. Once the city
        // is gone the army is still more than 10 units off, and both cases start from there.
        Show<City>(Records.City(Town, Free));
        var record = Records.UserTroop(Army, Free);
        var army = Show<Troop>(record);
        Runtime.Run(4, 1 / 30.0);
        Objects.DestroyFieldObject(Town, EDestroyReason.DeleteLatest);
        Assert.True(MeasureTo(Free) > 10);
        var stop = Free + new Vector2(8, 0);
        // At speed 9 the army has covered 8 units after 8/9 second. A path of 8 has then just
        // ended at the stop, while a path of 40 is cut off there.
        Tell(Records.Move(9, Free, Free + new Vector2(length, 0)), 8 / 9f);
        var before = MathUtil.SwizzleXY(army.Centre.Position);
        Tell(Records.Stop(stop), 4);
        // One who has arrived must be drawn at his goal. One who was halted stays where he was
        // drawn at that moment and does not slide to the place in the data.
        Assert.True(MeasureTo(isThere ? stop : before) < 2, $"Who {end} stands at {army.Centre.Position}, and not at {stop}");

        float MeasureTo(Vector2 place) => Vector2.Distance(MathUtil.SwizzleXY(army.Centre.Position), place);

        // The same record is used for each message. Its position must be the start of the new
        // path, and the data object takes both from it.
        void Tell(FieldObjectMoveData move, double seconds)
        {
            (record.troop.moveData, record.position) = (move, move.path[0]);
            ((FieldObjectUserTroop)Objects.GetFieldObject(Army)!).UpdateTroopData(record);
            Runtime.Run(seconds, 1 / 30.0);
        }
    }

    // `x` and `y` are the army's goal, seen from the city. `away` is how far outside the city's own ground the army's path begins: a
    // guest's begins farther out.
    [Theory]
    [InlineData(0, 60, 0)]
    [InlineData(0, -60, 4)]
    [InlineData(60, 0, 4)]
    public void Who_sets_out_from_a_city_comes_out_of_its_gate(float x, float y, float away)
    {
        var city = Show<City>(Records.City(Town, Free));
        var (goal, radius) = (Free + new Vector2(x, y), city.CollisionRadius + away);
        // The path begins on the edge of the city's ground, on the side of the goal. For a goal at
        // (0, -60) and a radius of 20 + 4, it begins 24 units below the city's middle.
        var start = Free + radius * Geometry.Direction(goal - Free);
        var record = Records.UserTroop(Army, start, Records.Move(9, start, goal));
        record.stayAt = Town;
        Objects.CreateFieldObject(record, isFieldSpawnInView: true);
        // The army is created as staying in the city although it already has a path. Only this
        // message lets it out.
        Stay(0);
        var first = ((Troop)Views.GetFieldObject(Army)!).TroopAppearance!.AllTroopers[0];
        Assert.True(Runtime.RunUntil(() => first.IsSeen && first.Owner.ActiveInTree, 4));
        // The walls are at 1, so the first man must appear at or a little outside them, neither
        // among the houses nor far out at the start of the path.
        Assert.InRange(city.MeasureFromMiddle(MathUtil.SwizzleXY(first.Owner.Position)), 0.9f, 1.6f);
    }

    // `x` and `y` are where the army goes or comes from, seen from the city. Within `near` all figures must keep to the lane: 1 is at the
    // city's walls, 1.5 half as far again from its middle.
    [Theory]
    [InlineData("leaves", 70, 0, 1.1f)]
    [InlineData("leaves", -70, 0, 1.1f)]
    [InlineData("comes home", 70, 0, 1.5f)]
    [InlineData("comes home", 0, -70, 1.5f)]
    [InlineData("comes home", -60, -35, 1.5f)]
    public void Who_leaves_a_city_or_comes_home_does_so_by_the_lane_to_its_gate_and_not_over_its_houses(
        string what,
        float x,
        float y,
        float near
    )
    {
        // The paths are up to 70 units long and are walked at speed 9, which takes about 7.8
        // seconds.
        const float Seconds = 70 / 9f;
        var city = Show<City>(Records.City(Town, Free));
        var (away, leaves) = (new Vector2(x, y), what == "leaves");
        var start = Free + (leaves ? Geometry.Direction(away) * city.CollisionRadius : away);
        var record = Records.UserTroop(Army, start, Records.Move(9, start, leaves ? Free + away : Free));
        record.troop.soldierData = [new SoldierData { templateId = 11, amount = 3000 }];
        record.stayAt = leaves ? Town : 0;
        record.troop.moveData.targetObjectId = leaves ? 0 : Town;
        Objects.CreateFieldObject(record, isFieldSpawnInView: true);
        if (leaves)
            Stay(0);
        List<Trooper> men = [];
        var (seen, beside) = (0, 0);
        for (var time = 0f; time < Seconds + 5; time += 1 / 30f)
        {
            Runtime.Run(1 / 30.0, 1 / 30.0);
            // The last list is kept when the view has gone, because the figures of an army that
            // has come home can still be on their way in and must be watched too.
            if (Views.GetFieldObject(Army) is Troop { TroopAppearance: { } army })
                men = [.. army.AllTroopers];
            // When the army has reached the city its object is removed, as it would be on coming
            // home.
            if (!leaves && time >= Seconds)
                Objects.DestroyFieldObject(Army, EDestroyReason.DeleteLatest);
            foreach (var man in men)
            {
                if (!man.Owner.ActiveInTree || !man.IsSeen)
                    continue;
                var place = MathUtil.SwizzleXY(man.Owner.Position);
                var (gate, lane) = city.FindGate(place - Free);
                seen++;
                // The cross product with a vector of length 1 gives the distance from the line of
                // the lane. With the gate at (10, 0) and a lane along x, a man at (12, 3) is 3
                // units beside it and counts, as the limit is 2.5.
                if (city.MeasureFromMiddle(place) < near && MathF.Abs(Vector2.Cross(place - gate, Geometry.Direction(lane - gate))) > 2.5f)
                    beside++;
            }
        }
        // Each figure counts once per frame. Two percent may be beside the lane: of 5000
        // sightings, 100.
        Assert.InRange(beside, 0, seen / 50);
    }

    [Fact]
    public void Out_of_a_gate_the_men_come_one_after_another_behind_their_leader_and_no_tree_goes_before_them()
    {
        var city = Show<City>(Records.City(Town, Free));
        var start = Free + new Vector2(city.CollisionRadius, 0);
        var record = Records.UserTroop(Army, start, Records.Move(9, start, start + new Vector2(90, 0)));
        record.stayAt = Town;
        record.troop.soldierData = [new SoldierData { templateId = 11, amount = 9000 }];
        Objects.CreateFieldObject(record, isFieldSpawnInView: true);
        Stay(0);
        var army = (Troop)Views.GetFieldObject(Army)!;
        var (gate, men) = (city.FindGate(Vector2.UnitX).Gate, army.TroopAppearance!.AllTroopers);
        // While nobody has come out, the army must not clear any trees.
        Assert.Null(army.FindGlade());

        List<Trooper> seen = [];
        var moments = 0;
        for (var frame = 0; frame < 150 && seen.Count < men.Count; frame++)
        {
            Runtime.Run(1 / 30.0, 1 / 30.0);
            // Picks the men who are visible for the first time in this frame. The list is made at
            // once, because seen grows below and would change the answer.
            var come = men.Where(man => army.OnActiveChanged.Value && man.IsSeen && !seen.Contains(man)).ToList();
            Assert.All(
                come,
                man => Assert.InRange(Vector2.Distance(MathUtil.SwizzleXY(man.Owner.Position), gate), 0, army.HalfSize.Y * 0.7f)
            );
            // Counts frames in which somebody came out, not men: five men in one frame add 1. At
            // least 4 such frames show that they did not all appear together.
            moments += Math.Min(come.Count, 1);
            seen.AddRange(come);
            // The glade must exist from the very frame in which the first man is seen, neither
            // earlier nor later.
            Assert.Equal(seen.Count > 0, army.FindGlade() is not null);
        }
        Assert.Same(army.TroopAppearance.Leader, seen[0]);
        Assert.Equal(men.Count, seen.Count);
        Assert.InRange(moments, 4, 150);
    }

    // `x` and `y` are the army's new goal, seen from a city that the army passes.
    [Theory]
    [InlineData(0, 60)]
    [InlineData(0, -60)]
    [InlineData(70, 20)]
    public void An_army_that_is_sent_elsewhere_on_its_way_turns_where_it_is_and_not_on_others_roofs(float x, float y)
    {
        var city = Show<City>(Records.City(Town, Free));
        // The path leads from 50 units above the city to 50 below, straight through its middle, so
        // the drawn army has to go round.
        var record = Records.UserTroop(Army, Free, Records.Move(9, Free + new Vector2(0, 50), Free - new Vector2(0, 50)));
        record.position = Free + new Vector2(0, 50);
        var army = Show<Troop>(record);
        // After 50 units at speed 9 the army's data lies in the city's middle while its figures
        // are beside it. The new path starts from the data's position, which is where a jump onto
        // the roofs would come from.
        Runtime.Run(50 / 9f, 1 / 30.0);
        var troop = (FieldObjectUserTroop)Objects.GetFieldObject(Army)!;
        record.position = troop.GetWorldPosition();
        record.troop.moveData = Records.Move(9, record.position, Free + new Vector2(x, y));
        var before = army.Centre.Position;
        troop.UpdateTroopData(record);
        for (var frame = 0; frame < 150; frame++)
        {
            Runtime.Run(1 / 30.0, 1 / 30.0);
            // No frame may move the army by more than 1 unit, neither when the new order comes nor
            // later.
            Assert.InRange(Vector3.Distance(before, army.Centre.Position), 0, 1);
            before = army.Centre.Position;
            Assert.True(city.MeasureFromMiddle(MathUtil.SwizzleXY(before)) > 1, $"On the roofs in frame {frame}");
        }
    }

    [Fact]
    public void However_much_stands_in_its_way_an_army_goes_through_camps_rather_than_over_roofs()
    {
        var city = Show<City>(Records.City(Town, Free));
        // The camps stand in five columns from 30 to 86, 14 units apart, with three rows at -16, 0
        // and 16. Camp 7 is in column 2 and row 1, so it stands at (58, 0). The army's path runs
        // down through the first column.
        for (var camp = 0; camp < 15; camp++)
            Show<Troop>(Records.Monster(Monsters + 100 + camp, Free + new Vector2(30 + 14 * (camp / 3), 16 * (camp % 3) - 16)));
        var record = Records.UserTroop(Army, Free, Records.Move(9, Free + new Vector2(30, 60), Free + new Vector2(30, -60)));
        record.position = Free + new Vector2(30, 60);
        var army = Show<Troop>(record);
        for (var frame = 0; frame < 300; frame++)
        {
            Runtime.Run(1 / 30.0, 1 / 30.0);
            // Only the roofs are forbidden. With no free way round, the army may pass through the
            // camps.
            Assert.True(city.MeasureFromMiddle(MathUtil.SwizzleXY(army.Centre.Position)) > 1, $"On the roofs in frame {frame}");
        }
    }

    [Fact]
    public void An_army_takes_only_the_trees_where_its_men_stand_or_are_about_to()
    {
        var army = ShowArmy(EUnitCategory.Archery, EUnitCategory.Cavalry);
        Show<Troop>(Records.Monster(Monsters, Free + new Vector2(12, 0)));
        for (var look = 0; look < 20; look++)
        {
            // The first five looks see the army at rest, and the others see it take up the fight
            // and carry it on. The rule must hold during the change as well.
            if (look == 5)
                Fight(Monsters);
            Runtime.Run(0.2, 1 / 30.0);
            var glade = army.FindGlade()!.Value;
            var men = army.TroopAppearance!.AllTroopers.Select(static man => MathUtil.SwizzleXY(man.Owner.Position)).ToList();
            Assert.All(men, man => Assert.True(TakesTreeAt(man)));
            for (var x = -60; x <= 60; x += 3)
            for (var y = -60; y <= 60; y += 3)
            {
                var place = Free + new Vector2(x, y);
                // The grid reaches 60 units to each side in steps of 3. A place farther than 8
                // units from every man, scaled like the army, must keep its trees, so the glade
                // cannot simply cover everything around the army.
                if (men.TrueForAll(man => Vector2.Distance(man, place) > 8 * army.Centre.Scale.X))
                    Assert.False(TakesTreeAt(place));
            }

            // A tree is taken as an area of 3 by 4 around its place, so it counts as soon as the
            // glade touches that area.
            bool TakesTreeAt(Vector2 place) => glade.Touches(Area.Around(place, new Vector2(3, 4)));
        }
    }

    [Fact]
    public void A_stormed_city_is_no_more_broken_or_burnt_after_a_look_from_far_out()
    {
        ShowArmy();
        var city = Show<City>(Records.City(Town, Free - new Vector2(30, 0)));
        var before = Storm();
        // At least one breach must still be invisible. If the look from far out did more damage,
        // it would show in the comparison below.
        Assert.Contains("Breach 0.00", before);
        Look(Free, 2500, frames: 60);
        // Makes sure that the view really changed to its small form, or the way back would test
        // nothing.
        Assert.Equal(EVisualState.Minimalize, city.GetVisualState());
        Look(Free, 400, frames: 1);
        Assert.Equal(before, Storm());

        // Sends the same state each time, 2900 of 3000 left, and describes the damage as text: the
        // name of each active sprite with its alpha to two places. Any difference between the two
        // storms thus shows up in a single comparison.
        string Storm()
        {
            Fight(Town);
            Objects
                .GetFieldObject(Town)!
                .UpdateBattleData(
                    new FieldObjectBattleData
                    {
                        targetObjectId = Army,
                        state = EBattleState.Battle,
                        maxSoldierAmount = 3000,
                        curSoldierAmount = 2900,
                    }
                );
            Runtime.Run(4, 1 / 30.0);
            return string.Join(
                ", ",
                city.FindAllBelow<WorldSprite>()
                    .Where(static sprite => sprite is { IsActive: true, Owner.Name: "Breach" or "Trodden" or "Scorch" })
                    .Select(static sprite => $"{sprite.Owner.Name} {sprite.Alpha:F2}")
            );
        }
    }

    /// <summary>After the camera's jump the menus push the city's portrait aside, which must not end up over the number.</summary>
    [Fact]
    public void No_portrait_covers_the_number_of_a_city_when_the_camera_jumps()
    {
        ShowArmy();
        var place = Free - new Vector2(30, 0);
        var city = Show<City>(Records.City(Town, place));
        // Both sides must be told of the fight: first the army fights the town, then the town
        // fights the army.
        Fight(Town);
        Fight(Army, Town);
        Look(place, 400, frames: 90);
        DamageTextUpdater.Instance.RequestDamageText(BattleFloatingUIData.Create(city, EBattleFloatingCategory.NormalAttack, 1000)!.Value);
        Runtime.Run(0.1, 1 / 30.0);
        // The jump is made while the number is still in the air, so that the portraits must find
        // new places in the frames that follow.
        Camera.SetViewPointOnField(place + new Vector2(21, -13), teleport: true);
        var covered = 0;
        for (var frame = 0; frame < 24; frame++)
        {
            Runtime.Run(1 / 30.0, 1 / 30.0);
            var number = Area.Around(
                Lens.Main!.ToScreen(Assert.Single(DamageTextUpdater.Instance.Numbers).Owner.Position),
                new Vector2(60, 20)
            );
            // An overlap of up to a tenth is not counted. Two frames out of 24 may exceed it,
            // which gives the portrait a moment to move.
            if (FightCover.Current.MeasurePortraits(number) > 0.1f)
                covered++;
        }
        Assert.InRange(covered, 0, 2);
    }

    [Fact]
    public void A_portrait_makes_room_for_a_warning()
    {
        ShowArmy();
        Show<Troop>(Records.Monster(Monsters, Free + new Vector2(20, 0)));
        Fight(Monsters);
        Fight(Army, Monsters);
        Look(Free, 400, frames: 90);
        var (unit, height) = (UIManager.Instance.RootCanvas.Scale, Screen.Size.Y);
        // This is the part of the screen the warning takes up, in canvas units times the canvas
        // scale. At scale 1 and a height of 1000 it begins at (262, 816) and is 112 by 86.
        var warning = new Area(262 * unit, height - 184 * unit, 112 * unit, 86 * unit);
        var portrait = FightCover.Current.Portraits[0];
        // The way on the field from the warning's place to the portrait. Moving the view by it
        // brings the portrait to where the warning will be.
        var way = Camera.ScreenToFieldPoint(portrait.Cover!.Value.Centre) - Camera.ScreenToFieldPoint(warning.Centre);
        Look(Free + MathUtil.SwizzleXY(way), 400, frames: 30);
        Assert.True(portrait.Cover?.Overlaps(warning));
        EarlyWarningManager.Instance.UpdateEarlyWarningList([
            new(EEarlyWarningCategory.Attack, new(7, EFieldObjectType.UserTroop, "", "Foe"), new(Army, EFieldObjectType.UserTroop, 0)),
        ]);
        Runtime.Run(1, 1 / 30.0);
        // A portrait without a cover gives null, and that fails here just as an overlap does: it
        // must step aside and not disappear.
        Assert.False(portrait.Cover?.Overlaps(warning));
    }

    [Fact]
    public void A_besieged_city_tells_no_losses_before_the_besiegers_are_seen()
    {
        var army = ShowArmy();
        var city = Show<City>(Records.City(Town, Free - new Vector2(30, 0)));
        Fight(Town);
        Fight(Army, Town);
        Runtime.Run(2, 1 / 30.0);
        // Hides the army's view by hand while the fight goes on, so the number asked for next has
        // to wait.
        army.OnActiveChanged.Value = false;
        DamageTextUpdater.Instance.RequestDamageText(BattleFloatingUIData.Create(city, EBattleFloatingCategory.NormalAttack, 1000)!.Value);
        Runtime.Run(1, 1 / 30.0);
        Assert.Empty(DamageTextUpdater.Instance.Numbers);
        army.OnActiveChanged.Value = true;
        Runtime.Run(0.1, 1 / 30.0);
        // The number is not requested again, so the waiting one must appear as soon as the army is
        // seen.
        Assert.Single(DamageTextUpdater.Instance.Numbers);
    }

    [Fact]
    public void Before_a_city_nobody_waits_long_for_his_first_rush()
    {
        var army = ShowArmy(EUnitCategory.Cavalry);
        Show<City>(Records.City(Town, Free - new Vector2(30, 0)));
        Fight(Town);
        // The first riders need time to reach their places. The clock for standing still starts
        // only when one of them is no longer under way.
        Assert.True(Runtime.RunUntil(() => Rushing().Any(static one => !one.IsUnderWay), 12));
        Dictionary<Trooper, (Vector2 Place, double Since)> standing = [];
        for (var frame = 0; frame < 300; frame++)
        {
            Runtime.Run(1 / 30.0, 1 / 30.0);
            foreach (var one in Rushing())
            {
                var place = MathUtil.SwizzleXY(one.Owner.LocalPosition);
                // The old place is kept until the man is more than 0.2 away from it, so slow steps
                // add up: at 0.05 per frame he counts as moved after the fifth. Only then does his
                // time begin anew.
                if (!standing.TryGetValue(one, out var last) || Vector2.Distance(place, last.Place) > 0.2f)
                    standing[one] = last = (place, GameClock.Time);
                // Places are relative to the army, so its own movement does not hide that a man
                // stands still.
                Assert.True(GameClock.Time - last.Since < 1.5, $"He stands at {place} in frame {frame}");
            }
        }

        IEnumerable<Trooper> Rushing() =>
            army.TroopAppearance!.AllTroopers.Where(static one => one is { Role.HasDrill: true, Leads: false });
    }

    [Fact]
    public void Who_runs_from_his_place_in_a_fight_comes_back_by_himself()
    {
        var army = ShowArmy();
        Show<Troop>(Records.Monster(Monsters, Free + new Vector2(12, 0)));
        Fight(Monsters);
        Runtime.Run(2, 1 / 30.0);
        Fight(Monsters);
        var man = army.TroopAppearance!.AllTroopers[^1];
        // The man's own LocalPosition is his slot in the formation, while that of his Owner is
        // where he is drawn. Only the latter may change when he runs.
        var (slot, place) = (man.LocalPosition, man.Goal);
        man.Evade(new Vector2(0, -9), 1);
        Runtime.Run(0.9, 1 / 30.0);
        Assert.True(Vector2.Distance(place, MathUtil.SwizzleXY(man.Owner.LocalPosition)) > 5);
        // The same news of the fight arrives while he is away. It must neither make his present
        // place his new slot nor keep him from returning.
        Fight(Monsters);
        // The man must be back within 2.5 seconds: later he may run at the enemy again.
        Assert.True(Runtime.RunUntil(() => Vector2.Distance(place, MathUtil.SwizzleXY(man.Owner.LocalPosition)) < 1, 2.5));
        Assert.Equal((slot, place), (man.LocalPosition, man.Goal));
    }

    [Fact]
    public void Men_whose_army_disbands_after_a_fight_fade_where_they_stand()
    {
        var army = ShowArmy();
        Show<Troop>(Records.Monster(Monsters, Free));
        Fight(Monsters);
        Runtime.Run(3, 1 / 30.0);
        // The figures are kept themselves, together with their places, because the army's view can
        // no longer be asked for them after it has been destroyed.
        var men = army.TroopAppearance!.AllTroopers.Select(static man => (man.Owner, man.Owner.Position)).ToList();
        Objects.DestroyFieldObject(Army, EDestroyReason.DeleteLatest);
        Assert.True(men.Count > 5);
        // No time runs after the removal, so this finds a jump that the removal itself causes,
        // such as figures put back to some other place.
        Assert.All(men, static man => Assert.InRange(Vector3.Distance(man.Position, man.Owner.Position), 0, 0.01f));
    }

    [Fact]
    public void An_army_runs_into_the_field_where_it_works_and_comes_out_of_there()
    {
        Show(Records.Gather(Field, Free));
        var army = ShowArmy();
        // These are the scene objects of the first view. They must be kept here, as the view is no
        // longer found once the army stays in the field.
        var men = army.TroopAppearance!.AllTroopers.Select(static man => man.Owner).ToList();
        var farthest = men.Max(FromField);
        // Two messages belong together: the army is told where it stays, and the field which troop
        // works there.
        Stay(Field);
        Work(Army);
        // The view is given up at once, but its figures go on running to the field by themselves.
        Assert.Null(Views.GetFieldObject(Army));
        Runtime.Run(1, 1 / 30.0);
        Assert.True(men.Max(FromField) < farthest - 3);
        // No soldier is drawn twice: the field shows working figures only when the army's figures have arrived. The last of those may still
        // fade.
        Assert.False(AreAtWork());
        Assert.True(Runtime.RunUntil(AreAtWork, 5));
        Assert.True(Runtime.RunUntil(() => men.All(static man => !man.ActiveInTree), 0.7));
        Stay(0);
        Work(0);
        Assert.False(AreAtWork());
        Assert.True(Runtime.RunUntil(static () => Views.GetFieldObject(Army) is Troop { TroopAppearance: not null }, 2));
        // The army gets a new view, which must begin at the field and not yet be at its camp.
        Assert.InRange(FromField(Views.GetFieldObject(Army)!.Centre), 0, 5);
        Assert.False(((Troop)Views.GetFieldObject(Army)!).IsAtCamp());

        static bool AreAtWork() => Views.GetFieldObject(Field)!.FindAllBelow<Figure>().Any(static one => one.Owner.ActiveInTree);

        static void Work(long troop) =>
            Objects
                .GetFieldObject(Field)!
                .Update(
                    new UpdateGatherObjectData
                    {
                        objectId = Field,
                        troopObjectId = troop,
                        amount = 100,
                    }
                );

        static float FromField(SceneObject one) => Vector2.Distance(MathUtil.SwizzleXY(one.Position), Free);
    }

    /// <summary>
    /// Tells a troop at which object it stays, and 0 lets it out into the open. It sends no path,
    /// so a movement must be given separately.
    /// </summary>
    private static void Stay(long place, long who = Army) =>
        Objects
            .GetFieldObject(who)!
            .Update(
                new UpdateUserTroopData
                {
                    objectId = who,
                    stayAt = place,
                    characterName = "",
                    allianceInitial = "",
                }
            );

    [Fact]
    public void The_armies_of_a_rally_leave_it_one_after_another_with_its_men_and_no_others()
    {
        var army = Records.UserTroop(Rally, Free).troop;
        army.soldierData = [new SoldierData { templateId = 11, amount = 9000 }];
        var rally = Show<Troop>(
            new RallyObjectData
            {
                objectId = Rally,
                type = EFieldObjectType.RallyTroop,
                position = Free,
                battleData = new(),
                characterName = "",
                allianceInitial = "",
                state = ERallyStateType.Battle,
                troopData = army,
                stationData = new() { leaderObjectId = Rally + 3, stayTroops = [new(), new(), new(), new()] },
                targetOnMe = [],
            }
        );
        Show<City>(Records.City(Town, Free + new Vector2(0, 15)));
        Fight(Town, Rally);
        Runtime.Run(5, 1 / 30.0);
        // Ground, size and the men's places are noted now, because the rally is destroyed before
        // its members are compared with them.
        var (ground, size) = (MathUtil.SwizzleXY(rally.Centre.Position), rally.HalfSize.Length());
        List<Vector2> stood = [.. rally.TroopAppearance!.AllTroopers.Select(PlaceOf)];

        List<Troop> members = [],
            winners = [];
        BattleManager.Instance.OnBattleResultVictory.Listen(BattleManager.Instance.Life, view => winners.Add((Troop)view));
        // The victory is reported while the rally still exists. It has to be passed on to a view
        // of one of the members, which is checked at the end.
        BattleManager.Instance.BattleResultVictory(Objects.GetFieldObject(Rally)!);
        for (var member = Rally + 1; member <= Rally + 4; member++)
        {
            var record = Records.UserTroop(member, Free);
            record.troop.soldierData = army.soldierData;
            // Each member begins as part of the rally, and Stay with 0 then lets it go.
            record.troop.moveData.targetObjectId = record.stayAt = Rally;
            // This troop is the player's own, who has led the rally.
            if (member == Rally + 3)
                TroopManager.Instance.OnAddUserTroopData(record);
            else
                Objects.CreateFieldObject(record, isFieldSpawnInView: true);
            Stay(0, member);
            members.Add((Troop)Views.GetFieldObject(member)!);
            // The count has already grown, so the four armies leave at angles of 60, 120, 180 and
            // 240. At speed 12 they cover 96 of their 300 units in 8 seconds, so none arrives
            // during the test.
            var goal = Free + TroopAppearance.Turned(new Vector2(0, 300), 60 * members.Count);
            Objects
                .GetFieldObject(member)!
                .Update(
                    new UpdateTroopMoveData
                    {
                        objectId = member,
                        moveData = Records.Move(12, Free, goal),
                        position = Free,
                    }
                );
        }
        Objects.DestroyFieldObject(Rally, EDestroyReason.DeleteLatest);

        HashSet<Trooper> seen = [];
        // Here 0 means that it has not happened yet. What happens in the first frame, at time 0,
        // is therefore noted again in the next one.
        var (cameAt, leftAt) = (new double[members.Count], new double[members.Count]);
        for (var time = 0.0; time < 8; time += 1 / 30.0)
        {
            Runtime.Run(1 / 30.0, 1 / 30.0);
            foreach (var (index, member) in members.Index())
            {
                if (!member.OnActiveChanged.Value)
                    continue;
                // Add returns true only for a man who was not in the set, so each man is taken
                // once, in the frame in which he first becomes visible. ToList makes sure that
                // this runs a single time.
                var come = member
                    .TroopAppearance!.AllTroopers.Where(man => man.Owner.FindBelow<WorldSprite>()!.Alpha > 0 && seen.Add(man))
                    .ToList();
                if (cameAt[index] == 0)
                    cameAt[index] = time;
                if (leftAt[index] == 0 && Vector2.Distance(MathUtil.SwizzleXY(member.Centre.Position), ground) > size)
                    leftAt[index] = time;
                // New figures must appear where one of the rally's men stood, at most 4 units off.
                // Only a man who comes alone to the first army is exempt.
                if (index > 0 || come.Count > 1)
                    Assert.All(come, man => Assert.InRange(stood.Min(place => Vector2.Distance(PlaceOf(man), place)), 0, 4));
            }
            // There are no more figures than the rally had, except for a leader and a banner bearer for each further army.
            var shown = members.Where(static one => one.OnActiveChanged.Value).Sum(static one => one.TroopAppearance!.AllTroopers.Count);
            Assert.InRange(shown, 0, stood.Count + 2 * (members.Count - 1));
        }
        // The first two may appear in the same frame, but the others must follow strictly one
        // after another.
        Assert.True(cameAt[0] <= cameAt[1] && cameAt[1] < cameAt[2] && cameAt[2] < cameAt[3]);
        // The first army stays on the rally's ground longest: no other may leave it later.
        Assert.Equal(leftAt.Max(), leftAt[0]);
        // The member at index 2 has the id Rally + 3, the player's own troop, and it alone
        // receives the victory.
        Assert.Equal([members[2]], winners);

        static Vector2 PlaceOf(Trooper man) => MathUtil.SwizzleXY(man.Owner.Position);
    }

    [Theory]
    [InlineData(30, 5)]
    [InlineData(-5, 30)]
    public void Those_in_front_stand_close_to_a_giant_and_he_hides_none_of_them(float x, float y)
    {
        var army = ShowArmy();
        var giant = Show<Troop>(Records.Monster(Monsters, Free + new Vector2(x, y), WeakestGiant));
        Fight(Monsters);
        // The giant must fight back as well, since the scene is meant to show both sides engaged.
        Fight(Army, Monsters);
        Runtime.Run(4, 1 / 30.0);
        var men = army.TroopAppearance!.AllTroopers.Where(static man => man is { Role.IsLocked: true, Leads: false }).ToList();
        Assert.InRange(men.Count, 5, 10);
        // A smaller Y is lower on the map and so in front of the giant. This must also hold when
        // he stands almost level with the army, as in the first case.
        Assert.All(men, man => Assert.True(man.Owner.Position.Y < giant.Centre.Position.Y));
        Assert.All(men, man => Assert.InRange(giant.MeasureToFigures(MathUtil.SwizzleXY(man.Owner.Position)), 0, 5));
    }

    /// <summary>
    /// The boss's record needs a troop of its own, which is borrowed from a user troop's record
    /// with the same id and place.
    /// </summary>
    private RaidBoss ShowDragon(Vector2 place) =>
        Show<RaidBoss>(
            new RaidBossData
            {
                objectId = Dragon,
                type = EFieldObjectType.RaidBoss,
                position = place,
                battleData = new(),
                raidBossTemplateid = 1,
                troop = Records.UserTroop(Dragon, place).troop,
                targetOnMe = [],
            }
        );

    [Fact]
    public void A_dragon_breathes_before_the_first_loss_is_told()
    {
        var army = ShowArmy();
        ShowDragon(Free + new Vector2(20, 0));
        Fight(Army, Dragon);
        Fight(Dragon, Army);
        // The loss is requested in the first moment of the fight. It may show only after more than
        // 0.8 seconds, and at the latest after 2.3.
        DamageTextUpdater.Instance.RequestDamageText(BattleFloatingUIData.Create(army, EBattleFloatingCategory.NormalAttack, 1000)!.Value);
        Runtime.Run(0.8, 1 / 30.0);
        Assert.Empty(DamageTextUpdater.Instance.Numbers);
        Assert.True(Runtime.RunUntil(static () => DamageTextUpdater.Instance.Numbers.Any(), 1.5));
    }

    [Fact]
    public void A_dragon_need_not_turn_round_as_it_comes_into_view()
    {
        var view = ShowDragon(Free);
        var body = view.FindAllBelow<DragonBody>().Single().Owner;
        // The sign of the horizontal scale tells which way the body faces. A change within the
        // first second would mean that it turned round.
        var side = MathF.Sign(body.LocalScale.X);
        Runtime.Run(1, 1 / 30.0);
        Assert.Equal(side, MathF.Sign(body.LocalScale.X));
    }

    /// <summary>
    /// A target is given only for a battle, and otherwise it is 0. The amount left is counted out
    /// of 700, so 0 stands for a beaten nest. The tests with a dragon pass another commander than
    /// the default.
    /// </summary>
    private static void TellNest(EBattleState state, long left, int commander = 105) =>
        Objects
            .GetFieldObject(Nest)!
            .Update(
                new UpdateTroopBattleData
                {
                    objectId = Nest,
                    battleData = new FieldObjectBattleData
                    {
                        targetObjectId = state == EBattleState.Battle ? Army : 0,
                        state = state,
                        commanderId = commander,
                        maxSoldierAmount = 700,
                        curSoldierAmount = left,
                    },
                }
            );

    [Fact]
    public void A_dragon_flies_down_from_its_nest_to_fight_and_back_and_is_never_seen_twice()
    {
        ShowArmy();
        Show(Records.Nest(Nest, Free + new Vector2(0, 25), level: 8));
        // The nest has two views: the place itself is found under ViewId, and under the nest's own
        // id there is one only while somebody is out fighting.
        var place = (NestPlace)Views.GetFieldObject(Objects.GetFieldObject(Nest)!.ViewId)!;
        var perched = place.FindAllBelow<WorldSprite>().Single(static one => one.Owner.Name == "Dragon").Owner;
        var perch = place.Perch!.Value.Place;
        var last = perch;
        Assert.True(perched.ActiveInTree);
        TellNest(EBattleState.Battle, 700, commander: 103);
        // Follow is called as the wait's condition, so its checks run all the way down and, in the
        // second wait, all the way back.
        Assert.True(Runtime.RunUntil(() => Follow() is { HasComeUp: true }, 3));
        Assert.InRange(Vector3.Distance(((RaidBoss)Views.GetFieldObject(Nest)!).Centre.Position, last), 0, 0.01f);
        TellNest(EBattleState.Idle, 700, commander: 103);
        Assert.True(Runtime.RunUntil(() => Follow() is null, 8));
        // The last place seen in flight must be close to the perch, or the dragon would jump as it
        // settles.
        Assert.InRange(Vector3.Distance(perch, last), 0, 2);

        // Returns the flying boss, or null while there is none. Exactly one of the two bodies may
        // be visible, and the flying one may move at most 2 units between calls. The first step is
        // measured from the perch.
        RaidBoss? Follow()
        {
            var boss = Views.GetFieldObject(Nest) as RaidBoss;
            var body = boss?.FindAllBelow<DragonBody>().Single().Owner;
            Assert.NotEqual(perched.ActiveInTree, body is { ActiveInTree: true });
            if (body is { ActiveInTree: true })
            {
                Assert.InRange(Vector3.Distance(body.Position, last), 0, 2);
                last = body.Position;
            }
            return boss;
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Bushes_stay_where_a_nests_dragon_or_raiders_fight(bool isDragon)
    {
        Look(Free, 400);
        // Takes the nearest visible group without a wood. The fight is then placed by this bush,
        // so the test does not depend on where bushes happen to grow.
        var bush = DecoUpdater
            .Instance.Groups.Where(static group => group is { IsSeen: true, Wood: null })
            .MinBy(static group => Vector2.Distance(MathUtil.SwizzleXY(group.Owner.Position), Free))!;
        var place = MathUtil.SwizzleXY(bush.Owner.Position);
        if (isDragon)
        {
            Show(Records.Nest(Nest, place + new Vector2(0, 20), level: 8));
            TellNest(EBattleState.Battle, 700, commander: 103);
        }
        else
        {
            var raiders = Records.Monster(Monsters, place);
            raiders.battleData.isWander = true;
            Show(raiders);
        }
        Runtime.Step(60);
        // The bush would stay in any case if nobody had appeared, so the fighters must be there
        // first.
        Assert.NotNull(Views.GetFieldObject(isDragon ? Nest : Monsters));
        Assert.True(bush.IsSeen);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_lives_in_a_nest_comes_out_to_fight_and_then_is_gone(bool wins)
    {
        var army = ShowArmy();
        var record = Records.Nest(Nest, Free + new Vector2(0, 25));
        Show(record);
        Assert.Null(Views.GetFieldObject(Nest));
        var nest = Objects.GetFieldObject(Nest)!;
        var cave = Views.GetFieldObject(nest.ViewId);
        Fight(Nest);
        TellNest(EBattleState.Battle, 700);
        Assert.True(Runtime.RunUntil(() => Views.GetFieldObject(Nest) is NestBand { TroopAppearance.AllTroopers.Count: > 5 }, 2));
        var band = (NestBand)Views.GetFieldObject(Nest)!;
        // The band outside has to lead back to the nest's own data object and not to one of its
        // own.
        Assert.Equal(nest, band.CreateProxy());
        Runtime.Run(3, 1 / 30.0);
        Assert.InRange(Vector3.Distance(band.Centre.Position, army.Centre.Position), 5, 40);
        // A winning nest keeps 600 and then goes idle. A beaten one is at 0 and gets the message
        // of its defeat. The band must vanish either way.
        TellNest(EBattleState.Battle, wins ? 600 : 0);
        if (wins)
            TellNest(EBattleState.Idle, 600);
        else
            nest.OnSC_FIELD_OBJECT_BATTLE_LOSE();
        Assert.True(Runtime.RunUntil(() => Views.GetFieldObject(Nest) is null, 6));
        // The cave's view must be the same as before the fight, as only the band comes and goes.
        Assert.Equal(cave, Views.GetFieldObject(nest.ViewId));

        // The next attack brings the nest's monsters out again.
        TellNest(EBattleState.Battle, 700);
        Assert.True(Runtime.RunUntil(() => Views.GetFieldObject(Nest) is NestBand { TroopAppearance.AllTroopers.Count: > 5 }, 2));
    }
}
