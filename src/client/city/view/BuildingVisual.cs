using System.Numerics;

namespace Verdanth;

/// <summary>
/// The drawing of a building or decoration, with its lights, its outline and the signs of work. Its position is the middle of the cells
/// below the building.
/// </summary>
public sealed class BuildingVisual : Component, IPooled
{
    // Fraction of the drawing's width and height that takes touches at the top, since the upper corners are mostly empty.
    private const float TouchedWidth = 0.75f;
    private const float TouchedHeight = 0.85f;

    // How far in front of the ground's middle the light at the door lies, as a fraction of the way to the front corner.
    private const float LightForward = 0.5f;

    // Cells along the side of a building whose light before the door has scale 1.
    private const float LightBuildingSize = 3;

    // Sorting order of a dragged building: above everything that stands in the city, below the fog.
    private const int DraggedOrder = 60;

    private const float PulseSeconds = 0.55f;
    private const float BounceSeconds = 0.9f;
    private const float PressSeconds = 0.07f;
    private const float ReleaseSeconds = 0.28f;
    private const float NodSeconds = 0.4f;

    // The time in which a building brightens once no other one is selected. A window that opens just then darkens the city anew.
    private const float BrightenSeconds = 0.25f;

    private static readonly Vector3 DuckedScale = new(1.12f, 0.78f, 1);
    private static readonly Vector3 PressedScale = new(0.96f, 0.93f, 1);
    private static readonly Vector3 NoddingScale = new(1.05f, 0.88f, 1);

    private static readonly Color FitsColor = Color.Parse("#d8ffa0");
    private static readonly Color TakenColor = Color.Parse("#ff9c8c");
    private static readonly Color DimmedColor = Color.Parse("#c4c9d4");
    private static readonly Color CharredColor = Color.Parse("#806860");
    private static readonly Color GlowColor = Color.Parse("#fff078");

    private readonly TweenSlot _pulse = new(),
        _bounce = new(),
        _brightening = new(),
        _sooting = new();
    private readonly AssetSlot<Sprite> _bodySprite = new(),
        _farSprite = new();
    private float _farView,
        _farWidth,
        _solidity = 1;

    // How dark the building is while another one is selected, from 0 to 1.
    private float _dimness;

    // How black the building is after a fire, from 0 to 1.
    private float _soot;

    private int _order,
        _size;

    // Scale of the drawing's width and height. It makes up for the camera's slant, which would make buildings look squat.
    private Vector2 _stature = Vector2.One;
    private Vector3 _bodyScale = Vector3.One;

    // Parent of the drawing. It is hidden while a new building is built, and when the camera is far away.
    [Required]
    private SceneObject _view;

    [Required]
    private WorldSprite _body;

    [Required]
    private WorldSprite _ring;

    // The light on the ground in front of the door, at night.
    [Required]
    private WorldSprite _light;

    // A copy of the drawing that lights it from below at night; only temples have one.
    private WorldSprite? _floodlight;

    // The map's picture of the whole city, with its lights and its flag; only temples have them.
    private WorldSprite? _far,
        _farLights,
        _farFlag;

    // What is shown only during some kind of work, such as smoke or soldiers.
    private Map<EBuildingWork, SceneObject> _works = [];

    private Windmill? _sails;
    private TempleTrim? _trim;

    // Parent of what belongs on the roof. It is moved to the top of the current drawing.
    private SceneObject? _roof;

    [Required]
    private WorldGroup _group;

    [Required]
    public BuildingEvent Touch { get; private set; }

    public SceneObject View => _view;

    /// <summary>
    /// Height of the drawing's top above the middle of the ground, in map units. What hangs over the roof is placed there.
    /// </summary>
    public float Height =>
        _body.Sprite is { } sprite ? (sprite.Drawn.Top - sprite.Pivot.Y * sprite.Size.Y) * _bodyScale.Y / WorldSprite.PointsToUnit : 1;

    /// <summary>Whether the drawing is loaded and can be seen.</summary>
    public bool IsShown => _body.Sprite is { IsThere: true };

    /// <summary>
    /// Draws a sprite over a square of `size` cells. `order` is 0 for what stands, and lower for what lies flat on the ground, such as
    /// roads.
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
        // What does not stand is a road: it keeps its colour at night, as the city's own streets do.
        _body.IsWarm = !stands;
        _ring.Owner.LocalScale = new Vector3(size, size, 1);
        ShapeTouch();
        if (_roof is not null)
            _roof.LocalPosition = new Vector3(0, Height, 0);
        _light.Owner.LocalPosition = new Vector3(0, -LightForward * size / 4f, 0);
        _light.Owner.LocalScale = new Vector3(size / LightBuildingSize, size / LightBuildingSize, 1);
    }

    /// <summary>Sets the area that takes touches to the outline of the drawing.</summary>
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

    /// <summary>
    /// Sets the map's picture of the city, which replaces the temple when the camera is far away. It is drawn `width` cells wide, however
    /// large the temple is by then.
    /// </summary>
    public void ShowFar(string? address, float width, Color banner, Vector3 flagPlace)
    {
        if (_far is null)
            return;
        _far.Sprite = _farSprite.Get(address, Life);
        _farWidth = width;
        _farFlag?.Owner.LocalPosition = flagPlace;
        RecolorFar(banner);
    }

    /// <summary>Changes the colour of the flags, since the relationship to the city's owner may change while the city is in view.</summary>
    public void RecolorFar(Color banner)
    {
        _far?.Banner = banner;
        _farFlag?.Banner = banner;
        _trim?.Banner = banner;
    }

    /// <summary>Whether the city's picture is loaded, or there is none.</summary>
    public bool IsFarThere => _far?.Sprite is null or { IsThere: true };

    /// <summary>Loads the map's picture of the city, which may soon be drawn.</summary>
    public void ExpectFar() => Assets.Expect(_far?.Sprite);

    /// <summary>
    /// Fades from the building (`share` 0) to the city's picture (`share` 1). The picture's size is divided by `scale`, or it would grow
    /// with the building.
    /// </summary>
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
        _group.SortingOrder = isOnTop ? DraggedOrder : usual;
    }

    /// <summary>Marks a dragged building: with a green outline where it can stand, and red all over where it cannot.</summary>
    public void SetFits(bool fits)
    {
        _pulse.Kill();
        _brightening.Complete();
        _sooting.Complete();
        _ring.Owner.Active = false;
        // Where the building fits, it is sorted among the others as if it stood there.
        SetOnTop(!fits);
        _body.Outline = fits ? FitsColor : TakenColor;
        _body.Color = (fits ? Color.White : TakenColor).WithAlpha(_body.Alpha);
    }

    /// <summary>Shows or hides the bright outline and the ring on the ground that mark the selected building.</summary>
    public void SetSelected(bool isSelected)
    {
        _pulse.Kill();
        Tint();
        _body.Outline = default;
        _ring.Owner.Active = isSelected;
        if (!isSelected || !VillageResource.TryGetInstance(out var look))
            return;
        _body.Outline = GlowColor;
        _pulse.Start(() =>
            Tween
                .Tint(Shown, () => _body.Outline, color => _body.Outline = color, look.SelectColor, PulseSeconds)
                .Ease(Ease.InOutSine)
                .Repeat(0, back: true)
        );
    }

    /// <summary>Darkens the building at once while another one is selected, and lets it brighten little by little afterwards.</summary>
    public void SetDimmed(bool isDimmed)
    {
        _brightening.Kill();
        if (isDimmed)
            Dim(1);
        else if (_dimness > 0)
            _brightening.Start(() => Tween.Float(Use, () => _dimness, Dim, 0, BrightenSeconds).Ease(Ease.InQuad));
    }

    private void Dim(float dimness)
    {
        _dimness = dimness;
        Tint();
    }

    /// <summary>Whether the building is blackened by a fire that still burns.</summary>
    public bool IsCharred { get; private set; }

    /// <summary>Blackens the building, or cleans it; with `fades` little by little.</summary>
    public void SetCharred(bool isCharred, bool fades)
    {
        IsCharred = isCharred;
        _sooting.Kill();
        var soot = isCharred ? 1 : 0;
        if (fades && _soot != soot)
            _sooting.Start(() => Tween.Float(Use, () => _soot, Blacken, soot, Castle.SootSeconds));
        else
            Blacken(soot);
    }

    private void Blacken(float soot)
    {
        _soot = soot;
        Tint();
    }

    private void Tint()
    {
        var color = Color.Mix(Color.White, CharredColor, _soot) * Color.Mix(Color.White, DimmedColor, _dimness);
        _body.Color = color.WithAlpha(_body.Alpha);
    }

    public void OnReused() { }

    public void OnReturn()
    {
        _brightening.Kill();
        _sooting.Kill();
        _dimness = _soot = 0;
        IsCharred = false;
        Solidity = 1;
        Tint();
    }

    /// <summary>Squeezes the building while a finger presses it. What lies flat, such as a road, does not move.</summary>
    public void Press(bool isDown)
    {
        if (_order != 0)
            return;
        _bounce.Start(() =>
            isDown
                ? _body.Owner.ScaleTo(PressedScale * _bodyScale, PressSeconds).Ease(Ease.OutQuad)
                : _body.Owner.ScaleTo(_bodyScale, ReleaseSeconds).Ease(Ease.OutBack)
        );
    }

    /// <summary>Squashes the building for a moment, which shows that work begins or that its goods have been collected.</summary>
    public void Nod()
    {
        _bounce.Kill();
        _body.Owner.LocalScale = NoddingScale * _bodyScale;
        _bounce.Start(() => _body.Owner.ScaleTo(_bodyScale, NodSeconds).Ease(Ease.OutBack));
    }

    /// <summary>Squashes the building and lets it spring up, which shows that it is finished.</summary>
    public void Bounce()
    {
        _bounce.Kill();
        _body.Owner.LocalScale = DuckedScale * _bodyScale;
        _bounce.Start(() => _body.Owner.ScaleTo(_bodyScale, BounceSeconds).Ease(Ease.OutElastic));
    }

    /// <summary>
    /// Shows what belongs to this work, such as smoke. Null, for a building that is being built or dragged, shows nothing.
    /// </summary>
    public void SetWork(EBuildingWork? work)
    {
        foreach (var (state, things) in _works)
            things.Active = state == work;
    }

    /// <summary>Opacity of the building, from 0 to 1. Below 1, what stands behind it can be seen.</summary>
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

    /// <summary>Sets how much of the building has dissolved, from 0 to 1, while its city leaves or reaches a place on the map.</summary>
    public void SetDissolve(float dissolve)
    {
        _body.Dissolve = dissolve;
        if (_far is not null)
            _far.Dissolve = dissolve;
        if (_farFlag is not null)
            _farFlag.Dissolve = dissolve;
    }
}
