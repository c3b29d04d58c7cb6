/*
 * Draws the broken lines of a `TextBlock` inside a rectangle, where y grows upwards. The
 * constructor compares the painter's transform with its scale to choose between glyphs on whole
 * pixels and glyphs stretched to fit. `Draw` then walks through the same lines once per backing
 * and once for the text itself. Each pass carries a pen along the line, gets an image for each
 * glyph from `GlyphPages` and adds it to the painter's list as a quad.
 */
using System.Numerics;

namespace Engine;

/// <summary>Where the lines of a text lie in their rectangle. `Size` is that of the whole text, in the rectangle's units.</summary>
internal readonly record struct TextFrame(Area Area, Vector2 Size, Alignment Align, float Scale)
{
    /// <summary>The upper edge of the first line.</summary>
    public float Top => Area.Top - (Area.Height - Size.Y) * ((int)Align / 3) / 2;

    public float Left(in TextLine line) => Area.X + (Area.Width - line.Width * Scale) * ((int)Align % 3) / 2;
}

/// <summary>
/// Draws a text that is broken into lines. When the text is upright and in its own size, every glyph lies exactly on the screen's pixels.
/// </summary>
internal readonly ref struct TextPainter
{
    // Between these two scales a label uses the glyphs of its full size. Windows that open grow or shrink a little, and need those glyphs
    // in the end.
    private const float MinFullSizeScale = 0.75f;
    private const float MaxFullSizeScale = 1.2f;

    // Scales below `MinFullSizeScale` or above `MaxFullSizeScale` are rounded to a power of this, so that glyphs are drawn in few sizes.
    private const float ScaleStep = 1.25f;

    // Height of a strike-through line above the text's base, as a fraction of the font size.
    private const float StrikeHeight = 0.3f;

    // Thickness of a strike-through line, as a fraction of the font size.
    private const float StrikeWidth = 0.07f;

    // Fraction of the height of a sprite within the text that hangs below the line's base.
    private const float PictureDrop = 0.22f;

    private readonly Painter _painter;
    private readonly TextBlock _block;
    private readonly TextFrame _frame;
    /// <summary>
    /// `_scale` turns the block's lengths into the rectangle's units, and `_resolution` turns those
    /// into pixels of the glyph images.
    /// </summary>
    private readonly float _scale,
        _resolution;
    private readonly Color _color;
    private readonly bool _grey,
        _isSharp;
    private readonly FontFace _dots;

    /// <summary>
    /// The block needs a `Break` after its last `Set`, or it has no lines to draw. The painter's
    /// transform must stay the same until `Draw` is done, because sharpness and resolution are
    /// settled here.
    /// </summary>
    public TextPainter(Painter painter, TextBlock block, TextFrame frame, Color color, bool grey, FontFace dots)
    {
        (_painter, _block, _frame, _scale, _color, _grey, _dots) = (painter, block, frame, frame.Scale, color, grey, dots);
        var toPixels = painter.ToPixels;
        // The length of the matrix's first row is the same at any rotation, so a turned text does
        // not count as a smaller one.
        var zoom = MathF.Sqrt(toPixels.M11 * toPixels.M11 + toPixels.M12 * toPixels.M12) / painter.Scale;
        // The signs matter: a half turn also has a zoom of 1 and no `M12`.
        _isSharp = Math.Abs(zoom - 1) < 0.001f && toPixels.M11 > 0 && toPixels.M22 > 0 && Math.Abs(toPixels.M12) < 0.001f;
        // A zoom of 2 is rounded to 1.25 cubed, about 1.95, and the quad stretches the image by
        // the rest. The floor of 0.05 keeps the resolution above 0, by which `DrawGlyph` divides.
        _resolution =
            painter.Scale
            * (
                zoom is >= MinFullSizeScale and <= MaxFullSizeScale
                    ? 1
                    : MathF.Pow(ScaleStep, MathF.Round(MathF.Log(Math.Max(zoom, 0.05f), ScaleStep)))
            );
    }

    public void Draw(TextStyle style)
    {
        foreach (var backing in style.Backings)
            DrawLines(backing, true);
        DrawLines(default, false);
    }

    private void DrawLines(in TextBacking backing, bool isBacking)
    {
        var glyphs = _block.Glyphs;
        var y = _frame.Top;
        foreach (ref readonly var line in _block.Lines)
        {
            var baseLine = y - line.Size * _scale * TextBlock.Ascent;
            y -= line.Size * _scale * TextBlock.LineHeight;
            var x = _frame.Left(line);
            // Gives the dots a size when a cut line has no glyphs left; otherwise they take the
            // look of the last glyph.
            var look = new TextLook(line.Size);
            for (var i = line.First; i < line.End; i++)
            {
                ref readonly var glyph = ref glyphs[i];
                look = _block.LookOf(glyph);
                // Pictures are tested first because they also have an `Id` of 0 and an advance,
                // and would otherwise be drawn as missing glyphs. Line breaks lie outside every
                // line's range.
                if (TextBlock.IsPicture(_block.Chars[glyph.Char]))
                {
                    if (!isBacking)
                        DrawPicture(Font.Pictures[_block.Chars[glyph.Char]], new Vector2(x, baseLine), look);
                }
                else if (glyph.Id != 0 || glyph.Advance > 0 && !char.IsWhiteSpace(_block.Chars[glyph.Char]))
                    DrawGlyph(
                        glyph.Face!,
                        glyph.Id,
                        new Vector2(x + glyph.X * _scale, baseLine + glyph.Y * _scale),
                        look,
                        backing,
                        isBacking
                    );
                // Each piece is as wide as the advance, spaces included, so that the pieces join
                // into one line.
                if (look.Struck && !isBacking)
                    Strike(x, baseLine, glyph.Advance * _scale, look);
                x += glyph.Advance * _scale;
            }
            if (!line.IsCut)
                continue;
            // `Cut` has already counted the dots in the line's width, so `Left` aligns the line
            // together with them.
            var dot = _dots.Shape(".")[0];
            for (var i = 0; i < 3; i++, x += dot.Advance * look.Size * _scale)
                DrawGlyph(_dots, dot.Id, new Vector2(x, baseLine), look, backing, isBacking);
        }
    }

    private void DrawGlyph(FontFace face, ushort id, Vector2 pen, TextLook look, in TextBacking backing, bool isBacking)
    {
        // A float, so that the division below keeps its fraction and `Floor` also works left of
        // the screen's edge.
        const float Parts = GlyphRequest.Parts;
        var size = look.Size * _scale;
        var pixels = size * _resolution;
        var request = new GlyphRequest(face, id, Math.Clamp((int)MathF.Round(pixels * Parts), 4, 4095), 0, 0, 0);
        if (isBacking)
        {
            pen += backing.Offset * size;
            // An outline is at least one pixel thick: 0.04 of 16 pixels would be 0.64 and becomes
            // 1. Blur has no such minimum and can round to 0.
            request = request with
            {
                Outline = backing.Outline > 0 ? Math.Clamp((int)MathF.Round(Math.Max(1, backing.Outline * pixels) * Parts), 1, 1023) : 0,
                Blur = Math.Clamp((int)MathF.Round(backing.Blur * pixels * Parts), 0, 1023),
            };
        }

        // The corners run from lower left to upper left, upper right and lower right.
        Vector4 a,
            b,
            c,
            d;
        GlyphImage image;
        if (_isSharp)
        {
            var at = Vector2.Transform(pen, _painter.ToPixels);
            var quarters = (int)MathF.Round(at.X * Parts);
            var left = (int)MathF.Floor(quarters / Parts);
            // `Phase` is the rest of the pen's position within its pixel, from 0 up to `Parts` -
            // 1. Height has no phase; the base is rounded to a whole pixel.
            image = GlyphPages.Current.Get(request with { Phase = quarters - left * GlyphRequest.Parts });
            if (image.Width == 0)
                return;
            var min = new Vector2(left + image.Left, MathF.Round(at.Y) + image.Bottom);
            var max = min + new Vector2(image.Width, image.Height);
            (a, b, c, d) = (
                _painter.AtPixel(min),
                _painter.AtPixel(new Vector2(min.X, max.Y)),
                _painter.AtPixel(max),
                _painter.AtPixel(new Vector2(max.X, min.Y))
            );
        }
        else
        {
            image = GlyphPages.Current.Get(request);
            if (image.Width == 0)
                return;
            // Dividing by the resolution undoes the image's scale, whatever step it was rounded
            // to.
            var min = pen + new Vector2(image.Left, image.Bottom) / _resolution;
            var max = min + new Vector2(image.Width, image.Height) / _resolution;
            (a, b, c, d) = (
                _painter.At(min),
                _painter.At(new Vector2(min.X, max.Y)),
                _painter.At(max),
                _painter.At(new Vector2(max.X, min.Y))
            );
        }
        // White replaces the look's colour for images with their own colours; `ColorOf` still
        // applies the text's alpha.
        if (image.HasColours)
            look = look with { Color = Color.White };
        // A backing fades with its text: an alpha of 0.55 behind a half transparent text becomes
        // 0.275.
        _painter.List.Quad(
            image.Page,
            a,
            b,
            c,
            d,
            image.Uv,
            _painter.Tint(isBacking ? Greyed(backing.Color) with { A = backing.Color.A * _color.A } : ColorOf(look))
        );
    }

    private void DrawPicture(Sprite sprite, Vector2 pen, in TextLook look)
    {
        var side = look.Size * _scale * TextBlock.PictureSize;
        var scale = side / sprite.Size.Y;
        // At a size of 20 the sprite's side is 25, and 5.5 of it hang below the base. `Drawn.Min`
        // moves the corner to the part that is drawn.
        var corner = pen - new Vector2(0, side * PictureDrop) + sprite.Drawn.Min * scale;
        _painter.Quad(
            sprite.Texture,
            Area.Between(corner, corner + sprite.Drawn.Size * scale),
            sprite.Uv,
            _painter.Tint(Color.White.WithAlpha(_color.A)),
            _grey ? DrawEffect.Grey : DrawEffect.None
        );
    }

    private void Strike(float x, float baseLine, float width, in TextLook look)
    {
        // The thickness never falls below 1 / `Scale`, so that small text keeps a visible line.
        var size = look.Size * _scale;
        _painter.Quad(
            Texture.White,
            new Area(x, baseLine + StrikeHeight * size, width, Math.Max(StrikeWidth * size, 1 / _painter.Scale)),
            new Area(0, 0, 1, 1),
            _painter.Tint(ColorOf(look))
        );
    }

    private Color ColorOf(in TextLook look) => Greyed(look.Color is { } own ? own with { A = own.A * _color.A } : _color);

    private Color Greyed(Color color)
    {
        if (!_grey)
            return color;
        // The weights add up to 1, so white stays white, while pure red becomes a grey of 0.299.
        var light = color.R * 0.299f + color.G * 0.587f + color.B * 0.114f;
        return new Color(light, light, light, color.A);
    }
}
