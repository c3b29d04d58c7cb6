/*
 * Checks the line that MarchWay lays for a marching army. A test gives the path with Begin, tells
 * with Look how far along it the army is and how large, adds obstacles, roads, fords or a halt,
 * and lets Find search and Settle take over the result at once. PlaceAt and AheadAt take a
 * distance along the given path, not along the detour, so the army's record and the line it walks
 * can be compared at one number. Where the army stands off its record, SetOut says so.
 */
using System.Numerics;
using Xunit;

namespace Verdanth.Tests;

/// <summary>In most tests an army of 16 by 16 units marches 240 units.</summary>
public class MarchWayTests
{
    private const float Length = 240;
    private const float Step = 2;
    private static readonly Vector2 Half = new(8);

    // `places` has three numbers for each place near the path: how far ahead and how far to the right its middle lies, and half its width.
    // `least` and `most` limit how far the army's way may lead off the path.
    [Theory]
    [InlineData("nothing", 0, 0, new float[0])]
    [InlineData("a flag's post on the line", 11, 20, new float[] { 120, 2, 5 })]
    [InlineData("a quarry beside it", 0, 3, new float[] { 120, 20, 4 })]
    [InlineData("a city to the left, and a post to the right: around both", 18, 32, new float[] { 120, -12, 16, 126, 10, 5 })]
    [InlineData("the same with room between", 1, 10, new float[] { 120, -22, 16, 126, 26, 5 })]
    public void It_passes_by_what_stands(string what, float least, float most, float[] places)
    {
        foreach (var ahead in (Vector2[])[Vector2.UnitY, -Vector2.UnitX, Vector2.Normalize(new Vector2(1, -1))])
        {
            // For ahead (0, 1) this is (1, 0), so a negative second number in `places` means left,
            // as for the city at -12.
            var right = new Vector2(ahead.Y, -ahead.X);
            var way = Begin([Vector2.Zero, ahead * Length]);
            for (var i = 0; i < places.Length; i += 3)
                way.Avoid(ahead * places[i] + right * places[i + 1], new Vector2(places[i + 2]), 1000);
            way.Find();
            way.Settle();
            // `before` starts as the path's own direction, so the first sample is checked for a
            // sharp turn too. A dot product of 0.96 allows about 16 degrees within one step of 2
            // units.
            var (farthest, before) = (0f, ahead);
            for (var along = 0f; along <= Length; along += Step)
            {
                var place = way.PlaceAt(along);
                farthest = MathF.Max(farthest, MathF.Abs(Vector2.Dot(place, right)));
                for (var i = 0; i < places.Length; i += 3)
                {
                    var apart = Vector2.Distance(place, ahead * places[i] + right * places[i + 1]);
                    // The post with half width 5 needs 5 + 8 = 13 units from its middle, less 1
                    // for tolerance. As it lies 2 to the right, passing on the left takes 11,
                    // which is that row's `least`.
                    Assert.True(apart > places[i + 2] + Half.X - 1, $"It walks over {what} at {place}");
                }
                // The way never turns sharply.
                Assert.InRange(Vector2.Dot(before, way.AheadAt(along)), 0.96f, 1.01f);
                before = way.AheadAt(along);
            }
            // Between city and post the gap reaches only from 4 to 5 in the fourth row, so the
            // army must go around both. In the fifth it reaches from -6 to 21, and the army's
            // middle fits through between 2 and 13.
            Assert.InRange(farthest, least, most);
            Assert.InRange(Vector2.Distance(way.PlaceAt(Length), ahead * Length), 0, 1);
        }
    }

    [Theory]
    [InlineData(10)]
    [InlineData(16)]
    [InlineData(24)]
    public void It_takes_a_road_and_leaves_it_for_its_goal(float aside)
    {
        var way = new MarchWay();
        way.Begin([Vector2.Zero, new Vector2(Length, 0)], []);
        // The road runs on for 50 units past both ends of the path, so the army has to find its
        // own places to join and leave it.
        way.AddRoad(Way.Through([new Vector2(-50, aside), new Vector2(Length + 50, aside)], 6, Way.Spacing));
        way.Look(0, Half, shifts: false);
        way.Find();
        way.Settle();
        Assert.Equal(aside, way.PlaceAt(Length / 2).Y, 2f);
        Assert.InRange(Vector2.Distance(way.PlaceAt(Length), new Vector2(Length, 0)), 0, 1);
    }

    [Fact]
    public void Who_is_there_already_has_nowhere_to_go()
    {
        // Start and goal are one point, so the path has length 0 and no direction. Dividing by
        // that length would give NaN, which the comparison at the end would catch.
        var way = Begin([Vector2.One, Vector2.One]);
        way.Avoid(new Vector2(Length, 0), Half, 1000);
        way.Find();
        way.Settle();
        // A negative step does not move the army backwards.
        way.GoOn(-1000, 0);
        Assert.Equal(Vector2.One, way.PlaceAt(0));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    [InlineData(100)]
    public void Who_will_have_arrived_is_expected_where_his_way_ends(float leftOut)
    {
        var way = Begin([Vector2.Zero, new Vector2(Length, 0)]);
        way.Find();
        way.KeepOutside(0, leftOut);
        way.Settle();
        // Asking for a distance past the end must give the end itself: with 100 left out, the army
        // is expected at 140 for 240, 270 and 960 alike.
        foreach (var late in (float[])[0, 30, 3 * Length])
            Assert.Equal(Length - leftOut, way.PlaceAt(Length + late).X, 0.1f);
    }

    [Fact]
    public void It_makes_room_for_who_comes_towards_it()
    {
        // The other army gets no Find or Settle, so it counts as keeping to its straight line. At
        // equal pace the two would meet at 120, and their middles have to stay more than 14.5
        // apart.
        var other = Begin([new Vector2(Length, 0), Vector2.Zero]);
        var way = Begin([Vector2.Zero, new Vector2(Length, 0)]);
        way.Avoid(0, other, 0, 1, Half, 600);
        way.Find();
        way.Settle();
        for (var along = 0f; along <= Length; along += Step)
            Assert.True(Vector2.Distance(way.PlaceAt(along), new Vector2(Length - along, 0)) > 2 * Half.X - 1.5f, $"They meet at {along}");
    }

    [Theory]
    [InlineData(-5)]
    [InlineData(-1e9f)]
    public void A_speed_that_makes_no_sense_does_not_stop_the_game(float pace)
    {
        var other = Begin([new Vector2(Length, 900), new Vector2(0, 900)]);
        var way = Begin([Vector2.Zero, new Vector2(Length, 0)]);
        // Avoid runs as a task so that an endless loop makes Wait return false after 10 seconds
        // and fails the test, instead of hanging the whole run.
        Assert.True(Task.Run(() => way.Avoid(0, other, 0, pace, Half, 600)).Wait(TimeSpan.FromSeconds(10)));
    }

    [Fact]
    public void Who_is_on_his_way_turns_gently_when_something_new_stands_there()
    {
        var way = Begin([Vector2.Zero, new Vector2(Length, 0)]);
        way.Find();
        way.Settle();
        way.Look(40, Half, shifts: false);
        way.Avoid(new Vector2(120, 0), new Vector2(10), 1000);
        way.Find();
        Assert.Equal(0, way.PlaceAt(40).Y, 0.01f);
        // Settle is left out here, so Move brings the line over to the new way bit by bit and
        // returns false when that is done. The army's own place at 40 must not shift meanwhile, or
        // it would be seen to slide sideways.
        while (way.Move(0.1f))
            Assert.Equal(0, way.PlaceAt(40).Y, 0.01f);
        Assert.InRange(MathF.Abs(way.PlaceAt(120).Y), 17, 26);
    }

    [Fact]
    public void Who_sets_out_ahead_of_his_record_walks_on_until_it_has_come()
    {
        var way = Begin([Vector2.Zero, new Vector2(Length, 0)]);
        way.Find();
        way.Settle();
        // The record is at 10 while the army already stands at 40. It has 200 units left for the
        // record's 230, about 0.87 for each unit, so it must slow down a little but not stop.
        way.SetOut(10, new Vector2(40, 0));
        var before = 40f;
        for (var along = 11f; along <= Length; along++)
        {
            way.GoOn(1, Length - along);
            var place = way.PlaceAt(along).X;
            if (along > 25)
                Assert.InRange(place - before, 0.7f, 1.01f);
            before = place;
        }
        Assert.Equal(Length, before, 0.1f);
    }

    [Fact]
    public void Whose_record_went_ahead_sets_out_from_where_he_stands_and_catches_up_calmly()
    {
        var way = Begin([Vector2.Zero, new Vector2(Length, 0)]);
        way.Find();
        way.Settle();
        var stand = new Vector2(8, 18);
        way.SetOut(25, stand);
        // The record goes on from 25 to 30 while the army stays, so PlaceAt(30) must still give
        // `stand`.
        way.Wait(5);
        Assert.Equal(0, Vector2.Distance(stand, way.PlaceAt(30)), 0.01f);
        Assert.InRange(Vector2.Distance(stand, way.Points[0]), 0, 5);
        var (before, ahead) = (stand, way.AheadAt(30));
        for (var along = 31f; along <= Length; along++)
        {
            way.GoOn(1, Length - along);
            var place = way.PlaceAt(along);
            Assert.InRange(Vector2.Distance(before, place), 0, 2);
            // The army may neither step back nor overtake its record, even though it walks up to
            // twice as fast to catch up.
            Assert.InRange(place.X, before.X - 0.01f, along + 0.01f);
            Assert.InRange(Vector2.Dot(ahead, way.AheadAt(along)), 0.96f, 1.01f);
            (before, ahead) = (place, way.AheadAt(along));
        }
        Assert.Equal(0, Vector2.Distance(before, new Vector2(Length, 0)), 0.1f);
    }

    [Theory]
    [InlineData("beside his path", 20, 4, -26, 30, -12)]
    [InlineData("from a gate before it", 0, -30, 4, -4, 10)]
    public void Who_sets_out_elsewhere_walks_around_what_stands_there_and_is_home_with_his_record(
        string where,
        float gone,
        float x,
        float y,
        float fieldX,
        float fieldY
    )
    {
        const float Short = 80;
        var (stand, field, reach) = (new Vector2(x, y), new Vector2(fieldX, fieldY), 5);
        var way = Begin([Vector2.Zero, new Vector2(Short, 0)]);
        way.Find();
        way.Settle();
        way.SetOut(gone, stand);
        way.Look(gone, Half, shifts: false);
        // The straight line from (-30, 4) to the goal passes the field at (-4, 10) at about 7
        // units, but 5 + 8 = 13 are needed. The army therefore has to bend before it has even
        // joined its path.
        way.Avoid(field, new Vector2(reach), 1000);
        way.Find();
        way.Settle();
        Assert.Equal(0, Vector2.Distance(stand, way.PlaceAt(gone)), 0.5f);
        for (var along = gone; along <= Short; along++)
        {
            way.GoOn(1, Short - along);
            Assert.True(
                Vector2.Distance(way.PlaceAt(along), field) > reach + Half.X - 1,
                $"Who sets out {where} walks over it at {way.PlaceAt(along)}"
            );
        }
        Assert.Equal(Short, way.PlaceAt(Short).X, 0.5f);
    }

    [Fact]
    public void Who_has_come_out_of_a_gate_does_not_go_back_however_near_his_goal_is()
    {
        const float Short = 28;
        var way = Begin([Vector2.Zero, new Vector2(Short, 0)]);
        way.Find();
        way.Settle();
        var place = new Vector2(6, 0);
        way.SetOut(0, place);
        // With 20 cut off, the way ends at 8, only 2 units ahead of the army at 6, while the
        // record still has 28 to go. The army must not be pulled back to make up for that.
        way.KeepOutside(0, 20);
        way.Settle();
        for (var along = 0f; along <= Short; along++)
        {
            Assert.InRange(way.PlaceAt(along).X, place.X - 0.01f, Short);
            place = way.PlaceAt(along);
            way.GoOn(1, Short - along);
        }
    }

    [Fact]
    public void It_leads_to_its_goal_whatever_stands_beside_that_and_wherever_he_sets_out()
    {
        var goal = new Vector2(80, 0);
        var way = Begin([Vector2.Zero, goal]);
        way.Find();
        way.Settle();
        way.SetOut(50, new Vector2(46, 22));
        way.Look(50, Half, shifts: false);
        // The obstacle's middle is 6 from the goal, nearer than the 13 units that would keep the
        // army clear of it. Arriving has to win over keeping clear.
        way.Avoid(goal + new Vector2(0, 6), new Vector2(5), 1000);
        way.Find();
        way.Settle();
        Assert.InRange(Vector2.Distance(way.Points[^1], goal), 0, 1);
    }

    [Theory]
    [InlineData("a camp before the bank", 42, 6, 14, 800)]
    [InlineData("a city that is told of late", 62, 2, 16, 250)]
    public void A_ford_stays_where_it_is_as_he_comes_nearer(string what, float before, float aside, float reach, float toldWithin)
    {
        const float Ford = 700;
        var way = new MarchWay();
        way.Begin([Vector2.Zero, new Vector2(Ford + 100, 0)], []);
        way.AddFord(new Vector2(Ford, 0));
        for (var along = 0; along < Ford; along += 10)
        {
            way.Look(along, Half, shifts: false);
            // The way is searched anew every 10 units. The camp is known from the start, since 700
            // is below 800, but the city only from 460 on, and neither may move the crossing.
            if (Ford - along < toldWithin)
                way.Avoid(new Vector2(Ford - before, aside), new Vector2(reach), 1000);
            way.Find();
            way.Settle();
            Assert.True(MathF.Abs(way.PlaceAt(Ford).Y) < 2, $"At {along} {what} moves it to {way.PlaceAt(Ford)}");
        }
    }

    [Theory]
    [InlineData(240)]
    [InlineData(50)]
    public void It_ends_before_the_walls_and_never_turns_back(float length)
    {
        var way = Begin([Vector2.Zero, new Vector2(length, 0)]);
        way.Find();
        // FindWayOut needs the way that Find has laid, and KeepOutside must have its result before
        // Settle. The army's edge then halts at the walls: for the path of 50 its middle ends at
        // 50 - 16 - 8 = 26.
        way.KeepOutside(0, way.FindWayOut(new Vector2(length, 0), new Vector2(16, 10), isEnd: true));
        way.Settle();
        var before = 0f;
        for (var along = 0f; along <= length; along++)
        {
            Assert.InRange(way.PlaceAt(along).X, before - 0.01f, length - 16 - Half.X + 0.01f);
            before = way.PlaceAt(along).X;
        }
    }

    // The path leads from `x`, `y` to `toX`, `toY`, seen from the middle of a bridge. The bridge leads to the upper right, over a river
    // that flows to the right. `uses` tells whether the army takes the bridge.
    [Theory]
    [InlineData("beside it, to a camp behind it", -430, -480, 28, 25, true)]
    [InlineData("home from there", 28, 25, -430, -480, true)]
    [InlineData("to one just behind it", -70, -360, 24, 10, true)]
    [InlineData("straight up", 25, -300, 25, 300, true)]
    [InlineData("far from it", 70, -300, 70, 300, false)]
    [InlineData("to the upper left", 200, -200, -200, 200, false)]
    [InlineData("along the bank", -300, -20, 300, -20, false)]
    [InlineData("to the bank", -200, -200, 4, 3, false)]
    public void Who_would_cross_the_river_beside_a_bridge_goes_over_it(string what, float x, float y, float toX, float toY, bool uses)
    {
        var along = new Vector2(0.772f, 0.635f);
        var (from, to) = (new Vector2(x, y), new Vector2(toX, toY));
        var way = new MarchWay();
        way.Begin([from, to], [new Bridge(Vector2.Zero, along * 11, new Vector2(40, 0))]);
        way.Look(0, Half, shifts: false);
        way.Find();
        way.Settle();
        var (onBridge, before) = (0, way.PlaceAt(0));
        for (var walked = Step; walked <= way.Length; walked += Step)
        {
            var place = way.PlaceAt(walked);
            Assert.InRange(Vector2.Distance(before, place), 0, Step * 1.3f);
            before = place;
            // `along` has length 1, so Dot is the distance from the bridge's middle along it, and
            // Cross the distance beside it. Samples beyond 11 are off the bridge.
            if (MathF.Abs(Vector2.Dot(place, along)) > 11)
                continue;
            if (uses)
            {
                Assert.True(MathF.Abs(Vector2.Cross(place, along)) < 0.5f, $"{what}: beside the bridge at {place}");
                Assert.InRange(MathF.Abs(Vector2.Dot(way.AheadAt(walked), along)), 0.9f, 1.01f);
            }
            onBridge++;
        }
        // Length stays the straight distance even when the way over the bridge is longer, which is
        // why one step may cover up to 1.3 times its length.
        Assert.Equal(Vector2.Distance(from, to), way.Length, 0.1f);
        Assert.InRange(Vector2.Distance(to, way.PlaceAt(way.Length)), 0, 0.1f);
        if (uses)
            Assert.InRange(onBridge, 7, 13);
        else
            Assert.InRange(Vector2.Distance((from + to) / 2, way.PlaceAt(way.Length / 2)), 0, 0.1f);
    }

    // The path comes from `farX`, `farY` and bends at `x`, `y`, both seen from the middle of the pass. It bends again behind the pass.
    [Theory]
    [InlineData(-6, 50, 200, 70)]
    [InlineData(-6, 50, -200, 90)]
    [InlineData(-50, 0, -900, 300)]
    public void Who_marches_through_a_pass_goes_through_its_gate(float x, float y, float farX, float farY)
    {
        var (gate, along) = (new Vector2(3.4f, -0.5f), new Vector2(0.894f, 0.447f));
        var (corner, far) = (new Vector2(x, y), new Vector2(farX, farY));
        // Mirrors the path behind the pass: the corner (-6, 50) gets (-6, -50) as its partner, and
        // (-50, 0) gets (50, 0).
        var across = new Vector2(y == 0 ? -1 : 1, -1);
        Vector2[] path = [far, corner, Vector2.Zero, corner * across, far * across];
        foreach (var way in new[] { Begin(path), Begin([.. path.Reverse()]) })
        {
            var middle = way.Measure(Vector2.Zero);
            Assert.Null(way.FindBridge(middle - 60, 20));
            Assert.True(way.FindBridge(middle, 5)?.IsGate);
            Assert.Contains(way.Points.ToArray(), place => Vector2.Distance(place, gate) < 4);
        }

        // Hides the class's own Begin within this test. It knows of the gate and also calls Find
        // and Settle, so the way can be measured at once.
        MarchWay Begin(Vector2[] path)
        {
            var way = new MarchWay();
            way.Begin(path, [new Bridge(gate, along * 2.6f, new Vector2(36, -18), IsGate: true)]);
            way.Look(0, Half, shifts: false);
            way.Find();
            way.Settle();
            return way;
        }
    }

    [Fact]
    public void Who_sets_out_beside_a_bridge_goes_over_it()
    {
        var along = new Vector2(0.772f, 0.635f);
        var way = new MarchWay();
        way.Begin([new Vector2(24, 10), new Vector2(-70, -360)], [new Bridge(Vector2.Zero, along * 11, new Vector2(40, 0))]);
        way.Look(0, Half, shifts: false);
        way.Find();
        way.Settle();
        // This place is about 13 along the bridge, just past its end at 11, and more than 12
        // beside it. Heading straight for the goal would lead through the river.
        way.SetOut(0, new Vector2(2, 18));
        way.Look(0, Half, shifts: false);
        way.Find();
        way.Settle();
        Assert.Contains(way.Points.ToArray(), place => MathF.Abs(Vector2.Dot(place, along)) < 4);
        foreach (var place in way.Points)
            if (MathF.Abs(Vector2.Dot(place, along)) < 8 && place.Length() < 14)
                Assert.True(MathF.Abs(Vector2.Cross(place, along)) < 3, $"Beside the bridge at {place}");
    }

    [Theory, InlineData(-22, 12), InlineData(20, 8), InlineData(0, 26)]
    public void Who_is_about_to_fight_halts_where_he_will_stand(float aside, float before)
    {
        var stand = new Vector2(Length - before, aside);
        var way = new MarchWay();
        way.Begin([Vector2.Zero, new Vector2(Length, 0)], []);
        way.HaltAt(stand);
        way.Look(0, Half, shifts: false);
        way.Find();
        // Rest tells how much to leave out at the end so that the army halts at its stand. It is
        // read after Find and has a value here because HaltAt was called.
        way.KeepOutside(0, way.Rest!.Value);
        way.Settle();
        Assert.InRange(Vector2.Distance(way.PlaceAt(Length), stand), 0, 3);
        Assert.InRange(MathF.Abs(way.PlaceAt(Length / 2).Y), 0, 3);
    }

    // `x` and `y` are where the army will stand, seen from the gate. The server's path leads to the right.
    [Theory, InlineData(-6, 28), InlineData(24, -16), InlineData(30, 0)]
    public void Who_comes_out_of_a_gate_near_his_fight_walks_evenly_to_his_stand(float x, float y)
    {
        const float Short = 30;
        // The stand is 28 to 30 units from the gate in each row, about as far as the record walks,
        // so an even march covers about 1 unit per step, even where it leads away from the
        // server's path.
        var (gate, stand) = (new Vector2(4, -6), new Vector2(4 + x, y - 6));
        var way = Begin([Vector2.Zero, new Vector2(Short, 0)]);
        way.HaltAt(stand, isBeforeTents: false);
        way.SetOut(0, gate, comesOut: true);
        way.Look(0, Half, shifts: false);
        way.Find();
        way.Settle();
        var before = gate;
        for (var along = 1f; along <= Short; along++)
        {
            way.GoOn(1, Short - along);
            var place = way.PlaceAt(along);
            if (along > 9)
                Assert.InRange(Vector2.Distance(before, place), 0.5f, 1.8f);
            before = place;
        }
        Assert.InRange(Vector2.Distance(before, stand), 0, 2);
    }

    /// <summary>
    /// Gives a way without bridges, seen from its start. Find and Settle are left to the caller,
    /// who can first add what is to be avoided.
    /// </summary>
    private static MarchWay Begin(Vector2[] path)
    {
        var way = new MarchWay();
        way.Begin(path, []);
        way.Look(0, Half, shifts: false);
        return way;
    }
}
