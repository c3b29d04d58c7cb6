using System.Globalization;
using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>A text that the player can edit.</summary>
public class TextField : Component, ITakesText, ITakesClick, ITakesPress, ITakesDrag, ITakesHover
{
    private string _text = "",
        _textAtEntry = "";
    private int _caret,
        _anchor;
    private TextCaret? _mark;
    private Vector2? _home;
    private Clipping? _window;

    /// <summary>Shows the text. While it is edited, a text that is too long scrolls within the label's rectangle.</summary>
    public Label? Label { get; set; }

    /// <summary>Shown while the text is empty.</summary>
    public SceneObject? Placeholder { get; set; }

    /// <summary>Shown while the player edits the text.</summary>
    public SceneObject? FocusMark { get; set; }

    public bool ReadOnly { get; set; }

    PointerShape ITakesHover.Shape => ReadOnly ? PointerShape.Arrow : PointerShape.Text;

    /// <summary>Whether Enter begins a new line instead of ending the entry.</summary>
    public bool Multiline { get; set; }

    /// <summary>The most characters, as a reader counts them; 0 sets no limit.</summary>
    public int Limit { get; set; }

    /// <summary>Whether only the digits 0 to 9 can be written. A tap then selects the whole number.</summary>
    public bool DigitsOnly { get; set; }

    /// <summary>Whether a tap selects the whole text, as it always does with `DigitsOnly`.</summary>
    public bool SelectsAll { get; set; }

    /// <summary>
    /// Called for each character that is written, with the text so far and the character's index. Returns what is written instead, or 0 for
    /// nothing.
    /// </summary>
    public Func<string, int, char, char>? Filter { get; set; }

    /// <summary>Raised when the text has changed, by hand or by code. A listener may correct the text.</summary>
    public Signal<string> Changed { get; } = new();

    /// <summary>Raised when the player has finished, by Enter, by Escape or by a tap elsewhere.</summary>
    public Signal<string> Ended { get; } = new();

    /// <summary>Raised when Enter was pressed. The field has lost the focus by then; a listener may give it back.</summary>
    public Signal<string> Submitted { get; } = new();

    public string Text
    {
        get => _text;
        set => Set(value ?? "", loud: true);
    }

    /// <summary>Sets the text without raising `Changed`.</summary>
    public void SetQuietly(string? text) => Set(text ?? "", loud: false);

    public bool HasFocus
    {
        get => Keys.Field == this;
        set
        {
            if (value)
                Keys.Field = this;
            else if (HasFocus)
                Keys.Field = null;
        }
    }

    /// <summary>The index at which the next character is written.</summary>
    public int Caret
    {
        get => _caret;
        set => Select(value, value);
    }

    public string Selected => _text[Math.Min(_anchor, _caret)..Math.Max(_anchor, _caret)];

    public void Select(int from, int to)
    {
        (_anchor, _caret) = (Math.Clamp(from, 0, _text.Length), Math.Clamp(to, 0, _text.Length));
        _mark?.Restart();
        KeepCaretInView();
    }

    public void SelectAll() => Select(0, _text.Length);

    /// <summary>Replaces the selection by this text, without what the field does not accept or has no room for.</summary>
    public void Insert(string text)
    {
        if (ReadOnly)
            return;
        var from = Math.Min(_anchor, _caret);
        var kept = _text.Remove(from, Math.Abs(_anchor - _caret));
        var room = Limit > 0 ? Limit : int.MaxValue;
        var written = new StringBuilder();
        foreach (var cluster in Clusters(text))
        {
            var filtered = Filtered(cluster, kept.Insert(from, written.ToString()), from + written.Length);
            if (filtered.Length == 0)
                continue;
            // Counted as a reader does: an accent that joins the character before it takes no room.
            if (new StringInfo(kept.Insert(from, written + filtered)).LengthInTextElements > room)
                break;
            written.Append(filtered);
        }
        _anchor = _caret = from + written.Length;
        Set(kept.Insert(from, written.ToString()), loud: true);
        _mark?.Restart();
        KeepCaretInView();
    }

    private static IEnumerable<string> Clusters(string text)
    {
        var clusters = StringInfo.GetTextElementEnumerator(text);
        while (clusters.MoveNext())
            yield return clusters.GetTextElement();
    }

    private string Filtered(string cluster, string text, int at)
    {
        if (cluster is "\r\n" or "\r")
            cluster = "\n";
        if (cluster == "\n" && !Multiline)
            cluster = " ";
        if (cluster == "\t")
            cluster = " ";
        if (cluster != "\n" && char.IsControl(cluster[0]))
            return "";
        if (DigitsOnly && cluster is not [>= '0' and <= '9'])
            return "";
        if (Filter is null)
            return cluster;
        var written = "";
        foreach (var character in cluster)
            if (Filter(text, at, character) is not '\0' and var allowed)
                written += allowed;
        return written;
    }

    private void Set(string text, bool loud)
    {
        if (_text == text)
            return;
        _text = text;
        (_anchor, _caret) = (Math.Min(_anchor, text.Length), Math.Min(_caret, text.Length));
        Show();
        if (loud)
            Changed.Raise(text);
    }

    private void Show()
    {
        if (Label.IsAlive())
        {
            (Label.ReadsMarkup, Label.Wrap, Label.LeastScale) = (false, Multiline, 1);
            Label.Text = _text;
        }
        if (Placeholder.IsAlive())
            Placeholder.Active = _text.Length == 0;
        _mark?.Restart();
        KeepCaretInView();
    }

    internal override void Woken() => Show();

    protected internal override void OnDeactivated() => HasFocus = false;

    bool ITakesText.IsUntouched => _text == _textAtEntry;

    void ITakesText.OnEntered()
    {
        _textAtEntry = _text;
        if (FocusMark.IsAlive())
            FocusMark.Active = true;
        if (!Label.IsAlive() || ReadOnly)
            return;
        // The whole text is shown while it is edited, so that a finger can choose any place in it.
        Label.CutOff = false;
        _mark = Label.Owner.Add(new TextCaret(this, Label));
    }

    void ITakesText.OnLeft()
    {
        if (FocusMark.IsAlive())
            FocusMark.Active = false;
        _mark?.Remove();
        _mark = null;
        _anchor = _caret;
        KeepCaretInView();
        Ended.Raise(_text);
    }

    void ITakesText.OnText(Rune character)
    {
        if (!Keys.IsDown(Key.LeftControl) && !Keys.IsDown(Key.RightControl))
            Insert(character.ToString());
    }

    void ITakesText.OnKey(Key key)
    {
        var control = Keys.IsDown(Key.LeftControl) || Keys.IsDown(Key.RightControl);
        switch (key)
        {
            case Key.Left:
                Go(control ? WordBefore(_caret) : Before(_caret));
                break;
            case Key.Right:
                Go(control ? WordAfter(_caret) : After(_caret));
                break;
            case Key.Home:
                Go(control || !Multiline ? 0 : LineEnd(-1));
                break;
            case Key.End:
                Go(control || !Multiline ? _text.Length : LineEnd(1));
                break;
            case Key.Up when Multiline:
                GoLine(1);
                break;
            case Key.Down when Multiline:
                GoLine(-1);
                break;
            case Key.Backspace:
                Delete(control ? WordBefore(_caret) : Before(_caret));
                break;
            case Key.Delete:
                Delete(control ? WordAfter(_caret) : After(_caret));
                break;
            case Key.Enter or Key.PadEnter when Multiline && !control:
                Insert("\n");
                break;
            case Key.Enter or Key.PadEnter:
                HasFocus = false;
                Submitted.Raise(_text);
                break;
            case Key.Tab:
                EnterNext(Keys.IsDown(Key.LeftShift) || Keys.IsDown(Key.RightShift) ? -1 : 1);
                break;
            case Key.A when control:
                SelectAll();
                break;
            case Key.C when control:
                Copy();
                break;
            case Key.X when control:
                Copy();
                Insert("");
                break;
            case Key.V when control && Runtime.Current.Host.Clipboard is { Length: > 0 } copied:
                Insert(copied);
                break;
        }
    }

    // Enters the next or the previous text field of the same list, or else of the same window, and selects all of its text. A list scrolls
    // that field to the middle, so that the rows beside it have objects when the player goes on to the next field.
    private void EnterNext(int step)
    {
        var all = FindAbove<ReuseList>() is { } list
            ? [.. list.VisibleRows.SelectMany(static row => row.Root.FindAllBelow<TextField>())]
            : (Owner.Rect?.Canvas?.Owner ?? Owner).FindAllBelow<TextField>();
        var fields = all.FindAll(static field => field is { IsActive: true, ReadOnly: false });
        if (fields.Count < 2)
            return;
        var next = fields[(fields.IndexOf(this) + step + fields.Count) % fields.Count];
        next.HasFocus = true;
        next.SelectAll();
        next.FindAbove<ScrollView>()?.ScrollToViewPosition(next.Owner);
    }

    private void Copy()
    {
        if (Selected.Length > 0)
            Runtime.Current.Host.Clipboard = Selected;
    }

    private void Go(int index)
    {
        var selects = Keys.IsDown(Key.LeftShift) || Keys.IsDown(Key.RightShift);
        Select(selects ? _anchor : index, index);
    }

    private void GoLine(int up)
    {
        if (!Label.IsAlive())
            return;
        var caret = Label.CaretAt(_caret);
        Go(Label.IndexAt(new Vector2(caret.X, caret.Centre.Y + up * caret.Height)));
    }

    private int LineEnd(int direction) =>
        Label.IsAlive() ? Label.IndexAt(new Vector2(direction * 1e6f, Label.CaretAt(_caret).Centre.Y)) : _caret;

    private void Delete(int to)
    {
        if (ReadOnly)
            return;
        if (_anchor == _caret)
            _anchor = to;
        Insert("");
    }

    private int Before(int index)
    {
        var last = 0;
        foreach (var start in StringInfo.ParseCombiningCharacters(_text))
            if (start < index)
                last = start;
        return last;
    }

    private int After(int index)
    {
        foreach (var start in StringInfo.ParseCombiningCharacters(_text))
            if (start > index)
                return start;
        return _text.Length;
    }

    private int WordBefore(int index)
    {
        while (index > 0 && char.IsWhiteSpace(_text[index - 1]))
            index--;
        while (index > 0 && !char.IsWhiteSpace(_text[index - 1]))
            index--;
        return index;
    }

    private int EndOfWord(int index)
    {
        while (index < _text.Length && !char.IsWhiteSpace(_text[index]))
            index++;
        return index;
    }

    private int WordAfter(int index)
    {
        index = EndOfWord(index);
        while (index < _text.Length && char.IsWhiteSpace(_text[index]))
            index++;
        return index;
    }

    public virtual void OnDown(Finger finger)
    {
        if (!HasFocus || !Label.IsAlive())
            return;
        var index = Label.IndexAt(Label.Rect.FromScreen(finger.Point));
        Select(index, index);
    }

    public virtual void OnUp(Finger finger) { }

    public virtual void OnClick(Finger finger)
    {
        if (ReadOnly)
            return;
        if (!HasFocus)
        {
            HasFocus = true;
            // A number is replaced more often than it is corrected.
            if (DigitsOnly || SelectsAll)
                SelectAll();
            else
                OnDown(finger);
        }
        else if (finger.ClickCount == 2)
            SelectWord();
        else if (finger.ClickCount > 2)
            SelectAll();
    }

    // Selects the word at the caret, which may be just before the word's first letter.
    private void SelectWord()
    {
        var isBeforeLetter = _caret < _text.Length && !char.IsWhiteSpace(_text[_caret]);
        var start = WordBefore(isBeforeLetter ? After(_caret) : _caret);
        Select(start, EndOfWord(start));
    }

    public virtual void OnBeginDrag(Finger finger) { }

    public virtual void OnDrag(Finger finger)
    {
        if (HasFocus && Label.IsAlive())
            Select(_anchor, Label.IndexAt(Label.Rect.FromScreen(finger.Point)));
    }

    public virtual void OnEndDrag(Finger finger) { }

    internal (int From, int To) Selection => (Math.Min(_anchor, _caret), Math.Max(_anchor, _caret));

    // Moves the label so that the caret can be seen within the label's original rectangle.
    private void KeepCaretInView()
    {
        if (!Label.IsAlive())
            return;
        var rect = Label.Rect;
        var moved = rect.Offset - (_home ?? rect.Offset);
        rect.Offset -= moved;
        if (!HasFocus)
        {
            Label.CutOff = true;
            _home = null;
            _window?.Remove();
            _window = null;
            return;
        }
        _home = rect.Offset;
        var view = rect.Local;
        var (caret, from, to) = (Label.CaretAt(_caret), Label.CaretAt(0), Label.CaretAt(_text.Length));
        if (Multiline)
            moved.Y = Move(moved.Y, caret.Y, caret.Top, view.Y, view.Top, to.Y, from.Top);
        else
            moved.X = Move(moved.X, caret.X, caret.X + TextCaret.Width, view.X, view.Right, from.X, to.X + TextCaret.Width);
        rect.Offset += moved;
        _window ??= rect.Owner.Add(new Clipping { Moved = moved });
        _window.Moved = moved;

        // Returns the text's new shift: `moved`, changed only as far as needed to show the caret, without a gap beyond the text's ends. 0
        // for a text that has room.
        static float Move(float moved, float low, float high, float viewLow, float viewHigh, float textLow, float textHigh)
        {
            if (textHigh - textLow <= viewHigh - viewLow)
                return 0;
            var move = low + moved < viewLow ? viewLow - low : Math.Min(moved, viewHigh - high);
            if (textHigh + move < viewHigh)
                move = viewHigh - textHigh;
            return textLow + move > viewLow ? viewLow - textLow : move;
        }
    }
}

/// <summary>Draws the blinking caret in a text field, and the background of the selected text.</summary>
internal sealed class TextCaret : Graphic
{
    private const double BlinkSeconds = 0.53;

    // The caret's width in canvas units.
    public const float Width = 2;
    private static readonly Color SelectionColor = Color.Parse("#4d86c6").WithAlpha(0.4f);

    private readonly TextField _field;
    private readonly Label _label;
    private double _since;
    private bool _isOn = true;

    public TextCaret(TextField field, Label label)
    {
        (_field, _label, _since) = (field, label, GameClock.RealTime);
        IsTarget = false;
    }

    internal override Area Reach => _label.Reach;

    public void Restart()
    {
        (_since, _isOn) = (GameClock.RealTime, true);
        Redraw();
    }

    protected internal override void OnFrame()
    {
        var isOn = (GameClock.RealTime - _since) % (2 * BlinkSeconds) < BlinkSeconds;
        if (isOn == _isOn)
            return;
        _isOn = isOn;
        Redraw();
    }

    protected internal override void Draw(Painter painter)
    {
        var (from, to) = _field.Selection;
        if (from < to)
            DrawSelection(painter, from, to);
        if (!_isOn)
            return;
        var caret = _label.CaretAt(_field.Caret);
        Fill(painter, caret with { Width = Width }, _label.Color);
    }

    private void DrawSelection(Painter painter, int from, int to)
    {
        var (first, last) = (_label.CaretAt(from), _label.CaretAt(to));
        if (first.Y == last.Y)
        {
            Fill(painter, first with { Width = last.X - first.X }, SelectionColor);
            return;
        }
        var area = _label.Rect.Local;
        Fill(painter, first with { Width = area.Right - first.X }, SelectionColor);
        Fill(painter, new Area(area.X, last.Top, area.Width, first.Y - last.Top), SelectionColor);
        Fill(painter, new Area(area.X, last.Y, last.X - area.X, last.Height), SelectionColor);
    }

    private static void Fill(Painter painter, Area area, Color color) =>
        painter.Quad(Texture.White, area, new Area(0, 0, 1, 1), painter.Tint(color));
}
