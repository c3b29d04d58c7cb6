using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>Size, colour and strike-through of a part of a text. Markup can change them.</summary>
internal readonly record struct TextLook(float Size, Color? Color = null, bool Struck = false);

/// <summary>
/// A glyph, with the index of its character in the text. `X` and `Y` are its offset from the pen. Lengths are in canvas units. A line break
/// has no `Face`.
/// </summary>
internal record struct TextGlyph(FontFace? Face, ushort Id, ushort Look, int Char, float Advance, float X, float Y);

/// <summary>
/// A line's glyphs, from `First` up to `End`. `Size` is the font size of its largest letters; `IsCut` lines end with three dots.
/// </summary>
internal record struct TextLine(int First, int End, float Width, float Size, bool IsCut = false);

/// <summary>A text that was shaped once and can be broken into lines of any width.</summary>
internal sealed class TextBlock
{
    /// <summary>Height of a line, as a multiple of the font size.</summary>
    public const float LineHeight = 1.3f;

    /// <summary>Distance from a line's upper edge to its base, as a multiple of the font size.</summary>
    public const float Ascent = 1.005f;

    /// <summary>The space between lines that a line's height contains, as a fraction of the font size.</summary>
    public const float Leading = LineHeight - 1;

    /// <summary>The side of a sprite that stands for a character, as a multiple of the font size.</summary>
    public const float PictureSize = 1.25f;

    private const float Tolerance = 0.01f;
    private const int TabSpaces = 4;

    private readonly List<(int Start, TextLook Look)> _looks = [];
    private readonly List<TextLine> _lines = [];
    private char[] _chars = new char[32];
    private TextGlyph[] _glyphs = new TextGlyph[32];
    private int _length,
        _glyphCount;
    private float _size;

    public ReadOnlySpan<char> Chars => _chars.AsSpan(0, _length);
    public ReadOnlySpan<TextGlyph> Glyphs => _glyphs.AsSpan(0, _glyphCount);
    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(_lines);

    /// <summary>Whether no installed font has one of the characters.</summary>
    public bool LacksGlyphs
    {
        get
        {
            foreach (var glyph in Glyphs)
                if (glyph.Id == 0 && !char.IsWhiteSpace(_chars[glyph.Char]) && !IsPicture(_chars[glyph.Char]))
                    return true;
            return false;
        }
    }

    public TextLook LookOf(in TextGlyph glyph) => _looks[glyph.Look].Look;

    public string TextOf(in TextLine line)
    {
        var from = line.First < _glyphCount ? _glyphs[line.First].Char : _length;
        var to = line.End < _glyphCount ? _glyphs[line.End].Char : _length;
        return Chars[from..to].TrimEnd().ToString();
    }

    public void Set(ReadOnlySpan<char> text, bool markup, Font font, float size, bool bold)
    {
        _length = _glyphCount = 0;
        _size = size;
        _looks.Clear();
        _lines.Clear();
        if (markup)
            Markup.Read(text, this, new TextLook(size));
        else
            Write(text, new TextLook(size));
        if (_looks.Count == 0)
            _looks.Add((0, new TextLook(size)));
        Shape(font, bold);
    }

    internal void Write(ReadOnlySpan<char> text, TextLook look)
    {
        if (text.Length == 0)
            return;
        if (_looks.Count == 0 || _looks[^1].Look != look)
            _looks.Add((_length, look));
        if (_length + text.Length > _chars.Length)
            Array.Resize(ref _chars, Math.Max(_length + text.Length, _chars.Length * 2));
        text.CopyTo(_chars.AsSpan(_length));
        _length += text.Length;
    }

    private void Shape(Font font, bool bold)
    {
        var text = Chars;
        for (var look = 0; look < _looks.Count; look++)
        {
            var (i, (size, _, _)) = _looks[look];
            var end = look + 1 < _looks.Count ? _looks[look + 1].Start : _length;
            while (i < end)
            {
                var c = text[i];
                if (c is ' ' or '\t' or '\n' or '\r')
                {
                    var face = font.FaceFor(new Rune(' '), bold);
                    if (c == '\n')
                        Add(new TextGlyph(null, 0, (ushort)look, i, 0, 0, 0));
                    else if (c != '\r')
                        Add(new TextGlyph(face, 0, (ushort)look, i, face.Space * size * (c == '\t' ? TabSpaces : 1), 0, 0));
                    i++;
                    continue;
                }

                if (IsPicture(c))
                {
                    Add(new TextGlyph(font.FaceFor(new Rune(' '), bold), 0, (ushort)look, i, PictureSize * size, 0, 0));
                    i++;
                    continue;
                }

                var (word, wordFace) = NextWord(text[i..end], font, bold);
                foreach (ref readonly var glyph in wordFace.Shape(text.Slice(i, word)))
                    Add(
                        new TextGlyph(
                            wordFace,
                            glyph.Id,
                            (ushort)look,
                            i + glyph.Char,
                            glyph.Advance * size,
                            glyph.X * size,
                            glyph.Y * size
                        )
                    );
                i += word;
            }
        }
    }

    public static bool IsPicture(char character) => !char.IsAscii(character) && Font.Pictures.ContainsKey(character);

    // Returns the next characters, up to a space, that one typeface can draw.
    private static (int Length, FontFace Face) NextWord(ReadOnlySpan<char> text, Font font, bool bold)
    {
        FontFace? face = null;
        var length = 0;
        while (length < text.Length && text[length] is not (' ' or '\t' or '\n' or '\r') && !IsPicture(text[length]))
        {
            Rune.DecodeFromUtf16(text[length..], out var rune, out var used);
            if (face is null || !Font.IsMark(rune))
            {
                var next = font.FaceFor(rune, bold);
                if (face is not null && next != face)
                    break;
                face = next;
            }
            length += used;
        }
        return (length, face!);
    }

    private void Add(in TextGlyph glyph)
    {
        if (_glyphCount == _glyphs.Length)
            Array.Resize(ref _glyphs, _glyphCount * 2);
        _glyphs[_glyphCount++] = glyph;
    }

    /// <summary>Whether the last `Break` had to split a word.</summary>
    public bool BreaksWords { get; private set; }

    /// <summary>
    /// Breaks the text into lines that are no longer than the limit, and returns the size of the whole text. A limit of 0 sets none.
    /// </summary>
    public Vector2 Break(float limit)
    {
        _lines.Clear();
        BreaksWords = false;
        var first = 0;
        var (width, visible, tallest) = (0f, 0f, 0f);
        var (lastBreak, widthAtBreak, tallestAtBreak) = (-1, 0f, 0f);
        for (var i = 0; i < _glyphCount; i++)
        {
            ref readonly var glyph = ref _glyphs[i];
            if (glyph.Face is null)
            {
                EndLine(i, visible, tallest);
                first = i + 1;
                (width, visible, tallest, lastBreak) = (0, 0, 0, -1);
                continue;
            }
            var isSpace = glyph.Id == 0 && char.IsWhiteSpace(_chars[glyph.Char]);
            if (limit > 0 && i > first && !isSpace)
            {
                var startsCluster = _glyphs[i - 1].Char != glyph.Char;
                if (startsCluster && LineBreaks.Before(Chars, glyph.Char))
                    (lastBreak, widthAtBreak, tallestAtBreak) = (i, visible, tallest);
                if (width + glyph.Advance > limit + Tolerance && startsCluster)
                {
                    if (lastBreak > first)
                        EndLine(lastBreak, widthAtBreak, tallestAtBreak);
                    // A word that is longer than a line is broken anywhere.
                    else
                    {
                        EndLine(i, visible, tallest);
                        BreaksWords = true;
                    }
                    first = i = lastBreak > first ? lastBreak : i;
                    (width, visible, tallest, lastBreak) = (0, 0, 0, -1);
                }
            }
            width += _glyphs[i].Advance;
            if (!isSpace)
                visible = width;
            tallest = Math.Max(tallest, _looks[_glyphs[i].Look].Look.Size);
        }
        EndLine(_glyphCount, visible, tallest);

        var size = Vector2.Zero;
        foreach (var line in _lines)
            size = new Vector2(Math.Max(size.X, line.Width), size.Y + line.Size * LineHeight);
        return size;

        void EndLine(int end, float lineWidth, float lineSize) =>
            _lines.Add(new TextLine(first, end, lineWidth, lineSize > 0 ? lineSize : _size));
    }

    /// <summary>Returns the line in which a character begins, and how far along that line.</summary>
    public (int Line, float Along) PlaceOf(int index)
    {
        var at = 0;
        for (; at < _lines.Count - 1; at++)
        {
            ref readonly var next = ref _glyphs[_lines[at].End];
            // Before a line break, the position is the end of its line; before a wrapped word, it is the start of the next line.
            if (index < next.Char || next.Face is null && index == next.Char)
                break;
        }
        var along = 0f;
        for (var i = _lines[at].First; i < _lines[at].End && _glyphs[i].Char < index; i++)
            along += _glyphs[i].Advance;
        return (at, along);
    }

    public int IndexAt(int line, float along)
    {
        var (first, end) = (_lines[line].First, _lines[line].End);
        for (var i = first; i < end; )
        {
            var next = i;
            var width = 0f;
            while (next < end && _glyphs[next].Char == _glyphs[i].Char)
                width += _glyphs[next++].Advance;
            if (along < width / 2)
                return _glyphs[i].Char;
            along -= width;
            i = next;
        }
        if (end >= _glyphCount)
            return _length;
        return _glyphs[end].Face is null || end == first ? _glyphs[end].Char : _glyphs[end - 1].Char;
    }

    /// <summary>
    /// Cuts off what does not fit into the room, whose height of 0 sets no limit. Cut lines end in dots, which are `dots` wide.
    /// </summary>
    public void Cut(Vector2 room, float dots)
    {
        var (height, kept) = (0f, 0);
        while (kept < _lines.Count && (room.Y <= 0 || height + _lines[kept].Size <= room.Y + Tolerance))
            height += _lines[kept++].Size * LineHeight;
        kept = Math.Max(kept, 1);
        var isLonger = kept < _lines.Count;
        if (isLonger)
            _lines.RemoveRange(kept, _lines.Count - kept);
        for (var i = 0; i < kept; i++)
        {
            var line = _lines[i];
            if (line.Width <= room.X + Tolerance && !(isLonger && i == kept - 1))
                continue;
            var (end, width) = (line.First, 0f);
            while (end < line.End && width + _glyphs[end].Advance + dots <= room.X)
                width += _glyphs[end++].Advance;
            // The line ends neither in the middle of a cluster nor after a space.
            while (end > line.First && (end < _glyphCount && _glyphs[end].Char == _glyphs[end - 1].Char || _glyphs[end - 1].Id == 0))
                width -= _glyphs[--end].Advance;
            _lines[i] = line with { End = end, Width = width + dots, IsCut = true };
        }
    }
}
