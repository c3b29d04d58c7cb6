using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>How far the fire in a city has come. It grows by steps while the city is stormed.</summary>
public enum FireStage
{
    Out,

    /// <summary>The fire is out, and the city is being mended.</summary>
    Smoking,

    /// <summary>The first roofs burn.</summary>
    Roofs,

    /// <summary>Houses are burnt out.</summary>
    Houses,

    /// <summary>Flames everywhere, and soot on walls and towers.</summary>
    Town,

    /// <summary>The city is beaten.</summary>
    All,
}

/// <summary>Smoke, flames, soot and burnt houses over a city's picture.</summary>
public sealed class CityFire : Component
{
    private const float SpreadSeconds = 1.4f;

    // In which flames that are no longer fed grow small, and burnt houses are mended.
    private const float DieSeconds = 3;

    // A beaten city's last wall comes down. Between these parts of that time the dust is so thick that nobody sees how the rest burns out.
    private const string FallsEffect = "CityFalls";
    private const float DustComes = 0.36f;
    private const float DustGoes = 0.6f;

    private static readonly Color Soot = Color.Parse("#94786a");

    private readonly TweenSlot _spread = new();

    /// <summary>The burnt ground around the city.</summary>
    [Required]
    private WorldSprite _scorch = null!;

    /// <summary>The city's picture with burnt houses. It is only there while it is seen.</summary>
    [Required]
    private WorldSprite _houses = null!;

    /// <summary>In the order in which they begin.</summary>
    [Required]
    private List<SceneObject> _smoke = [],
        _flames = [];

    private FireStage _stage;
    private float _flameSize = 1;

    // How much of the houses is burnt, and how black everything is.
    private float _burnt,
        _black;

    /// <summary>
    /// The address is that of the city's picture with burnt houses, which covers the usual one of that order. What was seen before spreads further, and
    /// one that `dies` burns down by and by.
    /// </summary>
    public void Show(FireStage stage, string ruins, int order, bool dies = false)
    {
        if (stage == _stage && (stage < FireStage.Houses || _houses.Sprite is not null))
            return;
        var burns = _stage >= FireStage.Roofs;
        var spreads = burns && stage > _stage;
        dies &= burns && stage < _stage;
        _stage = stage;
        Feed(dies ? 1 : 0);
        if (stage >= FireStage.Houses)
            _houses.Sprite ??= FieldSprites.Get(ruins);
        var falls = spreads && stage == FireStage.All;
        _houses.SortingOrder = order;
        var burnt = stage < FireStage.Houses ? 0 : 1;
        var black = stage switch
        {
            FireStage.Town => 0.45f,
            FireStage.All or FireStage.Smoking => 1,
            _ => 0,
        };
        if (!spreads && !dies)
        {
            _spread.Kill();
            Paint(burnt, black);
            return;
        }
        if (falls)
            SkillManager.Instance.PlayEffect(FallsEffect, Owner.Position, scale: Owner.Scale.X, measuresGround: true);
        var (oldBurnt, oldBlack) = (_burnt, _black);
        _spread.Start(() => Tween.Float(Use, () => 0, Spread, 1, dies ? DieSeconds : SpreadSeconds));

        void Spread(float part)
        {
            if (falls)
                part = Math.Clamp((part - DustComes) / (DustGoes - DustComes), 0, 1);
            Paint(oldBurnt + (burnt - oldBurnt) * part, oldBlack + (black - oldBlack) * part);
            if (dies)
                Feed(1 - part);
        }
    }

    /// <summary>At once, as if there had been none.</summary>
    public void PutOut()
    {
        if (!Owner.Active)
            return;
        _stage = FireStage.Out;
        _spread.Kill();
        Feed(0);
        Paint(0, 0);
    }

    /// <summary>Another people or age builds other houses.</summary>
    public void Forget() => _houses.Sprite = null;

    /// <summary>Burnt ground is nobody's: a side's colour would only make each of its many pixels dear.</summary>
    public void LeaveColor() => _scorch.Banner = null;

    public void SetFlameSize(float size)
    {
        _flameSize = size;
        foreach (var place in _flames)
            Scale(place, size);
    }

    // As many burn as the stage has. What burnt before has so much of its size left; with 0 it is gone.
    private void Feed(float left)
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
        Feed(_smoke, smoke, 1, left);
        Feed(_flames, flames, _flameSize, left);
    }

    private static void Feed(List<SceneObject> all, int burning, float size, float left)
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
