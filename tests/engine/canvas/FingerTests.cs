/*
 * Follows fingers, wheel and keys from the input queue to the components that take them. The
 * constructor puts a button of 100 x 50 in the middle of a list of 400 x 400: the button logs
 * presses and clicks, and the list logs drags. Input calls only queue something; After() steps the
 * engine and returns what was logged, so a test queues first and then asks.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public class FingerTests : CanvasTest
{
    /// <summary>
    /// Logs with the name of its object, so one text shows the order across several objects.
    /// </summary>
    private sealed class Presses(List<string> events) : Component, ITakesPress, ITakesClick
    {
        public void OnDown(Finger finger) => events.Add($"{Name}:down");

        public void OnUp(Finger finger) => events.Add($"{Name}:up");

        public void OnClick(Finger finger) => events.Add($"{Name}:click{finger.ClickCount}");
    }

    private sealed class Drags(List<string> events) : Component, ITakesDrag
    {
        public void OnPossibleDrag(Finger finger) => events.Add($"{Name}:possible");

        public void OnBeginDrag(Finger finger) => events.Add($"{Name}:begin");

        /// <summary>
        /// Delta is the way since the last report, not since the press.
        /// </summary>
        public void OnDrag(Finger finger) => events.Add($"{Name}:drag{finger.Delta.Y}");

        public void OnEndDrag(Finger finger) => events.Add($"{Name}:end");
    }

    private readonly SceneObject _list,
        _button;

    public FingerTests()
    {
        _list = Make("list", 400, 400).Owner;
        _list.Add<Picture>();
        _list.Add(new Drags(Events));
        _button = Make("button", 100, 50, _list.Rect).Owner;
        _button.Add<Picture>();
        _button.Add(new Presses(Events));
    }

    private string After(int frames = 1)
    {
        Runtime.Step(frames);
        return Happened();
    }

    [Fact]
    public void A_tap_goes_down_and_up_in_two_frames()
    {
        Fingers.Tap(_button);
        Assert.Equal("button:down list:possible", After());
        Assert.Equal("button:up button:click1", After());
        // Two taps queued together do not merge: they take four frames, and the click count goes
        // on from the first tap.
        Fingers.Tap(_button);
        Fingers.Tap(_button);
        Assert.Equal("button:down list:possible button:up button:click2 button:down list:possible button:up button:click3", After(4));
        // Half a second of quiet starts the count again at 1.
        Runtime.Step(30);
        Fingers.Tap(_button);
        Assert.EndsWith("click1", After(2));
        Assert.Equal("", After());
    }

    [Fact]
    public void A_list_drags_although_a_button_was_pressed()
    {
        Fingers.Down(new Vector2(640, 360));
        Fingers.Move(new Vector2(640, 370));
        Assert.Equal("button:down list:possible", After());
        Fingers.Move(new Vector2(640, 380));
        // The drag takes the press away from the button, which hears an up but no click. The delta
        // is 380 - 370 = 10.
        Assert.Equal("button:up list:begin list:drag10", After());
        Fingers.Move(new Vector2(640, 360));
        Fingers.Up();
        Assert.Equal("list:drag-20 list:end", After());
    }

    [Fact]
    public void A_click_ends_where_it_began()
    {
        Fingers.Down(new Vector2(640, 360));
        Runtime.Step();
        // With the drag out of the way, the lack of a click is due to the place alone: 460 is
        // above the button, which ends at 385.
        _list.Find<Drags>()!.Enabled = false;
        Fingers.Move(new Vector2(640, 460));
        Fingers.Up();
        Assert.Equal("button:down list:possible button:up", After());
    }

    [Theory]
    [InlineData("off"), InlineData("dead"), InlineData("focus")]
    public void What_is_taken_away_ends_the_press_without_a_click(string how)
    {
        Fingers.Down(new Vector2(640, 360));
        Runtime.Step();
        Happened();
        if (how == "off")
            _list.Active = false;
        else if (how == "dead")
            _list.DestroyNow();
        else
            LoseFocus();
        // Told inside the call that took the button away, without a step.
        Assert.Equal("button:up", Happened());
        if (how == "off")
            _list.Active = true;
        // The press is already over, so lifting the finger says nothing, even with the list back.
        Fingers.Up();
        Assert.Equal("", After());
    }

    [Fact]
    public void Fingers_know_whether_they_began_over_the_interface()
    {
        Fingers.Pressed.Listen(finger => Events.Add($"{finger.Index}{finger.BeganOverUi}"));
        Fingers.Down(new Vector2(5, 5));
        // Inside the list, which spans 160 to 560, but above the button, so no press is logged.
        Fingers.Down(new Vector2(640, 500), finger: 1);
        Assert.Equal("0False list:possible 1True", After());
        Assert.Equal(2, Fingers.AllDown.Count());
        Fingers.Up();
        Runtime.Step();
        Assert.Equal(1, Assert.Single(Fingers.AllDown).Index);
    }

    [Fact]
    public void An_event_can_be_handed_to_what_lies_below()
    {
        var veil = Make("veil", 1280, 720).Owner;
        veil.Add<Picture>();
        SceneObject? took = null;
        // The veil covers everything and would swallow the tap. Below() looks under it for a
        // taker, calls it and returns its object. The click therefore comes from this listener,
        // without a down or an up.
        Fingers.Pressed.Listen(finger => took = Deliver.Below<ITakesClick>(veil, finger, (taker, one) => taker.OnClick(one)));
        Fingers.Tap(new Vector2(640, 360));
        Assert.Equal("button:click1", After(2));
        Assert.Equal(_button, took);
    }

    [Fact]
    public void The_wheel_and_escape_find_their_way()
    {
        Fingers.WheelTurned.Listen(turn => Events.Add($"wheel{turn.Amount.Y}{turn.IsOverUi}"));
        Keys.Back.Listen(() => Events.Add("back"));
        Keys.Pressed.Listen(key => Events.Add(key.ToString()));
        InputQueue.Current.Add(new RawInput(RawInputKind.Wheel) { Point = new Vector2(1, 1), Amount = new Vector2(0, 1) });
        Keys.Press(Key.Escape);
        Keys.Press(Key.M);
        // Escape arrives as "back" and is not reported by Pressed as well.
        Assert.Equal("wheel1False back M", After());
        // Press covers down and up, so the key is not held after the step.
        Assert.False(Keys.IsDown(Key.M));
    }
}
