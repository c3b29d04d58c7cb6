using System.Numerics;

namespace Engine;

/// <summary>A sprite in its object's x-y plane.</summary>
public sealed class WorldSprite : WorldDrawn, IShowsSprite
{
    /// <summary>How many points, the unit of length in drawings, make one unit of the world where no `Size` is given.</summary>
    public const float PointsToUnit = 64;

    // Fraction of the screen's height.
    private const float OutlineWidth = 0.0065f;

    // Shifted silhouettes that together make the outline.
    private const int OutlineCopies = 8;

    // Pixels of the screen from which on cutting off a drawing's empty corners saves more than the additional triangles cost.
    private const float MinCutPixels = 3000;
    private const float MinCutPixelsOnCard = 300;

    private static readonly int[] CornerIndices = [0, 1, 2, 0, 2, 3];

    // Shift of the silhouette that leaves a moonlit rim on buildings, as a fraction of the screen's height.
    private static readonly Vector2 MoonRimShift = new(-0.0006f, 0.0022f);
    private static readonly Color MoonRimColor = new(0.56f, 0.74f, 0.94f, 0.6f);

    // Pixels around a drawing that are surely empty on its texture. Beyond them the next drawing may begin.
    private const float EmptyMarginPixels = 8;

    // At night, multiplies the light on sprites that `StandsOut`, so that they are lighter than the land.
    internal static readonly Color StandOutLight = new(1.69f, 1.74f, 1.96f);

    // Shift of the silhouette that leaves a moonlit rim on sprites that `StandsOut`, as a fraction of the screen's height.
    private static readonly Vector2 RimShift = new(-0.0011f, 0.0011f);
    private static readonly Color RimColor = Color.Parse("#9fb8e8");
    private static readonly Color UnbuiltColor = new(0.85f, 0.9f, 1, 0.35f);

    private Sprite? _sprite;
    private Vector2 _size;
    private Color _color = Color.White,
        _byNight = Color.White;
    private float _dissolve,
        _progress = 1,
        _fadesUp,
        _sunk,
        _fadesAside;
    private Vector2 _parapet,
        _hidden;
    private Color? _banner;
    private bool _mirror,
        _isLit = true,
        _grey,
        _glows,
        _hasPanes;
    private Vector3 _corner,
        _right,
        _up;
    private Area _uv;
    private uint _packed;

    /// <summary>Null draws nothing.</summary>
    public Sprite? Sprite
    {
        get => _sprite;
        set
        {
            if (ReferenceEquals(_sprite, value))
                return;
            // A new sprite of the same shape needs no new measuring. In an animation most have one shape.
            var sameShape =
                _sprite is not null
                && value is not null
                && _sprite.Size == value.Size
                && _sprite.Drawn == value.Drawn
                && _sprite.Pivot == value.Pivot;
            if (sameShape)
            {
                Repaint(ref _sprite, value);
                _uv = FindUv(_sprite!);
            }
            else
                Reshape(ref _sprite, value);
        }
    }

    /// <summary>
    /// Size of the whole sprite in units of the world. If one side is 0, it follows from the other; if both are, from the drawing.
    /// </summary>
    public Vector2 Size
    {
        get => _size;
        set => Reshape(ref _size, value);
    }

    public Color Color
    {
        get => _color;
        set => Repaint(ref _color, value);
    }

    public float Alpha
    {
        get => _color.A;
        set => Color = _color.WithAlpha(value);
    }

    /// <summary>Whether left and right are swapped.</summary>
    public bool Mirror
    {
        get => _mirror;
        set => Reshape(ref _mirror, value);
    }

    /// <summary>Whether the light of the hour falls on the sprite.</summary>
    public bool IsLit
    {
        get => _isLit;
        set => Repaint(ref _isLit, value);
    }

    /// <summary>Whether the sprite is lit by `WorldView.WarmAmbient`. Must be set before the sprite is first drawn.</summary>
    public bool IsWarm { get; set; }

    /// <summary>See `WorldMesh.IsMoonlit`. Must be set before the sprite is first drawn.</summary>
    public bool IsMoonlit { get; set; }

    /// <summary>Colour by which the sprite is also multiplied at night, to the degree of `WorldView.Night`.</summary>
    public Color ByNight
    {
        get => _byNight;
        set => Repaint(ref _byNight, value);
    }

    /// <summary>
    /// Whether the sprite is lighter than the land at night and has a thin moonlit rim, as for objects that the player looks for. Must be
    /// set before the sprite is first drawn.
    /// </summary>
    public bool StandsOut { get; set; }

    /// <summary>
    /// Whether the sprite adds its light to what lies below, to the degree of `WorldView.Glow`: lamps, fires, windows at night.
    /// </summary>
    public bool Glows
    {
        get => _glows;
        set => Repaint(ref _glows, value);
    }

    /// <summary>
    /// Fraction of the colour that is lost towards the sprite's top, from 0 to 1. Above 0, a sprite that `Glows` adds no light, but covers
    /// what it is drawn over: it shows a drawing as it is lit from below.
    /// </summary>
    public float FadesUp
    {
        get => _fadesUp;
        set => Repaint(ref _fadesUp, value);
    }

    /// <summary>Fraction of the colour that is lost towards the sprite's right edge, from 0 to 1; below 0, towards its left edge.</summary>
    public float FadesAside
    {
        get => _fadesAside;
        set => Repaint(ref _fadesAside, value);
    }

    /// <summary>
    /// Whether the windows in the drawing shine, to the degree of `WorldView.Glow`. At night the leaves also turn a deep green,
    /// and moonlight rims the drawing.
    /// </summary>
    public bool HasPanes
    {
        get => _hasPanes;
        set => Repaint(ref _hasPanes, value);
    }

    /// <summary>Drawn in greys.</summary>
    public bool Grey
    {
        get => _grey;
        set => Repaint(ref _grey, value);
    }

    /// <summary>Fraction of the sprite that has dissolved, from 0 to 1.</summary>
    public float Dissolve
    {
        get => _dissolve;
        set => Repaint(ref _dissolve, Math.Clamp(value, 0, 1));
    }

    /// <summary>
    /// Colour that replaces magenta (#ff00ff, darker where the drawing is darker), for banners and roofs in the colour of their owner's
    /// side. Null leaves the drawing as it is.
    /// </summary>
    public Color? Banner
    {
        get => _banner;
        set => Repaint(ref _banner, value);
    }

    /// <summary>Fraction of the height, from below, that is built, from 0 to 1. The rest shows as a pale plan.</summary>
    public float Progress
    {
        get => _progress;
        set => Repaint(ref _progress, Math.Clamp(value, 0, 1));
    }

    /// <summary>
    /// Fraction of the height, from below, that is under water, from 0 to 1. The rest is moved down to the sprite's foot.
    /// </summary>
    public float Sunk
    {
        get => _sunk;
        set => Reshape(ref _sunk, Math.Clamp(value, 0, 1));
    }

    /// <summary>
    /// Upper edge of a wall that hides the sprite's lower part: X is its height above the pivot in units, Y how much it rises for each unit
    /// to the right. Zero for no wall.
    /// </summary>
    public Vector2 Parapet
    {
        get => _parapet;
        set => Reshape(ref _parapet, value);
    }

    /// <summary>Colour of a line around the drawing's solid parts, by day and night; transparent for none.</summary>
    public Color Outline { get; set; }

    private Vector2 Scale
    {
        get
        {
            var points = _sprite!.Size;
            if (_size is { X: 0, Y: 0 } || points.X <= 0 || points.Y <= 0)
                return new Vector2(1 / PointsToUnit);
            var scale = _size / points;
            return new Vector2(_size.X == 0 ? scale.Y : scale.X, _size.Y == 0 ? scale.X : scale.Y);
        }
    }

    protected override (Vector3 Min, Vector3 Max) Measure()
    {
        ref readonly var toWorld = ref Owner.ToWorld;
        if (_sprite is null)
        {
            _corner = _right = _up = default;
            return (toWorld.Translation, toWorld.Translation);
        }
        _uv = FindUv(_sprite);
        var scale = Scale;
        var drawn = _sprite.Drawn;
        var min = (drawn.Min - _sprite.Pivot * _sprite.Size) * scale;
        var size = drawn.Size * scale * new Vector2(1, 1 - _sunk);
        if (_mirror)
            (min.X, size.X) = (-min.X, -size.X);
        _hidden = _parapet == default ? default : new Vector2(HiddenAt(min.X), HiddenAt(min.X + size.X));
        _corner = Vector3.Transform(new Vector3(min, 0), toWorld);
        _right = Vector3.TransformNormal(new Vector3(size.X, 0, 0), toWorld);
        _up = Vector3.TransformNormal(new Vector3(0, size.Y, 0), toWorld);
        var (b, c, d) = (_corner + _right, _corner + _up, _corner + _right + _up);
        return (Vector3.Min(Vector3.Min(_corner, b), Vector3.Min(c, d)), Vector3.Max(Vector3.Max(_corner, b), Vector3.Max(c, d)));

        // Returns the fraction of the sprite's height that the wall hides at `x`.
        float HiddenAt(float x) => Math.Clamp((_parapet.X + _parapet.Y * x - min.Y) / size.Y, 0, 1);
    }

    private Area FindUv(Sprite sprite)
    {
        var uv = sprite.Uv;
        return uv with { Height = uv.Height * (1 - _sunk) };
    }

    // Empty corners that can be cut off. They are known for the whole drawing only, not for a sunk one.
    private Vector4 Air => _sunk > 0 ? default : _sprite!.Air;

    private Color LightOn(WorldView view)
    {
        var light = IsWarm ? view.WarmAmbient : view.Ambient;
        return (light * Color.Mix(Color.White, StandsOut ? StandOutLight : ByNight, view.Night)).WithAlpha(1);
    }

    protected internal override void Draw(DrawList list, in ClipSpace space)
    {
        if (_sprite is null || _color.A <= 0 || _dissolve >= 1)
            return;
        var view = WorldView.Current;
        if (Lit != view.Light)
        {
            Lit = view.Light;
            // A colour whose alpha is 0 is added to what lies below.
            _packed = _glows
                ? _color.WithAlpha(_color.A * view.Glow).Packed & (_fadesUp > 0 ? uint.MaxValue : 0xFFFFFF)
                : (_isLit ? _color * LightOn(view) : _color).Packed;
            if (IsMoonlit)
                _packed = WorldMesh.Shine(uint.MaxValue, _packed, view.Night);
        }
        if (_packed == 0)
            return;
        var corner = space.Point(_corner);
        var right = space.Way(_right);
        var up = space.Way(_up);
        if (Outline.A > 0)
            DrawOutline(list, corner, right, up);
        else if (_hasPanes && !_glows && view.Night > 0 && _dissolve == 0)
        {
            if (DrawWithRim(list, corner, right, up))
                return;
            DrawRim(list, corner, right, up, MoonRimShift, MoonRimColor);
        }
        else if (StandsOut && view.Night > 0)
            DrawRim(list, corner, right, up, RimShift, RimColor);
        if (_banner is { } banner)
            corner.Z = DrawList.Banner(banner);
        if (_progress >= 1)
        {
            Quad(list, corner, right, up, _uv, _packed);
            return;
        }
        var there = _uv.Height * _progress;
        if (_progress > 0)
            Quad(list, corner, right, up * _progress, _uv with { Y = _uv.Top - there, Height = there }, _packed);
        var rest = _uv with { Height = _uv.Height - there };
        Upright.Draw(
            list,
            _sprite.Texture,
            corner + up * _progress,
            right,
            up * (1 - _progress),
            rest,
            (_color * UnbuiltColor).Packed,
            DrawEffect.Grey
        );
    }

    // Draws the sprite and its moonlit rim at once, on a rectangle with room for both; see `draw.frag`. Only a graphics card can do so.
    // False when the two must be drawn one after the other.
    private bool DrawWithRim(DrawList list, Vector4 corner, Vector4 right, Vector4 up)
    {
        var isPlain = _progress >= 1 && !_grey && _fadesUp == 0 && _fadesAside == 0 && _hidden == default;
        if (!isPlain || Runtime.Current.Host.IsSoftware)
            return false;
        // The rim's width, as fractions of the drawing's width and height.
        var aside = MathF.Abs(MoonRimShift.X * 2 * corner.W * list.Size.Y / list.Size.X / right.X);
        var above = MoonRimShift.Y * 2 * corner.W / up.Y;
        if (!(above > 0 && above * _sprite!.Pixels.Height < EmptyMarginPixels && aside * _sprite.Pixels.Width < EmptyMarginPixels))
            return false;
        corner -= right * aside;
        corner.Z = _banner is { } banner ? DrawList.Banner(banner) : 0;
        var uv = new Area(_uv.X - _uv.Width * aside, _uv.Y - _uv.Height * above, _uv.Width * (1 + 2 * aside), _uv.Height * (1 + above));
        (right, up) = (right * (1 + 2 * aside), up * (1 + above));
        var air = Air / (1 + MathF.Max(2 * aside, above));
        Upright.Draw(list, _sprite.Texture, corner, right, up, uv, _packed, DrawEffect.MoonlitPanes, WorldView.Current.Glow, air);
        return true;
    }

    // Draws the silhouette, shifted a little towards the moon. The sprite then covers all of it but a pale line along the upper edges.
    private void DrawRim(DrawList list, Vector4 corner, Vector4 right, Vector4 up, Vector2 shift, Color light)
    {
        var reach = shift * 2 * corner.W * list.Size.Y / list.Size;
        var color = light.WithAlpha(light.A * WorldView.Current.Night * _color.A);
        corner += new Vector4(reach, 0, 0);
        if (_hidden == default)
            Upright.Draw(list, _sprite!.Texture, corner, right, up, _uv, color.Packed, DrawEffect.Silhouette, air: Air);
        else
            DrawByCorners(list, corner, right, up, color.Packed, DrawEffect.Silhouette, 0);
    }

    // Draws the silhouette several times, shifted a little to every side. The sprite then covers all but the outline.
    private void DrawOutline(DrawList list, Vector4 corner, Vector4 right, Vector4 up)
    {
        var reach = new Vector2(2 * corner.W * OutlineWidth * list.Size.Y) / list.Size;
        for (var i = 0; i < OutlineCopies; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / OutlineCopies);
            var moved = corner + new Vector4(cos * reach.X, sin * reach.Y, 0, 0);
            Upright.Draw(list, _sprite!.Texture, moved, right, up, _uv, Outline.Packed, DrawEffect.Silhouette, air: Air);
        }
    }

    private void Quad(DrawList list, Vector4 corner, Vector4 right, Vector4 up, Area uv, uint color)
    {
        var glow = _hasPanes ? WorldView.Current.Glow : 0;
        var effect = glow > 0 ? DrawEffect.Panes : DrawEffect.None;
        if (_dissolve > 0)
            effect = DrawEffect.Dissolve;
        else if (_grey)
            effect = DrawEffect.Grey;
        var amount = _dissolve > 0 ? _dissolve : glow;
        if (_fadesUp > 0 || _fadesAside != 0 || _hidden != default)
        {
            DrawByCorners(list, corner, right, up, color, effect, amount);
            return;
        }
        var pixels = MathF.Abs(right.X * up.Y) / (corner.W * corner.W) * list.Size.X * list.Size.Y / 4;
        var minCutPixels = Runtime.Current.Host.IsSoftware ? MinCutPixels : MinCutPixelsOnCard;
        var air = _progress >= 1 && pixels > minCutPixels ? Air : default;
        Upright.Draw(list, _sprite!.Texture, corner, right, up, uv, color, effect, amount, air);
    }

    // Draws a sprite that fades to a side or stands behind a wall, which needs a colour and a height for each corner.
    private void DrawByCorners(DrawList list, Vector4 corner, Vector4 right, Vector4 up, uint color, DrawEffect effect, float amount)
    {
        var vertices = list.Add(_sprite!.Texture, 4, CornerIndices, effect, amount);
        for (var i = 0; i < vertices.Length; i++)
        {
            var x = i < 2 ? 0 : 1;
            var y = i is 1 or 2 ? 1 : _hidden[x];
            vertices[i].Position = corner + right * x + up * y;
            vertices[i].Uv = new Vector2(_uv.X + _uv.Width * x, _uv.Top - _uv.Height * y);
            var aside = _fadesAside > 0 ? _fadesAside * x : -_fadesAside * (1 - x);
            vertices[i].Color = Color.Dimmed(color, (1 - _fadesUp * y) * (1 - aside));
        }
    }
}
