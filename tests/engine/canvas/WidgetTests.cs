/*
 * Works sliders, toggles, drop lists and text fields through simulated taps and keys and checks
 * both their state and what they tell their listeners. Listeners write short words into the shared
 * Events list, and Happened gives those gathered since it was last asked, so the order of the
 * checks matters. Taps and keys are queued and take effect in Runtime.Step, while values set from
 * code act at once. An object that is to be tapped gets a Picture first.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public class WidgetTests : CanvasTest
{
    [Fact]
    public void A_slider_tells_real_changes_only()
    {
        var slider = Make("slider", 200, 20).Owner.Add<Slider>();
        slider.Changed.Listen(value => Events.Add(value.ToString()));
        slider.Released.Listen(value => Events.Add($"released{value}"));
        slider.Fill = Make("fill", parent: slider.Owner.Rect).Owner;
        slider.Owner.Add<Picture>();
        Assert.Equal(0, slider.Fill.Rect!.Width);
        // The highest number up to which a double holds each whole number exactly. The far larger
        // value that follows is cut to it, so the value does not change and nothing is told.
        slider.Most = 9_007_199_254_740_991;
        slider.Value = 9_007_199_254_740_991;
        slider.Value = 1e300;
        Assert.Equal("9007199254740991", Happened());
        slider.SetQuietly(0);
        (slider.Most, slider.Whole) = (10, true);
        Assert.Equal("", Happened());

        // The slider spans x 540 to 740. Its middle gives 5; 699 gives 159 / 200 * 10 = 7.95,
        // which Whole rounds to 8.
        Fingers.Down(new Vector2(640, 360));
        Fingers.Move(new Vector2(699, 360));
        Fingers.Up();
        Runtime.Step(2);
        Assert.Equal("5 8 released8", Happened());
        Assert.Equal(160, slider.Fill.Rect.Width, 0.01);
        // The value is cut to the new upper end, which is told as a change. With no range left
        // Part must be 0 and not the result of 0 / 0.
        slider.Most = 0;
        Assert.Equal("0", Happened());
        Assert.Equal(0, slider.Part);
    }

    [Fact]
    public void Only_one_toggle_of_a_group_is_on()
    {
        var group = Make("tabs").Owner.Add<ToggleGroup>();
        var toggles = Enumerable
            .Range(0, 3)
            .Select(i =>
            {
                var toggle = Make($"{i}", 50, 50, group.Owner.Rect).Owner.Add<Toggle>();
                // Spaced by 60 at a width of 50, the toggles do not overlap, so a tap meets only
                // one.
                toggle.Owner.Rect!.Offset = new Vector2(i * 60, 0);
                toggle.Owner.Add<Picture>();
                toggle.Group = group;
                toggle.OnMark = new SceneObject("mark", toggle.Owner, active: false);
                toggle.Changed.Listen(on => Events.Add($"{i}{(on ? "on" : "off")}"));
                return toggle;
            })
            .ToArray();
        toggles[0].IsOn = true;
        Fingers.Tap(toggles[2].Owner);
        Runtime.Step(2);
        // The old toggle reports off before the new one reports on.
        Assert.Equal("0on 0off 2on", Happened());
        // Refused in silence: while AllOffAllowed is false, the chosen toggle can give way only to
        // another one.
        toggles[2].IsOn = false;
        Assert.Equal("", Happened());
        Assert.Equal(2, group.Chosen!.Index);
        toggles[1].SetQuietly(true);
        Assert.Equal("", Happened());
        // Setting quietly still switches the other toggle off and updates both marks; only the
        // listeners hear nothing.
        Assert.Equal([false, true, false], toggles.Select(toggle => toggle.OnMark!.Active));
        group.AllOffAllowed = true;
        toggles[1].IsOn = false;
        Assert.Null(group.Chosen);
    }

    [Theory]
    [InlineData(360, 240), InlineData(50, 80)]
    public void A_drop_list_opens_where_there_is_room(float y, float listY)
    {
        Canvas.SortingOrder = 500;
        var drop = Make("drop", 200, 40).Owner.Add(new DropList { Options = ["a", "b", "c", "d"] });
        drop.Owner.Rect!.Offset = new Vector2(0, y - 360);
        drop.Owner.Add<Picture>();
        drop.Caption = Make("caption", 200, 40, drop.Owner.Rect).Owner.Add<Label>();
        drop.Changed.Listen(value => Events.Add($"{value}"));
        Fingers.Tap(drop.Owner);
        Runtime.Step(2);
        var list = drop.Owner.Child("List")!;
        // The list has to sort above the canvas that holds it, even when that canvas has a high
        // order itself.
        Assert.Equal(502, list.Find<Canvas>()!.SortingOrder);
        Assert.Equal(listY < y, list.Rect!.OnScreen.Top <= y);
        list.Children[2].Add<Picture>();
        Fingers.Tap(list.Children[2]);
        Runtime.Step(2);
        Assert.Equal("2", Happened());
        Assert.Equal("c", drop.Caption.Text);
        Assert.False(drop.IsOpen);
        // IsOpen is already false, but the list object is checked for only after one more frame.
        Runtime.Step();
        Assert.Null(drop.Owner.Child("List"));

        drop.Open();
        // A tap outside closes the list as well.
        Fingers.Tap(new Vector2(5, 700));
        Runtime.Step(2);
        Assert.False(drop.IsOpen);
    }

    private TextField Field()
    {
        var field = Make("field", 200, 40).Owner.Add<TextField>();
        field.Owner.Add<Picture>();
        field.Label = Make("text", 180, 40, field.Owner.Rect).Owner.Add<Label>();
        field.Changed.Listen(text => Events.Add($"[{text}]"));
        field.Ended.Listen(text => Events.Add($"end:{text}"));
        return field;
    }

    [Fact]
    public void A_field_takes_what_is_typed_until_the_player_is_done()
    {
        var field = Field();
        // Typed without focus, so it must not turn up in the field later.
        Keys.Type("x");
        Runtime.Step();
        Fingers.Tap(field.Owner);
        Runtime.Step(2);
        Keys.Type("ab");
        // The caret goes between a and b, so c lands there. Backspace then takes the c before the
        // caret and Delete the b behind it.
        Keys.Press(Key.Left);
        Keys.Type("c");
        Keys.Press(Key.Backspace);
        Keys.Press(Key.Delete);
        Runtime.Step();
        Assert.Equal("[a] [ab] [acb] [ab] [a]", Happened());
        Keys.Press(Key.Enter);
        // Enter ends the writing within the same frame, so this key already finds no focus.
        Keys.Type("y");
        Runtime.Step();
        Assert.Equal("end:a", Happened());

        field.HasFocus = true;
        Fingers.Tap(new Vector2(5, 5));
        Runtime.Step();
        Assert.Equal("end:a", Happened());
        field.HasFocus = true;
        Keys.Back.Listen(() => Events.Add("back"));
        Keys.Type("b");
        // As something was written, Escape only ends the field and keeps the text; the back
        // listener is not called.
        Keys.Press(Key.Escape);
        Runtime.Step();
        Assert.Equal("[ab] end:ab", Happened());
        // Nothing has been written this time: Escape means what lies below the field.
        field.HasFocus = true;
        Keys.Press(Key.Escape);
        Runtime.Step();
        Assert.Equal("end:ab back", Happened());
    }

    [Fact]
    public void Writing_replaces_the_selection_and_counts_whole_characters()
    {
        var field = Field();
        field.Text = "hello";
        field.Limit = 6;
        // The arguments are two ends, not a start and a count: "ell" is selected, and h and o
        // remain.
        field.Select(1, 4);
        // Two of the six characters are in use, so four fit: the family, the Thai syllable, the
        // accented letter and the line break, which becomes a space. The rest is dropped.
        field.Insert("👩‍👩‍👧กำé\nz!");
        Assert.Equal("h👩‍👩‍👧กำé o", field.Text);
        // The caret stands before the o. It counts UTF-16 units, whereas Limit counts what a
        // reader sees as one character.
        Assert.Equal(field.Text.Length - 1, field.Caret);
        field.SelectAll();
        field.ReadOnly = true;
        field.Insert("x");
        Assert.StartsWith("h", field.Text);
        field.ReadOnly = false;
        field.DigitsOnly = true;
        // The selection has outlived the refused insert, so the digits replace the whole text.
        field.Insert("a1b2");
        Assert.Equal("12", field.Text);
    }

    [Fact]
    public void Tab_goes_from_field_to_field_and_round()
    {
        TextField[] fields = [Field(), Field(), Field()];
        fields[1].ReadOnly = true;
        fields[2].Text = "old";
        fields[0].HasFocus = true;
        Keys.Press(Key.Tab);
        // Tab skips the read-only field and selects the text of the next one, which is why "new"
        // replaces "old" and is not added to it.
        Keys.Type("new");
        Runtime.Step(2);
        Assert.Equal("new", fields[2].Text);
        Keys.Press(Key.Tab);
        Runtime.Step();
        Assert.True(fields[0].HasFocus);
    }

    [Fact]
    public void A_listener_may_correct_the_text()
    {
        var field = Field();
        // Sets the text from within its own change notice. The second notice finds the text
        // already in capitals, and setting an equal text tells nothing, which ends the recursion.
        field.Changed.Listen(text => field.Text = text.ToUpperInvariant());
        field.Insert("ab");
        Assert.Equal("[ab] [AB]", Happened());
        field.Text = "AB";
        field.SetQuietly("q");
        Assert.Equal("", Happened());
        Assert.Equal("q", field.Label!.Text);
    }

    [Fact]
    public void A_long_text_moves_with_the_caret_and_returns()
    {
        var field = Field();
        field.Label!.Rect.Offset = new Vector2(3, 0);
        field.Text = "A text that is much longer than the field it stands in";
        field.HasFocus = true;
        field.Caret = field.Text.Length;
        // The label slides left to keep the caret in view. Its resting offset of 3 must come back
        // when the caret returns, when a short text replaces the long one, and when focus is lost.
        Assert.True(field.Label.Rect.Offset.X < -150);
        field.Caret = 0;
        Assert.Equal(3, field.Label.Rect.Offset.X, 0.01);
        field.Caret = 40;
        field.SelectAll();
        field.Insert("b");
        Assert.Equal(3, field.Label.Rect.Offset.X);
        field.Text = "A text that is much longer than the field it stands in";
        field.Caret = 40;
        field.HasFocus = false;
        Assert.Equal(3, field.Label.Rect.Offset.X);
    }

    [Fact]
    public void Two_clicks_select_one_word_wherever_they_hit_it()
    {
        var field = Field();
        field.Text = "a word or two";
        field.HasFocus = true;
        // Setting the text has already written an entry, which would spoil the list of words
        // below.
        Events.Clear();
        for (var x = -88; x < 60; x += 3)
        {
            var place = field.Label!.Rect.ToScreen(new Vector2(x, 0));
            Fingers.Tap(place);
            Runtime.Step(2);
            Fingers.Tap(place);
            Runtime.Step(2);
            Assert.DoesNotContain(' ', field.Selected.TrimEnd());
            Events.Add(field.Selected);
            // Lets enough time go by that the next tap is not taken as a further click of this
            // pair.
            Runtime.Run(2);
        }
        // Sweeping from left to right hits each word several times; Distinct leaves one entry for
        // each in reading order.
        Assert.Equal("a|word|or|two", string.Join("|", Events.Distinct()));
    }
}
