using System.Text;
using Raylib_cs;
using SkiaSharp;

namespace Engine;

/// <summary>The drawing library's own letters, for a system without any font. They are made of squares, and all equally wide.</summary>
internal sealed unsafe class BuiltInFace(bool embolden) : FontFace(SKTypeface.Empty, embolden)
{
    private const int FirstCharacter = 32;
    private const int LastCharacter = 255;
    private const float Advance = 0.64f;

    // Letters are drawn on a grid; this many of its squares are as high as the font size.
    private const float GridSize = 10;

    // The line's base is the upper edge of this row of the grid.
    private const float BaseRow = 8;

    public override bool Has(Rune character) => character.Value is >= FirstCharacter and <= LastCharacter;

    protected override ReadOnlySpan<ShapedGlyph> ShapeAnew(ReadOnlySpan<char> word)
    {
        var glyphs = new ShapedGlyph[word.Length];
        for (var i = 0; i < word.Length; i++)
            glyphs[i] = new ShapedGlyph(Has(new Rune(char.IsSurrogate(word[i]) ? '?' : word[i])) ? word[i] : '?', (ushort)i, Advance, 0, 0);
        return glyphs;
    }

    public override SKPath? Outline(ushort id, SKFont font)
    {
        var letters = Raylib.GetFontDefault();
        if (letters.GlyphCount <= id - FirstCharacter)
            return null;
        ref var letter = ref letters.Glyphs[id - FirstCharacter];
        var image = letter.Image;
        var unit = font.Size / GridSize;
        using var path = new SKPathBuilder();
        for (var y = 0; y < image.Height; y++)
        for (var x = 0; x < image.Width; x++)
        {
            if (Raylib.GetImageColor(image, x, y).A < 128)
                continue;
            var (left, top) = (x * unit, (y + letter.OffsetY - BaseRow) * unit);
            path.AddRect(new SKRect(left, top, left + unit, top + unit));
        }
        return path.Detach();
    }
}
