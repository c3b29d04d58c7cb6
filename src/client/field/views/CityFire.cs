using System.Numerics;

namespace Verdanth;

/// <summary>How far the fire in a city has come. It grows by steps while the city is stormed.</summary>
public enum FireStage
{
    Out,

    /// <summary>The fire is out, and the city is being repaired.</summary>
    Smoking,

    /// <summary>The first roofs burn.</summary>
    Roofs,

    /// <summary>Houses are burnt out.</summary>
    Houses,

    /// <summary>Flames everywhere, and some soot on walls and towers.</summary>
    Town,

    /// <summary>The city is beaten: flames everywhere, and the whole city is black with soot.</summary>
    All,
}

/// <summary>Smoke, flames, soot and burnt houses over a city's picture.</summary>
public sealed class CityFire : Component
{
    private const float SpreadSeconds = 1.4f;

    // The time in which a fire burns down, and burnt houses are repaired.
    private const float BurnDownSeconds = 3;

    // The effect that is played when the last wall of a beaten city falls.
    private const string FallsEffect = "CityFalls";

    // While the last wall of a beaten city falls, dust hides the city from the first to the second of these shares of `SpreadSeconds`. The
    // rest of the city burns out in that time.
    private const float DustFrom = 0.36f;
    private const float DustTo = 0.6f;

    private static readonly Color Soot = Color.Parse("#94786a");

    private readonly TweenSlot _spread = new();

    // The burnt ground around the city.
    [Required]
    private WorldSprite _scorch;

    // The city's picture with burnt houses. Its sprite is null while no house has burnt down.
    [Required]
    private WorldSprite _houses;

    // The smoke and the flames, in the order in which they begin.
    [Required]
    private List<SceneObject> _smoke = [],
        _flames = [];

    private FireStage _stage;
    private float _flameSize = 1;

    // How much of the houses has burnt down, and how black the city is, from 0 to 1.
    private float _burnt,
        _black;

    /// <summary>The sorting order of the picture with burnt houses: that of the usual picture, which it covers.</summary>
    public int HousesOrder
    {
        set => _houses.SortingOrder = value;
    }

    /// <summary>
    /// Shows a stage of the fire. `ruins` is the address of the city's picture with burnt houses, which covers the usual picture. If the
    /// city is in flames already, the fire grows to a later stage little by little. Only with `burnsDown` does it also die down little by
    /// little.
    /// </summary>
    public void Show(FireStage stage, string ruins, bool burnsDown = false)
    {
        if (stage == _stage && (stage < FireStage.Houses || _houses.Sprite is not null))
            return;
        var burns = _stage >= FireStage.Roofs;
        var spreads = burns && stage > _stage;
        burnsDown &= burns && stage < _stage;
        _stage = stage;
        ShowFlames(burnsDown ? 1 : 0);
        if (stage >= FireStage.Houses)
            _houses.Sprite ??= FieldSprites.Get(ruins);
        var falls = spreads && stage == FireStage.All;
        var burnt = stage < FireStage.Houses ? 0 : 1;
        var black = stage switch
        {
            FireStage.Town => 0.45f,
            FireStage.All or FireStage.Smoking => 1,
            _ => 0,
        };
        if (!spreads && !burnsDown)
        {
            _spread.Kill();
            Paint(burnt, black);
            return;
        }
        if (falls)
            SkillManager.Instance.PlayEffect(FallsEffect, Owner.Position, scale: Owner.Scale.X, measuresGround: true);
        var (oldBurnt, oldBlack) = (_burnt, _black);
        _spread.Start(() => Tween.Float(Use, () => 0, Spread, 1, burnsDown ? BurnDownSeconds : SpreadSeconds));

        void Spread(float part)
        {
            if (falls)
                part = Math.Clamp((part - DustFrom) / (DustTo - DustFrom), 0, 1);
            Paint(oldBurnt + (burnt - oldBurnt) * part, oldBlack + (black - oldBlack) * part);
            if (burnsDown)
                ShowFlames(1 - part);
        }
    }

    /// <summary>Puts the fire out at once, without a trace.</summary>
    public void PutOut()
    {
        if (!Owner.Active)
            return;
        _stage = FireStage.Out;
        _spread.Kill();
        ShowFlames(0);
        Paint(0, 0);
    }

    /// <summary>
    /// Removes the picture with the burnt houses. To be called when the city gets other houses, with a new civilization or age.
    /// </summary>
    public void ForgetHouses() => _houses.Sprite = null;

    /// <summary>
    /// Removes the colour of the owner's side from the drawing of the burnt ground. That drawing has no banners or roofs, and with the
    /// colour it would only take longer to draw.
    /// </summary>
    public void RemoveBanner() => _scorch.Banner = null;

    public void SetFlameSize(float size)
    {
        _flameSize = size;
        foreach (var place in _flames)
            Scale(place, size);
    }

    // Shows the smoke and the flames that belong to the fire's stage. Other flames that still burn are drawn at the fraction `left` of
    // their size; with 0 they are hidden.
    private void ShowFlames(float left)
    {
        var (smoke, flames) = _stage switch
        {
            FireStage.Out => (0, 0),
            FireStage.Smoking => (_smoke.Count, 0),
            FireStage.Roofs => (1, 2),
            FireStage.Houses => (2, 4),
            _ => (_smoke.Count, _flames.Count),
        };
        Owner.Active = _stage != FireStage.Out || left > 0;
        if (_stage < FireStage.Houses && left <= 0)
            _houses.Sprite = null;
        ShowFlames(_smoke, smoke, 1, left);
        ShowFlames(_flames, flames, _flameSize, left);
    }

    private static void ShowFlames(List<SceneObject> all, int burning, float size, float left)
    {
        for (var i = 0; i < all.Count; i++)
        {
            all[i].Active = i < burning || left > 0 && all[i].Active;
            Scale(all[i], i < burning ? size : size * left);
        }
    }

    private static void Scale(SceneObject place, float size) => place.Children[0].LocalScale = new Vector3(new Vector2(size), 1);

    private void Paint(float burnt, float black)
    {
        (_burnt, _black) = (burnt, black);
        _houses.Dissolve = 1 - burnt;
        _houses.Color = Color.Mix(Color.White, Soot, black);
        _scorch.Alpha = black;
    }
}
