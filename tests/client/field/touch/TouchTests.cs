/*
 * Checks how raw finger movement is turned into taps, drags and pinches, and how the camera
 * answers. The constructor listens to the input events and writes a word for each into the shared
 * list, in the order in which they arrive. Tests move simulated fingers, step the runtime, and
 * compare the list or the camera's view point.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class TouchTests : FieldTest
{
    public TouchTests()
    {
        Input.OnPrimaryTouchPressed.Listen(_ => Events.Add("press"));
        Input.OnPrimaryTouchReleased.Listen(_ => Events.Add("release"));
        Input.OnTap.Listen(_ => Events.Add("tap"));
        Input.OnPanStart.Listen(_ => Events.Add("panstart"));
        Input.OnPan.Listen(_ => Once("pan"));
        Input.OnPanEnd.Listen(_ => Events.Add("panend"));
        Input.OnPinch.Listen(_ => Once("pinch"));
        Input.OnInputHappened.Listen(() => Events.Add("end"));
    }

    /// <summary>
    /// Drags and pinches report again and again while the fingers move. Only a repeat right after
    /// the same word is dropped, so the order of different events stays visible.
    /// </summary>
    private void Once(string name)
    {
        if (Events.LastOrDefault() != name)
            Events.Add(name);
    }

    /// <summary>
    /// The rows differ in one thing at a time: holding for 0.3 instead of 0.1 seconds stops the
    /// tap, and moving 30 instead of 10 pixels makes it a drag.
    /// </summary>
    [Theory]
    [InlineData(0.1, 10, "press release tap end")]
    [InlineData(0.3, 10, "press release end")]
    [InlineData(0.1, 30, "press panstart pan panend release end")]
    public void A_touch_is_a_tap_a_rest_or_a_drag(double seconds, float pixels, string events)
    {
        Fingers.Down(Middle);
        Runtime.Step();
        Drag(Middle, Middle + new Vector2(pixels, 0), 3);
        // One step and the drag's three have used 4 frames already, so a touch of 0.1 seconds
        // rests for about 0.03 more.
        Runtime.Run(seconds - 4 / 60.0, 1 / 60.0);
        Fingers.Up();
        Runtime.Step(2);
        Assert.Equal(events, Happened());
    }

    [Fact]
    public void Two_fingers_pinch_until_both_are_gone()
    {
        Fingers.Down(Middle);
        Runtime.Step();
        Fingers.Down(Middle + new Vector2(100, 0), 1);
        Runtime.Step(2);
        Drag(Middle + new Vector2(100, 0), Middle + new Vector2(200, 0), 5, 1);
        Fingers.Up(1);
        // The finger that is left moves alone, yet must not start a drag, as the gesture lasts
        // until both are up.
        Drag(Middle, Middle + new Vector2(0, 200));
        Fingers.Up();
        Runtime.Step(2);
        Assert.Equal("press pinch end", Happened());
        // The fingers are now twice as far apart as before.
        Assert.InRange(Camera.DistanceFromViewPoint, 250, 260);
    }

    [Fact]
    public void Blocked_input_is_silent_until_it_is_unblocked_as_often()
    {
        Input.Block(EInputBlockReason.ScrollRect);
        Input.Block(EInputBlockReason.ScrollRect);
        // Blocks are counted for each reason: one of the two is still in force, so the tap stays
        // silent.
        Input.Unblock(EInputBlockReason.ScrollRect);
        Fingers.Tap(Middle);
        Runtime.Step(3);
        Assert.Equal("", Happened());
        Input.Unblock(EInputBlockReason.ScrollRect);
        // Lifting a block that was never set must do no harm to the input that follows.
        Input.Unblock(EInputBlockReason.Tutorial);
        Fingers.Tap(Middle);
        Runtime.Step(3);
        Assert.Equal("press release tap end", Happened());
    }

    [Fact]
    public void The_map_follows_the_finger_and_slides_on()
    {
        var held = Ground(Middle);
        Fingers.Down(Middle);
        Runtime.Step();
        Drag(Middle, Middle + new Vector2(150, 60));
        Runtime.Step();
        // The finger's first step only begins the drag, and does not move the map.
        Assert.True(Vector2.Distance(Seen(held), Middle + new Vector2(150, 60)) < 35);
        var before = Camera.ViewPointOnField;
        Fingers.Up();
        Runtime.Run(1, 1 / 60.0);
        var slid = Camera.ViewPointOnField - before;
        // The finger went right and up, so the view point goes on sliding the opposite way,
        // towards smaller coordinates.
        Assert.True(slid.X < -3 && slid.Y < -1);

        Fingers.Down(Middle);
        Runtime.Step();
        Drag(Middle, Middle + new Vector2(150, 60));
        // Resting before the release uses up the speed of the drag, so the map must not slide this
        // time.
        Runtime.Run(0.3, 1 / 60.0);
        before = Camera.ViewPointOnField;
        Fingers.Up();
        Runtime.Run(1, 1 / 60.0);
        Assert.Equal(before, Camera.ViewPointOnField);

        Look(new Vector2(1, 1), 400);
        Fingers.Down(Middle);
        Runtime.Step();
        Drag(Middle, Middle + new Vector2(300, 300));
        // From (1, 1) the drag would carry the view point below zero, but it stops at the map's
        // corner.
        Assert.Equal(Vector2.Zero, Camera.ViewPointOnField);
    }

    [Fact]
    public void A_lost_finger_does_not_stay_down()
    {
        Fingers.Down(Middle);
        Runtime.Step(2);
        // Losing the focus must end the touch by itself, since no release follows.
        Screen.FocusChanged.Raise(false);
        Runtime.Step(2);
        Assert.False(Input.PrimaryTouchDown);
        Assert.EndsWith("end", Happened());
    }
}
