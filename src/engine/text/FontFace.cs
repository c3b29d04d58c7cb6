using System.Buffers;
using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;
using Buffer = HarfBuzzSharp.Buffer;

namespace Engine;

/// <summary>A glyph of a shaped word. Lengths are fractions of the font size.</summary>
internal readonly record struct ShapedGlyph(ushort Id, ushort Char, float Advance, float X, float Y);

/// <summary>A typeface of the system, with a cache of the words whose glyphs were chosen and placed (shaped).</summary>
internal class FontFace
{
    private const int MaxCachedWords = 8192;
    private const int MaxCachedLength = 40;

    // The tables in which fonts keep coloured glyphs: "CBDT", "sbix", "COLR" and "SVG ".
    private static readonly uint[] ColourTables = [0x43424454, 0x73626978, 0x434F4C52, 0x53564720];

    private static readonly List<FontFace> Known = [];
    private static readonly SearchValues<char> Digits = SearchValues.Create("0123456789");
    private static readonly Buffer Shaping = new();

    private readonly Dictionary<string, ShapedGlyph[]> _words = [];
    private readonly Dictionary<string, ShapedGlyph[]>.AlternateLookup<ReadOnlySpan<char>> _wordsBySpan;
    private readonly ShapedGlyph[] _ascii = new ShapedGlyph[128];
    private readonly SKFont _font;
    private readonly float _unit;
    private ShapedGlyph[] _scratch = new ShapedGlyph[64];
    private HarfBuzzSharp.Font? _shaper;

    public FontFace(SKTypeface typeface, bool embolden)
    {
        Typeface = typeface;
        _font = new SKFont(typeface);
        Embolden = embolden;
        HasColours = Array.Exists(ColourTables, table => typeface.GetTableSize(table) > 0);
        Index = Known.Count;
        Known.Add(this);
        _unit = 1f / Math.Max(1, typeface.UnitsPerEm);
        _wordsBySpan = _words.GetAlternateLookup<ReadOnlySpan<char>>();
    }

    public SKTypeface Typeface { get; }

    /// <summary>Whether the outlines are thickened, since the family has no bold typeface.</summary>
    public bool Embolden { get; }

    /// <summary>Whether the glyphs have their own colours, as emoji do.</summary>
    public bool HasColours { get; }

    /// <summary>A small number that no other typeface has.</summary>
    public int Index { get; }

    public virtual bool Has(System.Text.Rune character) => _font.ContainsGlyph(character.Value);

    /// <summary>Returns the glyphs of a word. They are valid until the next call. `Char` counts from the word's start.</summary>
    public ReadOnlySpan<ShapedGlyph> Shape(ReadOnlySpan<char> word)
    {
        // Words with digits are not cached, since numbers change all the time. Those in ASCII are put together from single characters, as
        // digits have no kerning.
        var hasDigits = word.ContainsAny(Digits);
        if (hasDigits && System.Text.Ascii.IsValid(word))
            return ShapeNumber(word);
        if (hasDigits || word.Length > MaxCachedLength)
            return ShapeAnew(word);
        if (_wordsBySpan.TryGetValue(word, out var known))
            return known;
        if (_words.Count >= MaxCachedWords)
            _words.Clear();
        var shaped = ShapeAnew(word).ToArray();
        _words.Add(word.ToString(), shaped);
        return shaped;
    }

    public float Space => Ascii(' ').Advance;

    private ReadOnlySpan<ShapedGlyph> ShapeNumber(ReadOnlySpan<char> word)
    {
        Reserve(word.Length);
        // `Ascii` overwrites `_scratch` when it shapes a character for the first time. So all characters are shaped before `_scratch` is
        // filled.
        foreach (var character in word)
            Ascii(character);
        for (var i = 0; i < word.Length; i++)
            _scratch[i] = Ascii(word[i]) with { Char = (ushort)i };
        return _scratch.AsSpan(0, word.Length);
    }

    private ref readonly ShapedGlyph Ascii(char character)
    {
        ref var glyph = ref _ascii[character];
        if (glyph.Id == 0)
            glyph = ShapeAnew([character]) is [var shaped, ..] ? shaped : default;
        return ref glyph;
    }

    /// <summary>Returns the outline of a glyph, with y counted downwards from the line's base. Null for a glyph without one.</summary>
    public virtual SKPath? Outline(ushort id, SKFont font) => font.GetGlyphPath(id);

    protected virtual ReadOnlySpan<ShapedGlyph> ShapeAnew(ReadOnlySpan<char> word)
    {
        Shaping.ClearContents();
        Shaping.AddUtf16(word);
        Shaping.GuessSegmentProperties();
        Shaping.Direction = Direction.LeftToRight;
        (_shaper ??= MakeShaper()).Shape(Shaping);
        var infos = Shaping.GetGlyphInfoSpan();
        var positions = Shaping.GetGlyphPositionSpan();
        Reserve(infos.Length);
        for (var i = 0; i < infos.Length; i++)
        {
            ref readonly var position = ref positions[i];
            _scratch[i] = new ShapedGlyph(
                (ushort)infos[i].Codepoint,
                (ushort)infos[i].Cluster,
                position.XAdvance * _unit,
                position.XOffset * _unit,
                position.YOffset * _unit
            );
        }
        return _scratch.AsSpan(0, infos.Length);
    }

    private HarfBuzzSharp.Font MakeShaper()
    {
        using var blob = Typeface.OpenStream(out var index).ToHarfBuzzBlob();
        using var face = new Face(blob, index) { UnitsPerEm = Typeface.UnitsPerEm };
        var shaper = new HarfBuzzSharp.Font(face);
        shaper.SetFunctionsOpenType();
        shaper.SetScale(Typeface.UnitsPerEm, Typeface.UnitsPerEm);
        var axes = Typeface.VariationDesignPosition;
        if (axes.Length > 0)
            shaper.SetVariationCoordsDesign([.. axes.Select(axis => axis.Value)]);
        return shaper;
    }

    private void Reserve(int count)
    {
        if (count > _scratch.Length)
            Array.Resize(ref _scratch, Math.Max(count, _scratch.Length * 2));
    }
}
