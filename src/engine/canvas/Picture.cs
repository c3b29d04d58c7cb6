using System.Numerics;

namespace Engine;

/// <summary>How a sprite fills its rectangle.</summary>
public enum Spread
{
    /// <summary>Fills the rectangle. The sprite's borders, if it has any, keep their size.</summary>
    Patch,

    /// <summary>Fills the rectangle, and stretches the borders too.</summary>
    Stretched,

    /// <summary>Repeated at its own size from the lower left corner.</summary>
    Tiled,
}

/// <summary>Which part of a picture shows when `Amount` is below 1.</summary>
public enum FillKind
{
    Whole,
    FromLeft,
    FromRight,
    FromBottom,
    FromTop,
    Clockwise,
    Counterclockwise,
}

/// <summary>
/// Shows a sprite, or a plain colour, in its rectangle. Without a sprite nothing is drawn, but the rectangle can still be touched, which
/// makes invisible tap areas.
/// </summary>
public sealed class Picture : Graphic, ILayoutContent, IShowsSprite
{
    private const int MaxPieces = 64;

    // Area in square units from which on drawing a nine-patch's one-coloured middle as a plain colour saves time.
    private const float MinPlainMiddle = 6000;

    // A piece of the sprite along one axis: its ends in the rectangle's units, and in fractions of the texture.
    private record struct Piece(float From, float To, float UvFrom, float UvTo);

    private Sprite? _sprite;
    private Spread _spread;
    private FillKind _fill;
    private float _amount = 1;
    private bool _solid,
        _keepShape,
        _silhouette;

    public Sprite? Sprite
    {
        get => _sprite;
        set
        {
            if (ReferenceEquals(_sprite, value))
                return;
            _sprite = value;
            Redraw();
            if (OwnerOrNull?.Rect is { } rect)
                Layouts.Request(rect);
        }
    }

    public Spread Spread
    {
        get => _spread;
        set
        {
            _spread = value;
            Redraw();
        }
    }

    public FillKind Fill
    {
        get => _fill;
        set
        {
            _fill = value;
            Redraw();
        }
    }

    /// <summary>Fraction of the picture that shows, from 0 to 1; see `Fill`.</summary>
    public float Amount
    {
        get => _amount;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (_amount == value)
                return;
            _amount = value;
            Redraw();
        }
    }

    /// <summary>Whether the rectangle is filled with the plain colour, without a sprite.</summary>
    public bool Solid
    {
        get => _solid;
        set
        {
            _solid = value;
            Redraw();
        }
    }

    /// <summary>With `KeepShape`: whether the sprite fills the rectangle and reaches beyond it, as a screen's backdrop does.</summary>
    public bool Covers { get; set; }

    /// <summary>
    /// With `KeepShape`: whether the sprite's pivot stands in the middle between left and right, instead of the sprite's own middle. A
    /// building's shadow reaches far to the right, and would push the building to the left.
    /// </summary>
    public bool ByPivot { get; set; }

    /// <summary>Whether the sprite keeps its proportions within the rectangle.</summary>
    public bool KeepShape
    {
        get => _keepShape;
        set
        {
            _keepShape = value;
            Redraw();
        }
    }

    /// <summary>Whether only the sprite's shape is drawn, in the plain colour and without its shadow.</summary>
    public bool Silhouette
    {
        get => _silhouette;
        set
        {
            _silhouette = value;
            Redraw();
        }
    }

    /// <summary>
    /// Width, in units, of a large picture's partly transparent margin. What lies behind the opaque rest is not drawn. Null for other
    /// pictures.
    /// </summary>
    public float? HidesWithin { get; set; }

    private DrawEffect Effect =>
        Grey ? DrawEffect.Grey
        : _silhouette ? DrawEffect.Silhouette
        : DrawEffect.None;

    float ILayoutContent.Wish(bool vertical)
    {
        if (_sprite is null)
            return 0;
        return vertical ? _sprite.Size.Y : _sprite.Size.X;
    }

    void ILayoutContent.OnResized() { }

    void ILayoutContent.Refresh() { }

    internal override void Join()
    {
        base.Join();
        Rect.Content ??= this;
    }

    internal override void Leave()
    {
        if (Rect.Content == this)
            Rect.Content = null;
    }

    protected internal override void Draw(Painter painter)
    {
        var area = Rect.Local;
        if (area.Width <= 0 || area.Height <= 0 || _fill != FillKind.Whole && _amount <= 0)
            return;
        HideWhatLiesBelow(painter, area);
        Span<Piece> across = stackalloc Piece[MaxPieces],
            up = stackalloc Piece[MaxPieces];
        Texture texture;
        int columns = 1,
            rows = 1;
        if (_solid)
        {
            texture = Texture.White;
            across[0] = new Piece(area.X, area.Right, 0.5f, 0.5f);
            up[0] = new Piece(area.Y, area.Top, 0.5f, 0.5f);
        }
        else if (_sprite is { } sprite)
        {
            texture = sprite.Texture;
            if (_keepShape)
                area = Fitted(area, sprite);
            var uv = sprite.Uv;
            var border = _spread == Spread.Patch ? sprite.Border : default;
            columns = Cut(
                across,
                area.X,
                area.Width,
                sprite.Size.X,
                sprite.Drawn.X,
                sprite.Drawn.Width,
                border.X,
                border.Z,
                uv.X,
                uv.Right
            );
            rows = Cut(up, area.Y, area.Height, sprite.Size.Y, sprite.Drawn.Y, sprite.Drawn.Height, border.W, border.Y, uv.Top, uv.Y);
        }
        else
            return;

        if (_fill >= FillKind.Clockwise && _amount < 1)
            DrawSector(painter, texture, area, across[..columns], up[..rows]);
        else
            DrawPieces(painter, texture, Part(area), across[..columns], up[..rows]);
    }

    private void HideWhatLiesBelow(Painter painter, Area area)
    {
        if (HidesWithin is not { } margin || painter.Alpha * Color.A < 1 || painter.ToPixels.M12 != 0)
            return;
        var low = Vector2.Transform(area.Min + new Vector2(margin), painter.ToPixels);
        var high = Vector2.Transform(area.Max - new Vector2(margin), painter.ToPixels);
        painter.List.Hide(Area.Between(low, high));
    }

    private void DrawPieces(Painter painter, Texture texture, Area shown, ReadOnlySpan<Piece> across, ReadOnlySpan<Piece> up)
    {
        var tint = painter.Tint(Color);
        var plain = !_solid && _spread == Spread.Patch && across.Length == 3 && up.Length == 3 ? _sprite?.Middle : null;
        for (var row = 0; row < up.Length; row++)
        {
            var y = up[row];
            var (bottom, top) = (Math.Max(y.From, shown.Y), Math.Min(y.To, shown.Top));
            if (bottom >= top)
                continue;
            for (var column = 0; column < across.Length; column++)
            {
                var x = across[column];
                var (left, right) = (Math.Max(x.From, shown.X), Math.Min(x.To, shown.Right));
                if (left >= right)
                    continue;
                var place = Area.Between(new(left, bottom), new(right, top));
                if (plain is { } colour && (row, column) == (1, 1) && place.Width * place.Height > MinPlainMiddle)
                {
                    if (colour.A > 0)
                        painter.Quad(Texture.White, place, default, painter.Tint(Color * colour), Effect, 1);
                    continue;
                }
                // The uv area counts from the texture's top.
                var uvTop = UvAt(y, top);
                var uvLeft = UvAt(x, left);
                var uv = new Area(uvLeft, uvTop, UvAt(x, right) - uvLeft, UvAt(y, bottom) - uvTop);
                painter.Quad(texture, place, uv, tint, Effect, 1);
            }
        }
    }

    private static float UvAt(in Piece piece, float at) =>
        piece.UvFrom + (piece.UvTo - piece.UvFrom) * (at - piece.From) / (piece.To - piece.From);

    private Area Part(Area area) =>
        _fill switch
        {
            FillKind.FromLeft => area with { Width = area.Width * _amount },
            FillKind.FromRight => area with { X = area.Right - area.Width * _amount, Width = area.Width * _amount },
            FillKind.FromBottom => area with { Height = area.Height * _amount },
            FillKind.FromTop => area with { Y = area.Top - area.Height * _amount, Height = area.Height * _amount },
            _ => area,
        };

    private Area Fitted(Area area, Sprite sprite)
    {
        var ratio = area.Size / sprite.Size;
        var scale = Covers ? Math.Max(ratio.X, ratio.Y) : Math.Min(ratio.X, ratio.Y);
        var fitted = Area.Around(area.Centre, sprite.Size * scale);
        return ByPivot ? fitted with { X = fitted.X + (0.5f - sprite.Pivot.X) * fitted.Width } : fitted;
    }

    // Cuts one axis of the sprite into pieces. The sprite's drawn part begins at `drawn`, and shows the texture from `uv` to `uvEnd`.
    private int Cut(
        Span<Piece> pieces,
        float start,
        float length,
        float size,
        float drawn,
        float drawnSize,
        float before,
        float after,
        float uv,
        float uvEnd
    )
    {
        if (size <= 0 || drawnSize <= 0)
            return 0;
        if (_spread == Spread.Tiled)
        {
            var count = Math.Min(MaxPieces, (int)MathF.Ceiling(length / size - 0.001f));
            for (var i = 0; i < count; i++)
            {
                var from = start + i * size + drawn;
                var to = Math.Min(from + drawnSize, start + length);
                pieces[i] = new Piece(from, Math.Max(from, to), uv, uv + (uvEnd - uv) * Math.Max(0, to - from) / drawnSize);
            }
            return count;
        }

        // Both borders shrink when the rectangle has no room for them.
        var shrink = before + after > length ? length / (before + after) : 1;
        Span<float> stops = [drawn, before, size - after, drawn + drawnSize];
        var made = 0;
        for (var i = 0; i < 3; i++)
        {
            var from = Math.Clamp(stops[i], drawn, drawn + drawnSize);
            var to = Math.Clamp(stops[i + 1], drawn, drawn + drawnSize);
            if (to <= from)
                continue;
            pieces[made++] = new Piece(Place(from), Place(to), Uv(from), Uv(to));
        }
        return made;

        float Uv(float at) => uv + (uvEnd - uv) * (at - drawn) / drawnSize;

        float Place(float at)
        {
            if (at <= before)
                return start + (before + after > 0 ? at * shrink : at / size * length);
            if (at >= size - after)
                return start + length - (size - at) * shrink;
            return start + before * shrink + (at - before) / (size - before - after) * (length - (before + after) * shrink);
        }
    }

    // Draws the part of the picture that a clock's hand has passed since it left the top.
    private void DrawSector(Painter painter, Texture texture, Area area, ReadOnlySpan<Piece> across, ReadOnlySpan<Piece> up)
    {
        if (across.Length == 0 || up.Length == 0)
            return;
        Span<Vector2> edge = stackalloc Vector2[7];
        var tint = painter.Tint(Color);
        var sweep = _amount * MathF.Tau;
        var count = 0;
        edge[count++] = EdgeAt(0);
        for (var corner = 0; corner < 4; corner++)
        {
            var angle = (corner + 0.5f) * MathF.PI / 2;
            if (angle < sweep)
                edge[count++] = EdgeAt(angle);
        }
        edge[count++] = EdgeAt(sweep);

        Span<int> indices = stackalloc int[(count - 1) * 3];
        for (var i = 0; i < count - 1; i++)
            (indices[i * 3], indices[i * 3 + 1], indices[i * 3 + 2]) = (0, i + 1, i + 2);
        var vertices = painter.List.Add(texture, count + 1, indices, Effect, 1);
        Set(ref vertices[0], area.Centre, across, up);
        for (var i = 0; i < count; i++)
            Set(ref vertices[i + 1], edge[i], across, up);

        // Returns where a clock's hand at that angle crosses the area's edge, as if the area were a square: 45° is always a corner.
        Vector2 EdgeAt(float angle)
        {
            var hand = new Vector2(MathF.Sin(angle), MathF.Cos(angle));
            hand /= Math.Max(Math.Abs(hand.X), Math.Abs(hand.Y));
            if (_fill == FillKind.Counterclockwise)
                hand.X = -hand.X;
            return area.Centre + hand * area.Size / 2;
        }

        void Set(ref DrawVertex vertex, Vector2 at, ReadOnlySpan<Piece> across, ReadOnlySpan<Piece> up)
        {
            vertex.Position = painter.At(at);
            vertex.Uv = new Vector2(UvAt(PieceAt(across, at.X), at.X), UvAt(PieceAt(up, at.Y), at.Y));
            vertex.Color = tint;
        }
    }

    private static Piece PieceAt(ReadOnlySpan<Piece> pieces, float at)
    {
        foreach (var piece in pieces)
            if (at <= piece.To)
                return piece;
        return pieces[^1];
    }
}
