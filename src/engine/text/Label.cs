using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>
/// Shows a text in its rectangle. A text that is a little too long for its line is made smaller; a longer one is wrapped. Markup is read,
/// so a text that a player wrote must go through `Markup.Literal`.
/// </summary>
public class Label : Graphic, ILayoutContent
{
    private const float MinScaleForWholeWords = 0.65f;
    private const int MaxEvenLines = 4;

    private static readonly TextBlock Measuring = new();

    private readonly TextBlock _block = new();
    private string _text = "",
        _style = "";
    private Font? _font;
    private Alignment _align = Alignment.Left;
    private float _fontSize = 15,
        _leastScale = 0.8f,
        _scale = 1;
    private bool _wrap = true,
        _cutOff,
        _bold,
        _markup = true;
    private bool _isShaped,
        _isSettled,
        _isQueued;
    private Vector2 _natural,
        _laid;
    private EvenTexts? _peers;

    public Label() => IsTarget = false;

    /// <summary>The text; setting null makes it empty.</summary>
    [AllowNull]
    public virtual string Text
    {
        get => _text;
        set
        {
            value ??= "";
            if (_text == value)
                return;
            _text = value;
            Changed(shape: true);
        }
    }

    /// <summary>In units of the canvas.</summary>
    public float FontSize
    {
        get => _fontSize;
        set => Set(ref _fontSize, value, shape: true);
    }

    public bool Bold
    {
        get => _bold;
        set => Set(ref _bold, value, shape: true);
    }

    /// <summary>The name of a `TextStyle`; empty is plain.</summary>
    public string Style
    {
        get => _style;
        set => Set(ref _style, value ?? "", shape: true);
    }

    /// <summary>Null uses `Font.Default`.</summary>
    public Font? Font
    {
        get => _font;
        set => Set(ref _font, value, shape: true);
    }

    public Alignment Align
    {
        get => _align;
        set => Set(ref _align, value, shape: false);
    }

    /// <summary>Whether a text that is too long goes on in the next line.</summary>
    public bool Wrap
    {
        get => _wrap;
        set => Set(ref _wrap, value, shape: false);
    }

    /// <summary>
    /// How small a text may become to fit, as a fraction of its size; 1 keeps it. Below 1, a short text may shrink further to keep a long
    /// word whole.
    /// </summary>
    public float LeastScale
    {
        get => _leastScale;
        set => Set(ref _leastScale, Math.Clamp(value, 0.1f, 1), shape: false);
    }

    /// <summary>Whether a text that is too long even when wrapped and made smaller is cut off with three dots.</summary>
    public bool CutOff
    {
        get => _cutOff;
        set => Set(ref _cutOff, value, shape: false);
    }

    /// <summary>Whether markup is read. False where the text is not written by the game, as in a field that the player fills.</summary>
    public bool ReadsMarkup
    {
        get => _markup;
        set => Set(ref _markup, value, shape: true);
    }

    /// <summary>Called before the text is laid out anew, after it or its rectangle has changed.</summary>
    protected virtual void BeforeRebuild() { }

    /// <summary>Returns the size that any text would have in this label's style. A width of 0 sets no limit.</summary>
    public Vector2 Measure(string text, float width = 0)
    {
        Measuring.Set(text, _markup, UsedFont, _fontSize, IsBold);
        var size = Measuring.Break(width);
        return HasEvenLines(Measuring) ? EvenLines(Measuring, width) : size;
    }

    /// <summary>The text as it is shown, line by line and without markup.</summary>
    public string[] ShownLines
    {
        get
        {
            Settle();
            return [.. _block.Lines.ToArray().Select(line => _block.TextOf(line) + (line.IsCut ? "..." : ""))];
        }
    }

    /// <summary>How the text fits into its rectangle.</summary>
    public TextFit Outcome
    {
        get
        {
            Settle();
            var frame = Frame;
            var (left, right, height, isCut) = (float.MaxValue, float.MinValue, 0f, false);
            foreach (var line in _block.Lines)
            {
                left = Math.Min(left, frame.Left(line));
                right = Math.Max(right, frame.Left(line) + line.Width * _scale);
                height += line.Size * _scale * TextBlock.LineHeight;
                isCut |= line.IsCut;
            }
            var leading = _fontSize * _scale * TextBlock.Leading;
            var letters = new Area(left, frame.Top - height + leading / 2, right - left, height - leading);
            return new TextFit(letters, _scale, isCut, _block.BreaksWords, _block.LacksGlyphs);
        }
    }

    private Font UsedFont
    {
        get
        {
            var font = _font ?? Font.Default;
            return UsedStyle.IsDisplay ? font.Display : font;
        }
    }

    private TextStyle UsedStyle => TextStyle.Named(_style);

    private bool IsBold => _bold || UsedStyle.Bold;

    internal void FontChanged()
    {
        if (_font is null)
            Changed(shape: true);
    }

    private void Set<T>(ref T field, T value, bool shape)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Changed(shape);
    }

    private void Changed(bool shape)
    {
        if (shape)
            _isShaped = false;
        Unsettle();
        if (OwnerOrNull?.Rect is { } rect)
            Layouts.Request(rect);
    }

    internal void Unsettle()
    {
        _isSettled = false;
        if (_isQueued || !IsActive)
            return;
        _isQueued = true;
        Layouts.Queue(this);
    }

    internal override void Join()
    {
        base.Join();
        Rect.Content = this;
    }

    internal override void Leave()
    {
        _peers?.Forget(this);
        if (Rect.Content == this)
            Rect.Content = null;
    }

    internal override void Woken()
    {
        var peers = Owner.FindAbove<EvenTexts>();
        if (peers != _peers)
            _peers?.Forget(this);
        _peers = peers;
        Unsettle();
    }

    void ILayoutContent.OnResized() => Unsettle();

    void ILayoutContent.Refresh()
    {
        _isQueued = false;
        if (IsActive)
            Settle();
    }

    float ILayoutContent.Wish(bool vertical)
    {
        Shape();
        if (!vertical)
            return _natural.X;
        var width = Rect.Size.X;
        if (!_wrap || width <= 0 || width >= _natural.X || !Grows && FitsSmaller(width))
            return _natural.Y;
        _isSettled = false;
        return _block.Break(width).Y;
    }

    // Whether the rectangle's height follows the text. Such a text is a paragraph: it wraps, and keeps the size of the texts around.
    private bool Grows => Rect.Fitter is { Enabled: true, Height: true };

    private bool FitsSmaller(float width) => _natural.X * _leastScale <= width + 0.01f;

    private void Shape()
    {
        if (_isShaped)
            return;
        _isShaped = true;
        _block.Set(_text, _markup, UsedFont, _fontSize, IsBold);
        _natural = _block.Break(0);
        _isSettled = false;
    }

    private void Settle()
    {
        if (_isSettled)
            return;
        BeforeRebuild();
        Shape();
        Fit(Rect.Size);
        _isSettled = true;
        if (_peers is not null)
            _scale = Math.Min(_scale, _peers.Agree(this, _scale));
        Redraw();
    }

    // Chooses the text's scale and lines for the space that it has.
    private void Fit(Vector2 room)
    {
        _scale = 1;
        _laid = _block.Break(0);
        if (room.X <= 0)
            return;
        var grows = Grows;
        if (_natural.X > room.X + 0.01f)
        {
            var isParagraph = grows || room.Y >= 3 * _fontSize * TextBlock.LineHeight;
            if (!_wrap || !isParagraph && FitsSmaller(room.X))
                _scale = Math.Max(_leastScale, room.X / _natural.X);
            else
                _laid = _block.Break(room.X);
        }
        // A smaller word is better than one in two pieces.
        if (_block.BreaksWords && !grows && _leastScale < 1 && room.Y < 3 * _fontSize * TextBlock.LineHeight)
            KeepWordsWhole(room.X);
        while (
            !grows
            && room.Y > 0
            && _block.Lines.Length > 1
            && (_laid.Y - _fontSize * TextBlock.Leading) * _scale > room.Y
            && _scale > _leastScale
        )
        {
            _scale = Math.Max(_leastScale, _scale * 0.95f);
            _laid = _block.Break(_wrap ? room.X / _scale : 0);
        }
        if (HasEvenLines(_block))
            _laid = EvenLines(_block, room.X / _scale);
        if (_cutOff)
            _block.Cut(new Vector2(room.X, grows ? 0 : room.Y) / _scale, DotsWidth);
    }

    private bool HasEvenLines(TextBlock block) => _markup && !block.BreaksWords && block.Lines.Length is > 1 and <= MaxEvenLines;

    // Narrows a short paragraph as far as it keeps its number of lines, so that no word stands alone in the last one. Returns its size.
    private Vector2 EvenLines(TextBlock block, float width)
    {
        var lines = block.Lines.Length;
        var (tooNarrow, enough) = (width / 2, width);
        while (enough - tooNarrow > _fontSize / 2)
        {
            var middle = (tooNarrow + enough) / 2;
            block.Break(middle);
            if (block.Lines.Length == lines && !block.BreaksWords)
                enough = middle;
            else
                tooNarrow = middle;
        }
        return block.Break(enough);
    }

    private void KeepWordsWhole(float width)
    {
        for (var scale = _scale; scale >= MinScaleForWholeWords; scale *= 0.95f)
        {
            var laid = _block.Break(width / scale);
            if (_block.BreaksWords)
                continue;
            (_scale, _laid) = (scale, laid);
            return;
        }
        _laid = _block.Break(width / _scale);
    }

    private float DotsWidth => 3 * DotFace.Shape(".")[0].Advance * _fontSize;

    private FontFace DotFace => UsedFont.FaceFor(new Rune('.'), IsBold);

    private TextFrame Frame => new(Rect.Local, _laid * _scale, _align, _scale);

    /// <summary>Returns where the cursor stands before a character: an area without width, and as high as the line.</summary>
    internal Area CaretAt(int index)
    {
        Settle();
        var (at, along) = _block.PlaceOf(index);
        var lines = _block.Lines;
        var y = Frame.Top;
        for (var i = 0; i <= at; i++)
            y -= lines[i].Size * _scale * TextBlock.LineHeight;
        return new Area(Frame.Left(lines[at]) + along * _scale, y, 0, lines[at].Size * _scale * TextBlock.LineHeight);
    }

    /// <summary>Returns the index of the character whose start is nearest to a point, which is in the rectangle's units.</summary>
    internal int IndexAt(Vector2 local)
    {
        Settle();
        var lines = _block.Lines;
        var (y, at) = (Frame.Top, 0);
        for (; at < lines.Length - 1; at++)
        {
            y -= lines[at].Size * _scale * TextBlock.LineHeight;
            if (y <= local.Y)
                break;
        }
        return _block.IndexAt(at, (local.X - Frame.Left(lines[at])) / _scale);
    }

    internal override Area Reach
    {
        get
        {
            Settle();
            var area = Rect.Local;
            var text = _laid * _scale + new Vector2(_fontSize);
            return Area.Between(Vector2.Min(area.Min, area.Centre - text), Vector2.Max(area.Max, area.Centre + text));
        }
    }

    protected internal override void Draw(Painter painter)
    {
        Settle();
        if (_text.Length == 0)
            return;
        new TextPainter(painter, _block, Frame, Color, Grey, DotFace).Draw(UsedStyle);
    }
}
