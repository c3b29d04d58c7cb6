/*
 * Drives a UIORVEKButton with simulated fingers and compares the events it raises, in order, with
 * an expected text. The constructor makes one blue button and lets its listeners write into
 * Events; Happened() returns what has gathered as one line and starts afresh, so each call covers
 * only what came since the last. Time moves only through Runtime.Step and Runtime.Run, which makes
 * the gaps between taps and the length of a press part of each test. Looks are checked through the
 * sprite, colour, offset and scale.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class ButtonTests : UITest
{
    private static readonly Vector2 Middle = new(640, 360);

    private readonly UIORVEKButton _button;

    public ButtonTests()
    {
        _button = Assets.Make("BlueButton", Manager.RootCanvas.Owner)!.Find<UIORVEKButton>()!;
        _button.OnClick.Listen(() => Events.Add("click"));
        _button.OnClickEventWithState.Listen(state => Events.Add(state.ToString()));
        _button.OnDoubleClick.Listen(() => Events.Add("double"));
        _button.OnLongPress.Listen(() => Events.Add("long"));
        _button.OnPress.Listen(() => Events.Add("press"));
        _button.OnRelease.Listen(() => Events.Add("release"));
        _button.OnSelect.Listen(select => Events.Add("select:" + select.IsSelected));
        _button.OnSelectChangeEvent.Listen(selected => Events.Add("change:" + selected));
    }

    private Picture Face => _button.Find<Picture>()!;

    /// <summary>
    /// The steps after each tap let its events be raised before the next one, yet are short enough
    /// for two taps to count as a double click.
    /// </summary>
    private void Tap(int times = 1)
    {
        for (; times > 0; times--)
        {
            Fingers.Tap(Middle);
            Runtime.Step(3);
        }
    }

    [Fact]
    public void A_double_tap_does_not_spend_twice_even_when_another_button_has_come_under_the_finger()
    {
        Tap();
        // Made after the blue button and in the same place, so the next tap lands on this one.
        var gold = Assets.Make("GoldButton", Manager.RootCanvas.Owner)!.Find<UIORVEKButton>()!;
        var spent = 0;
        gold.OnClick.Listen(() => spent++);
        Tap();
        Assert.Equal(0, spent);

        // A pause of half a second is enough for the gold button to accept a tap again.
        Runtime.Run(0.5);
        // Each tap comes soon after the one before, so only the first one counts.
        for (var i = 0; i < 3; i++)
        {
            Fingers.Tap(Middle);
            Runtime.Run(0.2);
        }
        Assert.Equal(1, spent);
    }

    [Fact]
    public void It_grows_under_the_mouse_and_shrinks_when_that_leaves()
    {
        // Starts away from the button, so that the first pass through the loop has to make it
        // grow.
        Fingers.Move(Vector2.Zero);
        Runtime.Step();
        foreach (var isOver in (bool[])[true, false, true])
        {
            Fingers.Move(isOver ? Middle : Vector2.One);
            Runtime.Run(0.3, 0.05);
            Assert.Equal(isOver, _button.Owner.LocalScale.X > 1);
        }
        Tap();
        Runtime.Run(0.3, 0.05);
        Assert.True(_button.Owner.LocalScale.X > 1);
        // No step follows, so the size must be reset at once when the button is hidden, not by an
        // animation.
        _button.Owner.Active = false;
        Assert.Equal(1, _button.Owner.LocalScale.X);
    }

    /// <summary>
    /// A dimmed button still clicks, but with the refusal sound in place of its own. A disabled one
    /// raises nothing at all.
    /// </summary>
    [Theory]
    [
        InlineData(EUIButtonState.Normal, "press ui_own click Normal release"),
        InlineData(EUIButtonState.Dimmed, "press ui_refused click Dimmed release"),
        InlineData(EUIButtonState.Disable, "")
    ]
    public void The_state_decides_what_a_tap_does(EUIButtonState state, string events)
    {
        Assets.Get<SoundDefaultResource>(nameof(SoundDefaultResource)).Value!.Initialize();
        // Sounds go into the same list as the events, so their place between press and click is
        // checked too.
        SoundEventContainer.Due.Listen(Events.Add);
        _button.SoundId = "ui_own";
        _button.State = state;
        Tap();
        Assert.Equal(events, Happened());
    }

    [Fact]
    public void One_that_would_be_refused_is_grey_and_a_tap_only_tells_why()
    {
        Sheets("UIToast");
        _button.Refusal = "Fail_NotForSale";
        Tap();
        // Unlike a button that is merely dimmed, one with a refusal raises no click and no
        // release.
        Assert.Equal((EUIButtonState.Dimmed, "press"), (_button.State, Happened()));
        Runtime.Run(0.5, 0.05);
        Assert.NotNull(Manager.GetOpenedUI<UIToastMessage>());
        _button.Refusal = null;
        // Lets time pass, so that the next tap is not taken for a quick repeat.
        Runtime.Run(1);
        Tap();
        Assert.Contains("click", Happened());
    }

    [Fact]
    public void Only_the_second_click_of_a_series_is_a_double_one()
    {
        // The third click comes as quickly as the second but is not paired with it, so a series
        // gives one double click.
        Tap(3);
        Assert.Equal("press click Normal release press click Normal double release press click Normal release", Happened());
    }

    [Fact]
    public void Selecting_turns_the_flag_and_does_not_click()
    {
        _button.Mode = EUIButtonMode.Select;
        // Two taps turn the flag on and off again. The change is told before the selection each
        // time.
        Tap(2);
        Assert.Equal("press change:True select:True press change:False select:False", Happened());
    }

    [Fact]
    public void Holding_is_told_once_and_the_click_follows()
    {
        Fingers.Down(Middle);
        // The long press is due somewhere between 20 and 40 steps. Until then nothing is told, not
        // even the press, which is raised only when the finger lifts.
        Runtime.Step(20);
        Assert.Equal("", Happened());
        Runtime.Step(20);
        Assert.Equal("long", Happened());
        Fingers.Up();
        Runtime.Step(2);
        Assert.Equal("press click Normal release", Happened());
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Hidden_or_disabled_under_the_finger_it_forgets_the_press(bool isHidden)
    {
        var (sprite, padding) = (Face.Sprite, Face.TouchPadding);
        Fingers.Down(Middle);
        Runtime.Step(10);
        // Makes sure that the press has changed the looks, since the final comparison would prove
        // nothing otherwise.
        Assert.NotSame(sprite, Face.Sprite);
        Assert.NotEqual(Vector3.One, _button.Owner.LocalScale);
        if (isHidden)
            _button.Owner.Active = false;
        else
            _button.State = EUIButtonState.Disable;
        // Well past the time of a long press, so a press that was still remembered would be told
        // as "long".
        Runtime.Step(60);
        Fingers.Up();
        Runtime.Step(30);
        // Both are restored in either case; the one that was not changed simply stays as it is.
        _button.Owner.Active = true;
        _button.State = EUIButtonState.Normal;
        Assert.Equal((sprite, padding, Vector3.One), (Face.Sprite, Face.TouchPadding, _button.Owner.LocalScale));
        Assert.DoesNotContain("long", Happened());
    }

    [Fact]
    public void A_second_finger_presses_nothing_that_is_pressed()
    {
        var text = _button.FindBelow<Label>()!.Rect;
        // Remembered before the press. If the second finger applied the pressed look again,
        // lifting both could leave the label shifted or the colour changed.
        var (place, color) = (text.Offset, Face.Color);
        Fingers.Down(Middle);
        Runtime.Step(2);
        Fingers.Down(Middle, 1);
        Runtime.Step(2);
        Fingers.Up();
        Fingers.Up(1);
        Runtime.Step(30);
        Assert.Equal((place, color, Vector3.One), (text.Offset, Face.Color, _button.Owner.LocalScale));
    }

    [Fact]
    public void Looks_come_and_go_with_their_state()
    {
        var sprite = Face.Sprite;
        _button.State = EUIButtonState.Dimmed;
        Assert.Equal("button-green-dimmed", Face.Sprite!.Name);
        _button.State = EUIButtonState.Normal;
        // The very same sprite must return, not just one that looks like it.
        Assert.Same(sprite, Face.Sprite);
    }

    [Fact]
    public void What_is_passed_on_reaches_the_next_one_below_alone()
    {
        var above = Assets.Make("BlueButton", Manager.RootCanvas.Owner)!.Find<UIORVEKButton>()!;
        above.OnClick.Listen(() => Events.Add("above"));
        // Made last and filling the canvas, so it lies over both buttons and is the first to get
        // the tap.
        var cover = new SceneObject("cover", Manager.RootCanvas.Owner);
        cover.MakeRect().Fill();
        cover.Add<Picture>();
        cover.Add(new UIEventTrigger { PassEvent = true }).PointerClickEvent.Listen(_ => Events.Add("trigger"));
        Tap();
        // The blue button lies at the same place but adds no "click" or "press", so the tap went
        // one layer down and no further. The button below is told before the cover's own listener.
        Assert.Equal("above trigger", Happened());
        // Gives the press animation time to end; a passed-on press that was never released would
        // leave the button scaled.
        Runtime.Step(20);
        Assert.Equal(Vector3.One, above.Owner.LocalScale);
    }
}
