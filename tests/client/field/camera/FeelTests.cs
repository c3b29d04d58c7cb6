/*
 * Measures how the camera moves on the map, sixty frames a second, when wheel, mouse, fingers or
 * keys drive it. A test places the camera, queues raw input, and has Steps run the frames and
 * record by how much a value changes in each. AssertSoft then judges the curve, while Ground and
 * Seen convert between screen points and places on the map. Input takes effect only when the
 * runtime runs, so places needed for comparison are taken before that.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests that the camera moves smoothly from frame to frame, without jumps or jerks.</summary>
public class FeelTests : FieldTest
{
    private const double Frame = 1 / 60.0;

    // Runs some frames, and returns by how much the value has changed in each.
    private float[] Steps(Func<float> value, int frames)
    {
        // The value is read before and after each frame, so a function with an assertion inside,
        // as in the wheel test, is checked twice per frame.
        var steps = new float[frames];
        for (var i = 0; i < frames; i++)
        {
            var before = value();
            Runtime.Run(Frame, Frame);
            steps[i] = value() - before;
        }
        return steps;
    }

    /// <summary>
    /// Only queues the turn; the next run of the runtime handles it. Positive notches lead in
    /// towards the ground, negative ones lead out.
    /// </summary>
    private static void Turn(Vector2 point, float notches) =>
        InputQueue.Current.Add(new RawInput(RawInputKind.Wheel) { Point = point, Amount = new Vector2(0, notches) });

    /// <summary>
    /// The logarithm makes equal zoom factors equal steps: from 700 to 350 and from 350 to 175 both
    /// count as 0.69. Without it, the same zoom would look rough far out and smooth near the
    /// ground.
    /// </summary>
    private static float Height() => MathF.Log(Camera.DistanceFromViewPoint);

    // Checks that the steps grow, shrink and end by themselves, and never lead back.
    private static void AssertSoft(float[] steps, float roughness = 0)
    {
        var way = steps.Sum();
        // The largest step divides the curve: up to it the steps may not shrink, after it they may
        // not grow.
        var peak = Array.IndexOf(steps, steps.MaxBy(MathF.Abs));
        for (var i = 0; i < steps.Length; i++)
        {
            // The product is negative when a step runs against the whole way, so one check serves
            // both directions. The small margin absorbs rounding.
            Assert.True(steps[i] * way >= -1e-6f, $"back in frame {i}: {string.Join(' ', steps)}");
            if (i > 0)
            {
                // Positive when a step shrinks before the peak or grows after it. The sign turns a
                // backward way round. For a way of 2 and no roughness, 0.002 is tolerated.
                var jerk = (i <= peak ? steps[i - 1] - steps[i] : steps[i] - steps[i - 1]) * MathF.Sign(way);
                Assert.True(jerk <= MathF.Abs(way) * (0.001f + roughness), $"jerk in frame {i}: {string.Join(' ', steps)}");
            }
        }
        // Exactly zero, so the caller must record enough frames for the movement to have ended.
        Assert.Equal(0, steps[^1]);
    }

    [Theory]
    [InlineData(1), InlineData(-1), InlineData(4), InlineData(-6)]
    public void The_wheel_sets_off_softly_and_keeps_the_ground_under_the_mouse(float notches)
    {
        Look(Centre, 700);
        // The place under the mouse has to be taken before the wheel turns, since Ground answers
        // for the camera as it stands.
        var (mouse, place) = (new Vector2(900, 500), Ground(new Vector2(900, 500)));
        Turn(mouse, notches);
        var steps = Steps(
            () =>
            {
                Assert.True(Vector2.Distance(mouse, Seen(place)) < 1, $"{Seen(place)}");
                return Height();
            },
            45
        );
        AssertSoft(steps);
        // No frame may cover a sixth of the way, so the zoom must spread over at least seven
        // frames.
        Assert.True(steps.Max(MathF.Abs) < MathF.Abs(steps.Sum()) / 6);
    }

    [Theory]
    [InlineData(12, 14), InlineData(60, 8), InlineData(200, 3)]
    public void The_map_leaves_the_hand_at_its_pace_and_comes_to_rest(int frames, float pixels)
    {
        // The unit is the width on the map of one pixel in the middle of the screen. Dividing by
        // it turns camera movement into pixels, which can be compared with the hand's.
        var (from, unit) = (new Vector2(1000, 360), Vector2.Distance(Ground(Middle), Ground(Middle + Vector2.UnitX)));
        Fingers.Down(from);
        Runtime.Step();
        for (var i = 1; i <= frames; i++)
        {
            Fingers.Move(from - new Vector2(pixels * i, 0));
            Runtime.Run(Frame, Frame);
        }
        Fingers.Up();
        // This frame handles the release, so the slide is measured from the frame after it.
        Runtime.Run(Frame, Frame);
        var slide = Steps(() => Camera.ViewPointOnField.X / unit, 60);
        AssertSoft(slide);
        // The first step must keep the hand's pace: at 14 pixels a frame, between 12.6 and 14.14.
        Assert.InRange(slide[0], pixels * 0.9f, pixels * 1.01f);

        // A press stops the map at once.
        Fingers.Down(from);
        Runtime.Step();
        // Sets the map sliding again, because the first slide has already ended and there would be
        // nothing to stop.
        Drag(from, from - new Vector2(200, 0));
        Fingers.Up();
        Runtime.Run(0.1, Frame);
        Fingers.Down(Middle);
        Runtime.Step();
        Assert.All(Steps(() => Camera.ViewPointOnField.X, 10), static step => Assert.Equal(0, step));
    }

    [Theory]
    [InlineData(0.02, 0.9f, 1.01f), InlineData(0.05, 0.35f, 0.75f), InlineData(0.25, 0, 0)]
    public void A_short_rest_before_the_release_only_slows_the_map(double rest, float least, float most)
    {
        var unit = Vector2.Distance(Ground(Middle), Ground(Middle + Vector2.UnitX));
        Fingers.Down(new Vector2(1000, 360));
        Runtime.Step();
        // The mouse reports its moves at other moments than the frames, and the frames are not equally long.
        var (from, time) = (GameClock.RealTime, 0.0);
        // Three moves fall into each frame, at 0.3, 0.65 and 1 of its length: for 0.016 seconds at
        // 4.8, 10.4 and 16 milliseconds.
        foreach (var frame in (double[])[0.016, 0.034, 0.016, 0.05, 0.017, 0.03])
        {
            for (var part = 0.3; part <= 1; part += 0.35)
                MoveAt(time + part * frame);
            time += frame;
            Runtime.Run(frame, frame);
        }
        MoveAt(time);
        // The rest exists only in the time stamp: the release lies at the place of the last move
        // but is dated later, and no frame runs in between.
        InputQueue.Current.Add(new RawInput(RawInputKind.Up) { Point = At(time), Time = from + time + rest });
        Runtime.Run(Frame, Frame);
        var slide = Steps(() => Camera.ViewPointOnField.X / unit, 80);
        // The hand moves 1200 pixels a second, which is 20 per frame. A rest of 0.05 seconds must
        // leave 7 to 15 of them, and 0.25 seconds none.
        Assert.InRange(slide[0], 20 * least, 20 * most);
        Assert.Equal(0, slide[^1]);

        Vector2 At(double seconds) => new(1000 - 1200 * (float)seconds, 360);
        void MoveAt(double seconds) =>
            InputQueue.Current.Add(new RawInput(RawInputKind.Move) { Point = At(seconds), Time = from + seconds });
    }

    [Fact]
    public void The_border_gives_way_to_a_pull_and_draws_back()
    {
        Look(new Vector2(1, 4000), 400);
        var unit = Vector2.Distance(Ground(Middle), Ground(Middle + Vector2.UnitX));
        Fingers.Down(Middle);
        Runtime.Step();
        Drag(Middle, Middle + new Vector2(400, 0));
        Runtime.Run(0.3, Frame);
        // The view point stops at the border, while the ground in the middle of the screen gives
        // way by 60 to 110 of the 400 pixels pulled.
        Assert.Equal(0, Camera.ViewPointOnField.X);
        Assert.InRange(-Ground(Middle).X / unit, 60, 110);
        Fingers.Up();
        var back = Steps(() => Ground(Middle).X / unit, 60);
        // In pixels: the way back may cover at most 12 in a frame and may hardly turn outwards
        // again.
        Assert.All(back, static step => Assert.InRange(step, -0.01f, 12));
        Assert.Equal(0, Ground(Middle).X, 0.01f);
    }

    [Fact]
    public void The_way_back_in_leads_to_where_the_way_out_began()
    {
        var (mouse, start) = (new Vector2(900, 200), new Vector2(1500, 6500));
        Look(start, 400);
        Turn(mouse, -33);
        Runtime.Run(1.5, Frame);
        Assert.InRange(Vector2.Distance(Ground(Middle), Camera.WorldBounds.Centre), 0, 800);
        Assert.InRange(Vector2.Distance(start, Camera.PlaceOfReturn!.Value), 0, 60);
        // Goes in notch by notch, and the mouse wanders by up to two pixels, which must not count
        // as pointing to another place. The limit of 40 ends the loop if the zoom gets stuck.
        for (var i = 0; i < 40 && Camera.DistanceFromViewPoint > 400; i++)
        {
            Turn(mouse + new Vector2(i % 3, 0), 1);
            Runtime.Run(0.05, Frame);
        }
        Runtime.Run(1, Frame);
        Assert.InRange(Vector2.Distance(start, Camera.ViewPointOnField), 0, 12);

        // When the mouse points to another place, the wheel leads there instead.
        Turn(mouse, -33);
        Runtime.Run(1.5, Frame);
        var other = new Vector2(500, 500);
        var place = Ground(other);
        Turn(other, 12);
        Runtime.Run(1.5, Frame);
        Assert.True(Vector2.Distance(other, Seen(place)) < 2);
    }

    [Fact]
    public void Keys_move_the_map_and_zoom_as_long_as_they_are_held()
    {
        InputQueue.Current.Add(new RawInput(RawInputKind.KeyDown) { Key = Key.Right });
        var begins = Steps(() => Camera.ViewPointOnField.X, 40);
        // Compared with its own sorted copy: while the key is held, the pace may grow or stay but
        // not drop.
        Assert.Equal(begins.Order(), begins);
        InputQueue.Current.Add(new RawInput(RawInputKind.KeyUp) { Key = Key.Right });
        AssertSoft(Steps(() => Camera.ViewPointOnField.X, 60));
        Assert.Equal(Centre.Y, Camera.ViewPointOnField.Y);
        InputQueue.Current.Add(new RawInput(RawInputKind.KeyDown) { Key = Key.Minus });
        Runtime.Run(1, Frame);
        InputQueue.Current.Add(new RawInput(RawInputKind.KeyUp) { Key = Key.Minus });
        // The roughness raises the tolerance from 0.1 to 0.3 percent of the way.
        AssertSoft(Steps(Height, 60), 0.002f);
        Assert.InRange(Camera.DistanceFromViewPoint, 800, 1600);
    }

    [Fact]
    public void Out_of_a_corner_the_world_comes_back_into_the_middle()
    {
        Look(Vector2.Zero, 400);
        Turn(new Vector2(1200, 700), -36);
        AssertSoft(Steps(Height, 70));
        // The 70 frames before have already run, so this covers the five after them, in which the
        // camera must come to rest sideways too.
        AssertSoft(Steps(() => Camera.ViewPointOnField.X, 5));
        Assert.Equal(93000, Camera.DistanceFromViewPoint);
        Assert.InRange(Vector2.Distance(Ground(Middle), Camera.WorldBounds.Centre), 0, 800);
        var from = Camera.ViewPointOnField;
        Fingers.Down(Middle);
        Runtime.Step();
        Drag(Middle, Middle + new Vector2(600, 300));
        Assert.NotEqual(from, Camera.ViewPointOnField);
        Assert.True(Camera.WorldBounds.Contains(Camera.ViewPointOnField));
    }

    [Theory]
    [InlineData(0, 4000), InlineData(8000, 8000)]
    public void The_way_in_from_the_worlds_edge_ends_at_the_edge(float x, float y)
    {
        var edge = new Vector2(x, y);
        Look(edge, 6000);
        Turn(Middle, 2);
        Runtime.Run(1, Frame);
        Assert.InRange(Camera.DistanceFromViewPoint, 300, 5900);
        Assert.InRange(Vector2.Distance(edge, Camera.ViewPointOnField), 0, 1);

        Look(edge, 6000);
        var finger = new Vector2(100, 0);
        // The fingers go from 200 to 300 pixels apart, a factor of 1.5, which brings 6000 down to
        // 4000.
        Camera.OnPinch(Middle - finger, Middle + finger, Middle - 1.5f * finger, Middle + 1.5f * finger);
        Assert.Equal(4000, Camera.DistanceFromViewPoint, 1f);
        Assert.InRange(Vector2.Distance(edge, Camera.ViewPointOnField), 0, 1);
    }

    [Fact]
    public void The_wheel_goes_into_a_city_beside_the_middle_and_stays_there()
    {
        PutCity(outer: 27, inner: 15);
        foreach (var distance in (float[])[260, 600])
        {
            Look(Centre + new Vector2(distance / 9, distance / 20), distance);
            Turn(Seen(Centre), 15);
            AssertSoft(Steps(Height, 60));
            Assert.Equal(68, Camera.DistanceFromViewPoint);
        }
        // One notch leads out of the city, and one leads in again, unless the mouse points beside the city.
        foreach (var (notches, shift, distance) in new[] { (-9, 0, 600), (1, 0, 247.5f), (-2, 0, 600), (1, 40, 510) })
        {
            Turn(Seen(Centre + new Vector2(shift, 0)), notches);
            Runtime.Run(1, Frame);
            Assert.Equal(distance, Camera.DistanceFromViewPoint, 1f);
        }
        // The first notch brings the city into the screen's middle, wherever on it the mouse is. The next one leads to the place under the
        // mouse.
        Look(Centre + new Vector2(5, 4), 400);
        var mouse = Seen(Centre + new Vector2(4, -11));
        Turn(mouse, 1);
        // The second notch follows after 0.1 seconds and still ends at the city's centre. Only the
        // one after a full second goes to the place under the mouse.
        Runtime.Run(0.1, Frame);
        Turn(mouse, 1);
        Runtime.Run(1, Frame);
        Assert.InRange(Vector2.Distance(Centre, Camera.ViewPointOnField), 0, 0.01f);
        var place = Ground(mouse);
        Turn(mouse, 1);
        Runtime.Run(1, Frame);
        Assert.True(Vector2.Distance(mouse, Seen(place)) < 2);
        // Beside the city there is nothing to look into, so the camera stops at 250 units.
        Look(Centre + new Vector2(200, 0), 600);
        Turn(Middle, 15);
        AssertSoft(Steps(Height, 60));
        Assert.Equal(250, Camera.DistanceFromViewPoint);
    }
}
