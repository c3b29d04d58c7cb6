using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>What is seen of a building or decoration. Its object stands in the middle of the ground that it takes.</summary>
public sealed class BuildingVisual : Component, IPooled
{
    // Of the drawing, whose upper corners are mostly air.
    private const float TouchedWidth = 0.75f;
    private const float TouchedHeight = 0.85f;

    // Where the light falls, and for what footprint it is drawn.
    private const float LightAhead = 0.5f;
    private const float LightCells = 3;

    // Above everything that stands in the city while it is dragged, and below the fog.
    private const int OrderOnTop = 60;

    private const float BeatSeconds = 0.55f;
    private const float BounceSeconds = 0.9f;
    private const float PressSeconds = 0.07f;
    private const float ReleaseSeconds = 0.28f;
    private const float NodSeconds = 0.4f;

    private static readonly Vector3 Ducked = new(1.12f, 0.78f, 1);
    private static readonly Vector3 Pressed = new(0.96f, 0.93f, 1);
    private static readonly Vector3 Nodding = new(1.05f, 0.88f, 1);

    private static readonly Color FitsColor = Color.Parse("#d8ffa0");
    private static readonly Color TakenColor = Color.Parse("#ff9c8c");
    private static readonly Color DimmedColor = Color.Parse("#c4c9d4");
    private static readonly Color CharredColor = Color.Parse("#806860");
    private static readonly Color GlowColor = Color.Parse("#fff078");

    private readonly TweenSlot _beat = new(),
        _bounce = new();
    private readonly AssetSlot<Sprite> _bodySprite = new(),
        _farSprite = new();
    private float _farView,
        _farWidth,
        _solidity = 1;
    private bool _isDimmed;
    private int _order,
        _size;

    /// <summary>How much wider and higher than drawn it stands: the camera's slant would make it squat.</summary>
    private Vector2 _stature = Vector2.One;
    private Vector3 _bodyScale = Vector3.One;

    /// <summary>What the camera's distance and other buildings can hide.</summary>
    [Required]
    private SceneObject _view = null!;

    [Required]
    private WorldSprite _body = null!;

    [Required]
    private WorldSprite _ring = null!;

    /// <summary>By night, before its door.</summary>
    [Required]
    private WorldSprite _light = null!;

    /// <summary>The drawing once more, as light that falls on it by night; only temples have it.</summary>
    private WorldSprite? _floodlight;

    /// <summary>The whole city as the map shows it; only temples have one.</summary>
    private WorldSprite? _far,
        _farLights,
        _farFlag;

    /// <summary>What is there only during some work: smoke, soldiers.</summary>
    private Map<EBuildingWork, SceneObject> _works = [];

    private Windmill? _sails;
    private TempleTrim? _trim;

    /// <summary>Stays on the top of whatever is drawn.</summary>
    private SceneObject? _roof;

    [Required]
    private WorldGroup _group = null!;

    [Required]
    public BuildingEvent Touch { get; private set; } = null!;

    public SceneObject View => _view;

    /// <summary>Where things above the roof belong, in units over the ground's middle.</summary>
    public float Height =>
        _body.Sprite is { } sprite ? (sprite.Drawn.Top - sprite.Pivot.Y * sprite.Size.Y) * _bodyScale.Y / WorldSprite.PointsToUnit : 1;

    /// <summary>There is something of it to be seen already.</summary>
    public bool IsShown => _body.Sprite is { IsThere: true };

    /// <summary>
    /// Draws a sprite over a square of that many cells. What lies flat on the ground has an order below that of all that stands.
    /// </summary>
    public void Show(string? address, int size, int order = 0)
    {
        if (_order != order)
            _group.SortingOrder = _order = order;
        _body.Sprite = _bodySprite.Get(address is null ? null : _sails?.Fit(address) ?? address, Life);
        _floodlight?.Sprite = _body.Sprite;
        _size = size;
        _bounce.Kill();
        var stands = order == 0;
        _bodyScale = stands ? new Vector3(_stature, 1) : Vector3.One;
        _body.Owner.LocalScale = _bodyScale;
        _body.HasPanes = stands;
        if (address is not null)
            _trim?.Fit(address, Height / _stature.Y * WorldSprite.PointsToUnit);
        // Roads keep their own colour by night, as the city's streets do.
        _body.IsWarm = !stands;
        _ring.Owner.LocalScale = new Vector3(size, size, 1);
        ShapeTouch();
        if (_roof is not null)
            _roof.LocalPosition = new Vector3(0, Height, 0);
        // Of the ground's half depth towards the front.
        _light.Owner.LocalPosition = new Vector3(0, -LightAhead * size / 4f, 0);
        _light.Owner.LocalScale = new Vector3(size / LightCells, size / LightCells, 1);
    }

    /// <summary>Its own outline takes touches.</summary>
    public void ShapeTouch()
    {
        var (right, up) = (_size / 2f, _size / 4f);
        var top = Math.Max(Height * TouchedHeight, up);
        Touch.SetShape([
            new(0, -up),
            new(right, 0),
            new(right * TouchedWidth, Math.Max(top - up, up / 2)),
            new(0, top),
            new(-right * TouchedWidth, Math.Max(top - up, up / 2)),
            new(-right, 0),
        ]);
    }

    /// <summary>The picture that takes this one's place far out, as wide as `width` cells whatever size the building has there.</summary>
    public void ShowFar(string? address, float width, Color banner, Vector3 flagPlace)
    {
        if (_far is null)
            return;
        _far.Sprite = _farSprite.Get(address, Life);
        _farWidth = width;
        _farFlag?.Owner.LocalPosition = flagPlace;
        RecolorFar(banner);
    }

    /// <summary>The city's side may change while it is seen.</summary>
    public void RecolorFar(Color banner)
    {
        _far?.Banner = banner;
        _farFlag?.Banner = banner;
        _trim?.Banner = banner;
    }

    /// <summary>The city's picture could be drawn now.</summary>
    public bool IsFarThere => _far?.Sprite is null or { IsThere: true };

    /// <summary>The city's picture may be drawn soon.</summary>
    public void ExpectFar() => Assets.Expect(_far?.Sprite);

    /// <summary>From 0, the building itself, to 1, the city's picture. `scale` is the size that the building has by now.</summary>
    public void SetFarView(float share, float scale)
    {
        _farView = share;
        if (_far is null)
            return;
        FadeFar();
        _far.Owner.Active = share > 0;
        _far.Owner.LocalScale = new Vector3(new Vector2(_farWidth / City.PictureWidth / Math.Max(scale, 0.01f)), 1);
        _view.Active = share < 1;
        _group.SortingOrder = share > 0 ? 1 : _order;
    }

    public void SetOnTop(bool isOnTop)
    {
        var usual = _farView > 0 ? 1 : _order;
        _group.SortingOrder = isOnTop ? OrderOnTop : usual;
    }

    /// <summary>While it is dragged: green where it can stand, red where not.</summary>
    public void SetFits(bool fits)
    {
        _beat.Kill();
        _ring.Owner.Active = false;
        // Where it fits it takes its true place among the others.
        SetOnTop(!fits);
        _body.Outline = fits ? FitsColor : TakenColor;
        _body.Color = (fits ? Color.White : TakenColor).WithAlpha(_body.Alpha);
    }

    /// <summary>A bright line around it, and a ring at its foot.</summary>
    public void SetSelected(bool isSelected)
    {
        _beat.Kill();
        Tint();
        _body.Outline = default;
        _ring.Owner.Active = isSelected;
        if (!isSelected || !VillageResource.TryGetInstance(out var look))
            return;
        _body.Outline = GlowColor;
        _beat.Start(() =>
            Tween
                .Tint(Shown, () => _body.Outline, color => _body.Outline = color, look.SelectColor, BeatSeconds)
                .Ease(Ease.InOutSine)
                .Repeat(0, back: true)
        );
    }

    /// <summary>It steps back while another building is selected.</summary>
    public void SetDimmed(bool isDimmed)
    {
        _isDimmed = isDimmed;
        Tint();
    }

    /// <summary>It is black from a fire, which still burns.</summary>
    public bool IsCharred { get; private set; }

    public void SetCharred(bool isCharred)
    {
        IsCharred = isCharred;
        Tint();
    }

    private void Tint()
    {
        var soot = IsCharred ? CharredColor : Color.White;
        _body.Color = (_isDimmed ? soot * DimmedColor : soot).WithAlpha(_body.Alpha);
    }

    public void OnReused() { }

    public void OnReturn()
    {
        _isDimmed = IsCharred = false;
        Solidity = 1;
        Tint();
    }

    /// <summary>It gives way under a finger, and springs back. What lies flat stays.</summary>
    public void Press(bool isDown)
    {
        if (_order != 0)
            return;
        _bounce.Start(() =>
            isDown
                ? _body.Owner.ScaleTo(Pressed * _bodyScale, PressSeconds).Ease(Ease.OutQuad)
                : _body.Owner.ScaleTo(_bodyScale, ReleaseSeconds).Ease(Ease.OutBack)
        );
    }

    /// <summary>It has understood: work begins, or its goods are on their way.</summary>
    public void Nod()
    {
        _bounce.Kill();
        _body.Owner.LocalScale = Nodding * _bodyScale;
        _bounce.Start(() => _body.Owner.ScaleTo(_bodyScale, NodSeconds).Ease(Ease.OutBack));
    }

    /// <summary>It ducks and springs up: its work is done.</summary>
    public void Bounce()
    {
        _bounce.Kill();
        _body.Owner.LocalScale = Ducked * _bodyScale;
        _bounce.Start(() => _body.Owner.ScaleTo(_bodyScale, BounceSeconds).Ease(Ease.OutElastic));
    }

    /// <summary>Null while nobody can work here: it is being built, or dragged.</summary>
    public void SetWork(EBuildingWork? work)
    {
        foreach (var (state, things) in _works)
            things.Active = state == work;
    }

    /// <summary>Below 1, what stands behind it can be seen.</summary>
    public float Solidity
    {
        get => _solidity;
        set
        {
            _body.Alpha = _solidity = value;
            FadeFar();
        }
    }

    private void FadeFar()
    {
        if (_far is not null)
            _far.Alpha = _farView * _solidity;
        if (_farFlag is not null)
            _farFlag.Alpha = _farView * _solidity;
        if (_farLights is not null)
            _farLights.Alpha = _farView;
    }

    /// <summary>From 0 to 1, as the city that leaves is eaten away.</summary>
    public void SetDissolve(float dissolve)
    {
        _body.Dissolve = dissolve;
        if (_far is not null)
            _far.Dissolve = dissolve;
        if (_farFlag is not null)
            _farFlag.Dissolve = dissolve;
    }
}
