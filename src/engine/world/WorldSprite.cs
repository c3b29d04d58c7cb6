using System.Numerics;

namespace Engine;

/// <summary>A sprite in its object's x-y plane.</summary>
public sealed class WorldSprite : WorldDrawn, IShowsSprite
{
    /// <summary>Points of a drawing that make a unit of the world where no size is given: a cell of the isometric drawings.</summary>
    public const float PointsToUnit = 64;

    // In parts of the screen's height.
    private const float OutlineWidth = 0.0065f;
    private const int OutlineCopies = 8;

    // From this many pixels on, leaving out the empty corners saves more than their triangles cost.
    private const float WorthCutting = 3000;
    private const float WorthCuttingOnCard = 300;

    private static readonly int[] CornerIndices = [0, 1, 2, 0, 2, 3];
    private static readonly Vector2 MoonRim = new(-0.0006f, 0.0022f);
    private static readonly Color Moonlight = new(0.56f, 0.74f, 0.94f, 0.6f);

    // Beyond so many pixels around a drawing its page may show the next one.
    private const float ClearPixels = 8;

    // Of who stands out by night: how much lighter he is than the light says, and the line on his moonlit side, in parts of the screen's height.
    internal static readonly Color Torches = new(1.69f, 1.74f, 1.96f);
    private static readonly Vector2 Rim = new(-0.0011f, 0.0011f);
    private static readonly Color RimLight = Color.Parse("#9fb8e8");
    private static readonly Color Ghost = new(0.85f, 0.9f, 1, 0.35f);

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
            // The pictures of a flip-book mostly fill the same place.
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

    /// <summary>The whole sprite in units of the world; 0 follows from the other number, or from the drawing.</summary>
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

    /// <summary>Left and right change places.</summary>
    public bool Mirror
    {
        get => _mirror;
        set => Reshape(ref _mirror, value);
    }

    /// <summary>The hour's light falls on it.</summary>
    public bool IsLit
    {
        get => _isLit;
        set => Repaint(ref _isLit, value);
    }

    /// <summary>Lit by `WorldView.WarmAmbient`. To be set before it is first drawn.</summary>
    public bool IsWarm { get; set; }

    /// <summary>As for a `WorldMesh`. To be set before it is first drawn.</summary>
    public bool IsMoonlit { get; set; }

    /// <summary>Its colour is multiplied by this too, as much as `WorldView.Night` says.</summary>
    public Color ByNight
    {
        get => _byNight;
        set => Repaint(ref _byNight, value);
    }

    /// <summary>
    /// By night it is lighter than the land, with a thin line of moonlight, as much as `WorldView.Night` says: whom the player looks for. To be set
    /// before it is first drawn.
    /// </summary>
    public bool StandsOut { get; set; }

    /// <summary>Adds its own light to what lies below, as much as `WorldView.Glow` says: lamps, fires, windows at night.</summary>
    public bool Glows
    {
        get => _glows;
        set => Repaint(ref _glows, value);
    }

    /// <summary>
    /// Above 0, what glows is light that falls on a drawing from below: it covers the drawing at its foot, and so much of that is lost
    /// towards its top.
    /// </summary>
    public float FadesUp
    {
        get => _fadesUp;
        set => Repaint(ref _fadesUp, value);
    }

    /// <summary>So much of it is lost towards its right edge, or below 0 towards its left one.</summary>
    public float FadesAside
    {
        get => _fadesAside;
        set => Repaint(ref _fadesAside, value);
    }

    /// <summary>Its windows shine, its leaves turn blue and the moon rims it, as much as `WorldView.Glow` says.</summary>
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

    /// <summary>Eaten away, from 0 to 1.</summary>
    public float Dissolve
    {
        get => _dissolve;
        set => Repaint(ref _dissolve, Math.Clamp(value, 0, 1));
    }

    /// <summary>
    /// Takes the place of magenta (#ff00ff, darker where the drawing is darker): banners and roofs in the colour of their owner's side.
    /// Null leaves the drawing as it is.
    /// </summary>
    public Color? Banner
    {
        get => _banner;
        set => Repaint(ref _banner, value);
    }

    /// <summary>The share of its height, from below, that is there; the rest shows as a pale plan.</summary>
    public float Progress
    {
        get => _progress;
        set => Repaint(ref _progress, Math.Clamp(value, 0, 1));
    }

    /// <summary>The share of its height, from below, that is under water: the rest stands where its foot would.</summary>
    public float Sunk
    {
        get => _sunk;
        set => Reshape(ref _sunk, Math.Clamp(value, 0, 1));
    }

    /// <summary>
    /// It stands behind a wall, whose edge hides what lies below: how high the edge is above the pivot, in units, and how much it rises a unit
    /// to the right. Zeros are no wall.
    /// </summary>
    public Vector2 Parapet
    {
        get => _parapet;
        set => Reshape(ref _parapet, value);
    }

    /// <summary>A line around what is solid in the drawing, whatever the hour; transparent for none.</summary>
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

        // The share of its height that the wall hides there.
        float HiddenAt(float x) => Math.Clamp((_parapet.X + _parapet.Y * x - min.Y) / size.Y, 0, 1);
    }

    private Area FindUv(Sprite sprite)
    {
        var uv = sprite.Uv;
        return uv with { Height = uv.Height * (1 - _sunk) };
    }

    // Its empty corners are those of the whole drawing.
    private Vector4 Air => _sunk > 0 ? default : _sprite!.Air;

    private Color LightOn(WorldView view)
    {
        var light = IsWarm ? view.WarmAmbient : view.Ambient;
        return (light * Color.Mix(Color.White, StandsOut ? Torches : ByNight, view.Night)).WithAlpha(1);
    }

    protected internal override void Draw(DrawList list, in ClipSpace space)
    {
        if (_sprite is null || _color.A <= 0 || _dissolve >= 1)
            return;
        var view = WorldView.Current;
        if (Lit != view.Light)
        {
            Lit = view.Light;
            // Without a part of its own to cover anything, a colour is added.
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
            DrawRim(list, corner, right, up, MoonRim, Moonlight);
        }
        else if (StandsOut && view.Night > 0)
            DrawRim(list, corner, right, up, Rim, RimLight);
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
            (_color * Ghost).Packed,
            DrawEffect.Grey
        );
    }

    // A graphics card paints a drawing and its moonlit rim at once, as `draw.frag` says, on a rectangle that has room for both. False where they
    // have to be painted one after the other.
    private bool DrawWithRim(DrawList list, Vector4 corner, Vector4 right, Vector4 up)
    {
        var isPlain = _progress >= 1 && !_grey && _fadesUp == 0 && _fadesAside == 0 && _hidden == default;
        if (!isPlain || Runtime.Current.Host.IsSoftware)
            return false;
        // In parts of the drawing's width and height.
        var aside = MathF.Abs(MoonRim.X * 2 * corner.W * list.Size.Y / list.Size.X / right.X);
        var above = MoonRim.Y * 2 * corner.W / up.Y;
        if (!(above > 0 && above * _sprite!.Pixels.Height < ClearPixels && aside * _sprite.Pixels.Width < ClearPixels))
            return false;
        corner -= right * aside;
        corner.Z = _banner is { } banner ? DrawList.Banner(banner) : 0;
        var uv = new Area(_uv.X - _uv.Width * aside, _uv.Y - _uv.Height * above, _uv.Width * (1 + 2 * aside), _uv.Height * (1 + above));
        (right, up) = (right * (1 + 2 * aside), up * (1 + above));
        var air = Air / (1 + MathF.Max(2 * aside, above));
        Upright.Draw(list, _sprite.Texture, corner, right, up, uv, _packed, DrawEffect.MoonlitPanes, WorldView.Current.Glow, air);
        return true;
    }

    // The silhouette, moved a little towards the moon: a pale line stays along the upper edges.
    private void DrawRim(DrawList list, Vector4 corner, Vector4 right, Vector4 up, Vector2 shift, Color light)
    {
        var reach = shift * 2 * corner.W * list.Size.Y / list.Size;
        var color = light.WithAlpha(light.A * WorldView.Current.Night * _color.A);
        corner += new Vector4(reach, 0, 0);
        if (_hidden == default)
            Upright.Draw(list, _sprite!.Texture, corner, right, up, _uv, color.Packed, DrawEffect.Silhouette, air: Air);
        else
            ByCorners(list, corner, right, up, color.Packed, DrawEffect.Silhouette, 0);
    }

    // The silhouette, moved a little to every side.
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
            ByCorners(list, corner, right, up, color, effect, amount);
            return;
        }
        var pixels = MathF.Abs(right.X * up.Y) / (corner.W * corner.W) * list.Size.X * list.Size.Y / 4;
        var worthCutting = Runtime.Current.Host.IsSoftware ? WorthCutting : WorthCuttingOnCard;
        var air = _progress >= 1 && pixels > worthCutting ? Air : default;
        Upright.Draw(list, _sprite!.Texture, corner, right, up, uv, color, effect, amount, air);
    }

    // What fades to a side, or stands behind a wall.
    private void ByCorners(DrawList list, Vector4 corner, Vector4 right, Vector4 up, uint color, DrawEffect effect, float amount)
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
