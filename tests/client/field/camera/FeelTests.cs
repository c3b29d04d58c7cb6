using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

/// <summary>How the camera feels in the hand: what is seen from frame to frame has neither jumps nor jerks.</summary>
public class FeelTests : FieldTest
{
    private const double Frame = 1 / 60.0;

    /// <summary>What a value does in each of the next frames.</summary>
    private float[] Steps(Func<float> value, int frames)
    {
        var steps = new float[frames];
        for (var i = 0; i < frames; i++)
        {
            var before = value();
            Runtime.Run(Frame, Frame);
            steps[i] = value() - before;
        }
        return steps;
    }

    private static void Turn(Vector2 point, float notches) =>
        InputQueue.Current.Add(new RawInput(RawInputKind.Wheel) { Point = point, Amount = new Vector2(0, notches) });

    private static float Height() => MathF.Log(Camera.DistanceFromViewPoint);

    // Grows, shrinks and ends by itself.
    private static void AssertSoft(float[] steps, float roughness = 0)
    {
        var way = steps.Sum();
        var peak = Array.IndexOf(steps, steps.MaxBy(MathF.Abs));
        for (var i = 0; i < steps.Length; i++)
        {
            Assert.True(steps[i] * way >= -1e-6f, $"back in frame {i}: {string.Join(' ', steps)}");
            if (i > 0)
            {
                var jerk = (i <= peak ? steps[i - 1] - steps[i] : steps[i] - steps[i - 1]) * MathF.Sign(way);
                Assert.True(jerk <= MathF.Abs(way) * (0.001f + roughness), $"jerk in frame {i}: {string.Join(' ', steps)}");
            }
        }
        Assert.Equal(0, steps[^1]);
    }

    [Theory]
    [InlineData(1), InlineData(-1), InlineData(4), InlineData(-6)]
    public void The_wheel_sets_off_softly_and_keeps_the_ground_under_the_mouse(float notches)
    {
        Look(Centre, 700);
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
        Assert.True(steps.Max(MathF.Abs) < MathF.Abs(steps.Sum()) / 6);
    }

    [Theory]
    [InlineData(12, 14), InlineData(60, 8), InlineData(200, 3)]
    public void The_map_leaves_the_hand_at_its_pace_and_comes_to_rest(int frames, float pixels)
    {
        var (from, unit) = (new Vector2(1000, 360), Vector2.Distance(Ground(Middle), Ground(Middle + Vector2.UnitX)));
        Fingers.Down(from);
        Runtime.Step();
        for (var i = 1; i <= frames; i++)
        {
            Fingers.Move(from - new Vector2(pixels * i, 0));
            Runtime.Run(Frame, Frame);
        }
        Fingers.Up();
        Runtime.Run(Frame, Frame);
        var slide = Steps(() => Camera.ViewPointOnField.X / unit, 60);
        AssertSoft(slide);
        Assert.InRange(slide[0], pixels * 0.9f, pixels * 1.01f);

        // A press holds it at once.
        Fingers.Down(from);
        Runtime.Step();
        Drag(from, from - new Vector2(200, 0));
        Fingers.Up();
        Runtime.Run(0.1, Frame);
        Fingers.Down(Middle);
        Runtime.Step();
        Assert.All(Steps(() => Camera.ViewPointOnField.X, 10), static step => Assert.Equal(0, step));
    }

    [Fact]
    public void A_hand_that_has_stopped_leaves_the_map_where_it_is()
    {
        Fingers.Down(Middle);
        Runtime.Step();
        Drag(Middle, Middle + new Vector2(200, 0));
        Runtime.Run(0.07, Frame);
        Fingers.Up();
        Assert.All(Steps(() => Camera.ViewPointOnField.X, 20), static step => Assert.Equal(0, step));
    }

    [Fact]
    public void Keys_move_the_map_and_zoom_as_long_as_they_are_held()
    {
        InputQueue.Current.Add(new RawInput(RawInputKind.KeyDown) { Key = Key.Right });
        var begins = Steps(() => Camera.ViewPointOnField.X, 40);
        Assert.Equal(begins.Order(), begins);
        InputQueue.Current.Add(new RawInput(RawInputKind.KeyUp) { Key = Key.Right });
        AssertSoft(Steps(() => Camera.ViewPointOnField.X, 60));
        Assert.Equal(Centre.Y, Camera.ViewPointOnField.Y);
        InputQueue.Current.Add(new RawInput(RawInputKind.KeyDown) { Key = Key.Minus });
        Runtime.Run(1, Frame);
        InputQueue.Current.Add(new RawInput(RawInputKind.KeyUp) { Key = Key.Minus });
        AssertSoft(Steps(Height, 60), 0.002f);
        Assert.InRange(Camera.DistanceFromViewPoint, 800, 1600);
    }

    [Fact]
    public void Out_of_a_corner_the_world_comes_back_into_the_middle()
    {
        Look(Vector2.Zero, 400);
        Turn(new Vector2(1200, 700), -33);
        AssertSoft(Steps(Height, 70));
        AssertSoft(Steps(() => Camera.ViewPointOnField.X, 5));
        Assert.Equal(84000, Camera.DistanceFromViewPoint);
        Assert.InRange(Vector2.Distance(Ground(Middle), Camera.WorldBounds.Centre), 0, 800);
        var from = Camera.ViewPointOnField;
        Fingers.Down(Middle);
        Runtime.Step();
        Drag(Middle, Middle + new Vector2(600, 300));
        Assert.True(Vector2.Distance(from, Camera.ViewPointOnField) < 1);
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
        // Beside it there is nothing to go into.
        Look(Centre + new Vector2(200, 0), 600);
        Turn(Middle, 15);
        AssertSoft(Steps(Height, 60));
        Assert.Equal(250, Camera.DistanceFromViewPoint);
    }
}
