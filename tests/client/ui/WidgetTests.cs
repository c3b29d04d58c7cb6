/*
 * Checks single widgets: tab bars, value setters, timer sliders, growing text fields, picture
 * sequences, switchers and tweens on show. Each test writes its widget as an XML template and
 * passes it to Make, which creates the object and runs a few frames. The test then finds the
 * component it needs, acts on it through its methods or by a tap, and advances the time with
 * Runtime before it looks at the result. Letter exists to give one of these templates fields for
 * the setters.
 */
using Engine;
using Xunit;

namespace Verdanth.Tests;

/// <summary>
/// The template names these public fields in its "of" attributes and lists the components that each
/// setter fills.
/// </summary>
public class Letter : UIWidget
{
    public UIORVEKTextSetter Names = new();
    public UIORVEKTextTimeSpanSetter Times = new();
    public UISpriteSetter Faces = new();
}

public class WidgetTests : UITest
{
    private SceneObject Make(string template)
    {
        Template("Made", template);
        SceneObject? made = null;
        Manager.CreateAsync("Made").Then(one => made = one);
        // Creation is asynchronous, so frames run until the object is there, for 2 seconds at
        // most. Two more frames then pass before a test looks at it.
        Runtime.RunUntil(() => made is not null, 2);
        Runtime.Step(2);
        return made!;
    }

    [Fact]
    public void A_tab_bar_tells_which_page_the_player_wants()
    {
        var window = Make(
            """
            <UIWidget anchor="fill"><Object id="bar" from="TabBar">
              <Object id="a" from="PaperTab" Text="A" /><Object id="b" from="PaperTab" Text="B" active="false" /><Object id="c" from="PaperTab" Text="C" />
            </Object></UIWidget>
            """
        );
        var bar = window.FindBelow<UITab>()!;
        var chosen = new List<int>();
        bar.OnTabItemClick.Listen(chosen.Add);
        // No tab is marked as on in the template, so the bar chooses the first.
        Assert.Equal(0, bar.GetSelectedItemIndex());
        Fingers.Tap(bar.GetToggle(2)!.Owner);
        Runtime.Step(3);
        // A hidden tab keeps its number. When it is shown again, no other number changes.
        Assert.Equal([2], chosen);
        bar.GetToggle(1)!.Owner.Active = true;
        Runtime.Step(2);
        Fingers.Tap(bar.GetToggle(1)!.Owner);
        Runtime.Step(3);
        Fingers.Tap(bar.GetToggle(2)!.Owner);
        Runtime.Step(3);
        Assert.Equal([2, 1, 2], chosen);
        bar.SetToggleOn(0, notify: false);
        // Without notification the selection moves to 0, but the listener still has its three
        // entries.
        Assert.Equal((0, 3), (bar.GetSelectedItemIndex(), chosen.Count));
        // Tab 0 is already on, and the listeners are told all the same.
        bar.ForceToggleOnWithNotify(0);
        Assert.Equal([2, 1, 2, 0], chosen);
        // The bar has the numbers 0 to 2; a number beyond them gives null and does not throw.
        Assert.Null(bar.GetToggle(3));
    }

    [Fact]
    public void A_tab_that_comes_later_leaves_the_chosen_one_on_and_follows_its_new_bar()
    {
        var window = Make(
            """
            <UIWidget anchor="fill">
              <Object id="one" from="TabBar"><Object from="PaperTab" /><Object from="PaperTab" IsOn="true" /></Object>
              <Object id="other" from="TabBar" at="0 100"><Object from="PaperTab" /></Object>
            </UIWidget>
            """
        );
        var (one, other) = (window.FindAllBelow<UITab>()[0], window.FindAllBelow<UITab>()[1]);
        // The second tab has IsOn in the template, so it wins over the default choice of the
        // first.
        Assert.Equal(1, one.GetSelectedItemIndex());
        var tab = one.GetToggle(1)!;
        var told = new List<int>();
        other.OnTabItemClick.Listen(told.Add);
        // The tab is hidden while it changes its parent and joins the new bar when it is shown
        // again.
        tab.Owner.Active = false;
        tab.Owner.SetParent(other.Owner);
        tab.Owner.Active = true;
        Runtime.Step(2);
        // The moved tab was on in its old bar, yet the new bar keeps its own choice.
        Assert.Equal(0, other.GetSelectedItemIndex());
        Fingers.Tap(tab.Owner);
        Runtime.Step(3);
        // A tap now selects the tab as number 1 of the new bar, and that bar's listener hears of
        // it exactly once.
        Assert.Equal((1, 1), (other.GetSelectedItemIndex(), told.Single()));
    }

    [Fact]
    public void A_model_tells_all_places_that_show_a_value()
    {
        Sheets("StringSystem", "LanguageSetting");
        var letter = Make(
                """
                <Letter size="100 20"><Value of="Names" Components="a, b" /><Value of="Times" Components="b, c" /><Value of="Faces" Components="face" />
                  <UIORVEKText id="a" /><UIORVEKText id="b" /><UIORVEKText id="c" binding="Time" timeFormat="CountDown" /><Picture id="face" Sprite="ui/paper" />
                </Letter>
                """
            )
            .Find<Letter>()!;
        var (name, model) = ("Ann", new UIViewModelBase());
        // The model keeps a function and not a value, so a changed name is read at the next
        // Notify(1).
        model.BindDataFunction(1, () => name);
        var binding = model.BindPropertyFunction<string>(1, letter.Names.SetValue)!;
        name = "Bo";
        // One of the two labels of Names is destroyed first. The setter must pass over it and
        // still reach the other.
        letter.FindAllBelow<UIORVEKText>()[0].Owner.DestroyNow();
        model.Notify(1);
        letter.Times.SetValue(TimeSpan.FromSeconds(61));
        letter.Faces.SetValue(null);
        // Label "b" belongs to both setters but has no time binding, so it keeps "Bo". Label "c"
        // shows the 61 seconds as 00:01:01.
        Assert.Equal(["Bo", "00:01:01"], letter.FindAllBelow<UIORVEKText>().ConvertAll(label => label.Text));
        // Setting null leaves the picture with the sprite from its template.
        Assert.NotNull(letter.FindBelow<Picture>()!.Sprite);
        // After Clear the notification no longer reaches the label, which keeps the old name.
        binding.Clear();
        name = "Cy";
        model.Notify(1);
        Assert.Equal("Bo", letter.FindBelow<UIORVEKText>()!.Text);
    }

    [Fact]
    public void A_bar_fills_with_time_and_grows_with_what_is_gained()
    {
        Sheets("StringSystem", "LanguageSetting");
        var slider = Make(
                """<UITimerSlider size="100 20" _bar="bar" _time="time"><Picture id="bar" anchor="fill" Fill="FromLeft" /><Label id="time" anchor="fill" /></UITimerSlider>"""
            )
            .Find<UITimerSlider>()!;
        var start = TimeUtil.Now.AddSeconds(-25);
        // The whole span is 100 s and the third time lies 50 s ahead, since 75 less the 25 already
        // passed is 50. This gives the value 0.5 and the text 00:00:50. The tolerance allows for
        // the clock running on.
        slider.SetData(start, start.AddSeconds(100), start.AddSeconds(75));
        Assert.Equal(0.5f, slider.Value, 0.01f);
        Assert.Equal("00:00:50", slider.FindBelow<Label>()!.Text);
        slider.SetRatioOneTime(0.8f);
        var isOver = false;
        // From 0.8, a gain of 1.5 leads to 2.3, so the bar has been full twice and comes to rest
        // at 0.3. The effect is still running after 0.5 s and has ended by 1.1 s.
        slider.PlayEffect(1.5f, isSliderReturnToZero: true, onComplete: () => isOver = true);
        Runtime.Run(0.5, 0.05);
        Assert.False(isOver);
        Runtime.Run(0.6, 0.05);
        Assert.True(isOver);
        Assert.Equal(0.3f, slider.Value, 0.01f);
        Assert.Equal(0.5f, slider.GetDirectDuration(0.25f), 0.001f);
    }

    [Fact]
    public void A_letter_grows_with_its_lines_and_stays_so()
    {
        var field = Make(
                """<UIWidget size="300 300"><Object id="letter" from="PaperField" size="300 44" Multiline="true"><With><InputFieldTextResizer /></With></Object></UIWidget>"""
            )
            .FindBelow<TextField>()!;
        var rect = field.Owner.Rect!;
        field.Insert("one\ntwo\nthree");
        Runtime.Step(2);
        var grown = rect.Height;
        // The field began with a height of 44 and must have grown for three lines.
        Assert.InRange(grown, 60, 100);
        field.Text = "";
        Runtime.Step(2);
        // Emptying the text does not shrink the field again.
        Assert.Equal(grown, rect.Height);
    }

    [Fact]
    public void Pictures_that_rest_are_hidden_and_begin_anew()
    {
        var window = Make(
            """<UIWidget><Picture id="face" size="20 20"><With><UIOrvekImageAnimation _playStart="false" _intervalMilliSec="100" _sprites="ui/paper, ui/card, ui/row" /></With></Picture></UIWidget>"""
        );
        var face = window.FindBelow<Picture>()!;
        // With _playStart off, the picture stays hidden until Play is called.
        Assert.False(face.IsActive);
        // The second turn starts while the last picture is showing, which proves that Play goes
        // back to the first.
        for (var turn = 0; turn < 2; turn++)
        {
            face.Find<UIOrvekImageAnimation>()!.Play();
            Assert.Equal("paper", face.Sprite!.Name);
            // At 100 ms a picture, 0.15 s falls in the time of the second one. A further second is
            // far more than the sequence needs, and it stays on the last picture without looping.
            Runtime.Run(0.15, 0.05);
            Assert.Equal("card", face.Sprite.Name);
            Runtime.Run(1, 0.05);
            Assert.Equal("row", face.Sprite.Name);
        }
    }

    [Fact]
    public void One_of_several_looks_is_shown()
    {
        var switcher = Make(
                """
                <UIWidget><With><UIWidgetSwitcherList _defaultActiveObject="Locked"><Value of="_gameObjects"><Item key="Locked" is="a, both" /><Item key="Free" is="b, both" /></Value></UIWidgetSwitcherList></With>
                  <Object id="a" /><Object id="b" /><Object id="both" /></UIWidget>
                """
            )
            .Find<UIWidgetSwitcherList>()!;
        // Children are read in their template order. "both" belongs to both keys, so it must stay
        // visible through the switch.
        string Read() => string.Concat(switcher.Owner.Children.Where(child => child.Active).Select(child => child.Name + " "));
        Assert.Equal("a both ", Read());
        switcher.SetActiveSwitch("Free");
        Assert.Equal("b both ", Read());
        // An index out of range changes nothing, whereas an unknown key hides all the looks.
        switcher.SetActiveSwitch(7);
        Assert.Equal("b both ", Read());
        switcher.SetActiveSwitch("Unheard");
        Assert.Equal("", Read());
    }

    [Fact]
    public void The_old_look_stays_until_the_new_one_has_played()
    {
        var switcher = Make(
                """
                <UIWidget><With>
                    <AlphaGroup id="all" /><TweenPlayer id="comes"><Value of="_tracks"><Track Of="all" Member="Alpha" Keys="0 0, 0.5 1" /></Value></TweenPlayer>
                    <UIBaseAnimationContainer id="plays"><Value of="_animations"><Item key="Open" /><Item key="B" Tweens="comes" /></Value></UIBaseAnimationContainer>
                    <UIWidgetsSwitcherList _animContainer="plays"><Value of="_gameObjects"><Item key="A" is="a" /><Item key="B" is="b" /></Value></UIWidgetsSwitcherList>
                  </With>
                  <Object id="a" /><Object id="b" active="false" /></UIWidget>
                """
            )
            .Find<UIWidgetsSwitcherList>()!;
        string Read() => string.Concat(switcher.Owner.Children.Where(child => child.Active).Select(child => child.Name));
        // Index 1 is key "B", whose animation fades in over 0.5 s. After 0.3 s both looks are
        // still visible, and after 0.6 s the old one is gone.
        switcher.SetActiveSwitch(1);
        Runtime.Run(0.3, 0.05);
        Assert.Equal("ab", Read());
        Runtime.Run(0.3, 0.05);
        Assert.Equal("b", Read());
        // Switching back before the animation ends keeps the old look.
        switcher.SetActiveSwitch(1);
        switcher.SetActiveSwitch(0);
        // One second is longer than the tween, so a switch to "b" that finished late would show up
        // here.
        Runtime.Run(1, 0.05);
        Assert.Equal("a", Read());
    }

    [Theory]
    [InlineData(0.02), InlineData(0.1)]
    public void What_springs_up_begins_small_and_ends_large_in_a_slow_game_too(double frame)
    {
        var made = Make(
            """
            <UIWidget><With>
              <TweenPlayer><Value of="_tracks"><Track Member="scale" Keys="0 0.2, 0.2 1" /></Value></TweenPlayer>
              <TweenPlayOnShow BeginsAtOnce="true" />
            </With></UIWidget>
            """
        );
        // The object is hidden for longer than the tween lasts, so any play from its creation is
        // over before it is shown again.
        made.Active = false;
        Runtime.Run(0.3, frame);
        made.Active = true;
        // No frame has run since it was shown. The scale must already be 0.2, or the object would
        // flash in full size first.
        Assert.Equal(0.2f, made.LocalScale.X);
        Runtime.Run(0.5, frame);
        Assert.Equal(1, made.LocalScale.X);
    }
}
