/*
 * Checks how labels break, mark up, measure, shrink and redraw their text. Write makes a label of
 * font size 20 without running a frame; Shown also steps the engine, since ShownLines is read
 * after a frame, and Lines joins those lines with "|" for comparison. The later tests place labels
 * in layouts and count rebuilds and allocated bytes over many frames. Expected widths and breaks
 * depend on the font in use, so a change of font can move them.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public class TextTests : CanvasTest
{
    private Label Write(string text, float width = 0, float height = 0)
    {
        var label = Make("label", width, height).Owner.Add<Label>();
        (label.Text, label.FontSize) = (text, 20);
        return label;
    }

    /// <summary>
    /// With width 0 the text is not wrapped, so only the breaks written in it remain.
    /// </summary>
    private string Lines(string text, float width) => string.Join("|", Shown(text, width).ShownLines);

    private Label Shown(string text, float width)
    {
        var label = Write(text, width, 300);
        Runtime.Step();
        return label;
    }

    /// <summary>
    /// Korean breaks at spaces, Chinese between characters and Thai between words, though it has no
    /// spaces. In the Chinese case the comma may not begin a line, so the character before it moves
    /// down too. A word too long for a line is split anywhere, and a hyphen allows a break between
    /// letters but not between digits.
    /// </summary>
    [Theory]
    [InlineData("train twenty soldiers", 120, "train twenty|soldiers")]
    [InlineData("no word stands alone here", 170, "no word stands|alone here")]
    [InlineData("one\n\ntwo<br>three", 0, "one||two|three")]
    [InlineData("병사를 훈련하세요", 110, "병사를|훈련하세요")]
    [InlineData("升级兵营，训练士兵", 80, "升级兵|营，训|练士兵")]
    [InlineData("ยินดีต้อนรับ", 60, "ยินดีต้|อนรับ")]
    [InlineData("เมืองแห่งศุกร์", 103, "เมืองแห่|งศุกร์")]
    [InlineData("Donaudampfschiffe", 100, "Donauda|mpfschiffe")]
    [InlineData("well-known 10-20", 72, "well-|known|10-20")]
    public void Lines_end_where_the_script_allows(string text, float width, string expected) => Assert.Equal(expected, Lines(text, width));

    /// <summary>
    /// Unknown tags and a lone "&lt;" stay visible, and so does a colour tag whose colour is not
    /// known, though its closing tag is still swallowed. Tags closed in the wrong order leave no
    /// trace in the text.
    /// </summary>
    [Theory]
    [InlineData("a <color=#ff0000>red <size=30>big</size></color> b", "a red big b")]
    [InlineData("<b>x</b> 1 < 2 <color=nowhere>y</color>", "<b>x</b> 1 < 2 <color=nowhere>y")]
    [InlineData("<color=red><s>a</color></s>", "a")]
    public void Markup_is_read_and_the_unknown_shown(string text, string shown) => Assert.Equal(shown, Lines(text, 0));

    [Fact]
    public void What_a_player_writes_is_shown_as_written()
    {
        // Holds a valid tag, a closing tag without an opening one and a doubled bracket. None of
        // them may act on the text around the name, whose own colour tag must still work.
        var name = "<size=900>x</color> <<s>";
        Assert.Equal($"To {name} b", Lines($"To {Markup.Literal(name)}<color=red> b</color>", 0));
        Assert.Equal("", Markup.Literal(null));
    }

    [Fact]
    public void Marks_change_the_size_of_their_stretch_and_thai_ones_take_no_room()
    {
        var label = Write("");
        // Size 40 is twice the label's 20, so both width and height double.
        Assert.Equal(label.Measure("a") * 2, label.Measure("<size=40>a</size>"));
        // The second string adds two marks that stand above the same consonant, which must not
        // widen it.
        Assert.Equal(label.Measure("ท"), label.Measure("ที่"));
    }

    /// <summary>
    /// The same words get less room from case to case: first a smaller scale on one line, then a
    /// break at the space, then a break inside a word. Only with CutOff is the end replaced by
    /// dots.
    /// </summary>
    [Theory]
    [InlineData("Upgrade", 100, 30, false, "Upgrade")]
    [InlineData("Gebäude ausbauen", 150, 30, false, "Gebäude ausbauen")]
    [InlineData("Gebäude ausbauen", 90, 60, false, "Gebäude|ausbauen")]
    [InlineData("Усовершенствовать", 140, 50, false, "Усовершенствовать")]
    [InlineData("Усовершенствовать", 80, 50, false, "Усоверше|нствовать")]
    [InlineData("Gebäude ausbauen", 90, 20, true, "Gebäude...")]
    public void A_long_text_shrinks_then_wraps_then_gives_way(string text, float width, float height, bool cutOff, string expected)
    {
        var label = Write(text, width, height);
        label.CutOff = cutOff;
        Runtime.Step();
        Assert.Equal(expected, string.Join("|", label.ShownLines));
    }

    [Fact]
    public void Texts_of_one_size_in_a_row_shrink_and_grow_together()
    {
        var row = Make("row", 400, 60);
        // Labels of equal FontSize in this row share the smallest scale that any of them needs.
        // The heading has size 24 and so keeps its own scale of 1.
        row.Owner.Add<EvenTexts>();
        Label Add(string text, float size) =>
            Make(text, 90, 30, row)
                .Owner.Add(
                    new Label
                    {
                        Text = text,
                        FontSize = size,
                        Wrap = false,
                    }
                );
        var (shortOne, longOne, heading) = (Add("Help", 20), Add("Applicants", 20), Add("Ways", 24));
        Runtime.Step(3);
        Assert.InRange(longOne.Outcome.Scale, 0.8f, 0.99f);
        Assert.Equal(longOne.Outcome.Scale, shortOne.Outcome.Scale);
        Assert.Equal(1, heading.Outcome.Scale);
        // With the long word gone nothing needs shrinking, so the other label has to grow back
        // although its own text never changed.
        longOne.Text = "Mail";
        Runtime.Step(3);
        Assert.Equal(1, shortOne.Outcome.Scale);
    }

    [Fact]
    public void A_label_measures_and_fits_its_parent_layout()
    {
        var label = Write("Power 1,240");
        label.Owner.Add(new Fitter { Width = true });
        Runtime.Step();
        Assert.Equal(label.Measure("Power 1,240"), label.Rect.Size);
        Assert.Equal(label.Rect.Size, label.Rect.PreferredSize);
        var before = label.Rect.Width;
        label.Text += "0";
        // Brings the new width in at once, without waiting for a frame.
        label.Rect.LayoutNow();
        Assert.True(label.Rect.Width > before);
        // Two lines of 26 units each at font size 20.
        Assert.Equal(52, label.Measure("two\nlines").Y);
        // A label outside any canvas must measure the same.
        Assert.Equal(label.Measure("a"), new SceneObject("loose").Add(new Label { FontSize = 20 }).Measure("a"));
    }

    [Fact]
    public void Long_texts_leave_room_for_their_neighbours()
    {
        var row = Make("row", 300, 60);
        row.Owner.Add<RowLayout>();
        Make("icon", 40, 40, row);
        var label = Make("name", parent: row).Owner.Add(new Label { FontSize = 20, Text = "A very long name that no row has room for" });
        var amount = Make("amount", 60, 40, row);
        Runtime.Step();
        // The icon takes 40 and the amount 60 of the 300 units, so the name gets 200 and wraps.
        // The amount then ends exactly at the row's right edge, 640 + 150.
        Assert.Equal(200, label.Rect.Width, 0.01);
        Assert.Equal(790, amount.OnScreen.Right, 0.01);
        Assert.True(label.ShownLines.Length > 1);
    }

    [Fact]
    public void The_hook_runs_once_for_each_change()
    {
        var label = Make("x", 100, 30).Owner.Add(new Hooked());
        Runtime.Step(3);
        Assert.Equal(1, label.Calls);
        // Two changes within one frame lead to one rebuild.
        label.Text = "a";
        label.Text = "b";
        Runtime.Step();
        Assert.Equal(2, label.Calls);
        // An equal text and a mere move leave the drawn text as it is, so neither may cause a
        // rebuild.
        label.Text = "b";
        label.Owner.LocalPosition += Vector3.One;
        Runtime.Step();
        Assert.Equal(2, label.Calls);
        label.Rect.Size = new Vector2(50, 30);
        Runtime.Step();
        Assert.Equal(3, label.Calls);
    }

    private sealed class Hooked : Label
    {
        public int Calls;

        protected override void BeforeRebuild() => Calls++;
    }

    [Fact]
    public void Texts_that_change_each_frame_are_cheap()
    {
        var labels = Enumerable.Range(0, 300).Select(i => Write("", 200, 26)).ToArray();
        // The strings are built beforehand, such as "01:15 left" for 75, so that making them does
        // not count as allocation.
        var texts = Enumerable.Range(0, 300).Select(i => $"{i / 60:00}:{i % 60:00} left").ToArray();
        // Over 300 frames each label shows each of the 300 texts once, so whatever is kept per
        // text or label exists before the measuring starts.
        for (var i = 0; i < 300; i++)
            Show(i);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 20; i++)
            Show(i);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Show(int frame)
        {
            for (var i = 0; i < labels.Length; i++)
                labels[i].Text = texts[(i + frame) % texts.Length];
            Runtime.Step();
            // Collecting the drawing in each round puts that work under the same limit as the
            // rebuild.
            Drawing.Current.Collect();
        }
    }
}
