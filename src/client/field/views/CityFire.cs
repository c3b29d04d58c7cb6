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

    // A beaten city's last wall comes down. Between these parts of that time the dust is so thick that nobody sees how the rest burns out.
    private const string FallsEffect = "CityFalls";
    private const float DustComes = 0.36f,
        DustGoes = 0.6f;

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

    // How much of the houses is burnt, and how black everything is.
    private float _burnt,
        _black;

    /// <summary>
    /// The address is that of the city's picture with burnt houses, which covers the usual one of that order. What was seen before spreads further.
    /// </summary>
    public void Show(FireStage stage, string ruins, int order)
    {
        if (stage == _stage && (stage < FireStage.Houses || _houses.Sprite is not null))
            return;
        var spreads = _stage >= FireStage.Roofs && stage > _stage;
        _stage = stage;
        Owner.Active = stage != FireStage.Out;
        ShowFirst(
            _smoke,
            stage switch
            {
                FireStage.Out => 0,
                FireStage.Roofs => 1,
                FireStage.Houses => 2,
                _ => _smoke.Count,
            }
        );
        ShowFirst(
            _flames,
            stage switch
            {
                FireStage.Out or FireStage.Smoking => 0,
                FireStage.Roofs => 2,
                FireStage.Houses => 4,
                _ => _flames.Count,
            }
        );
        _houses.Sprite = stage < FireStage.Houses ? null : _houses.Sprite ?? FieldSprites.Get(ruins);
        var falls = spreads && stage == FireStage.All;
        _houses.SortingOrder = order;
        var burnt = stage < FireStage.Houses ? 0 : 1;
        var black = stage switch
        {
            FireStage.Town => 0.45f,
            FireStage.All or FireStage.Smoking => 1,
            _ => 0,
        };
        if (!spreads)
        {
            _spread.Kill();
            Paint(burnt, black);
            return;
        }
        if (falls)
            SkillManager.Instance.PlayEffect(FallsEffect, Owner.Position, scale: Owner.Scale.X, measuresGround: true);
        var (oldBurnt, oldBlack) = (_burnt, _black);
        _spread.Start(() => Tween.Float(Use, () => 0, Spread, 1, SpreadSeconds));

        void Spread(float part)
        {
            if (falls)
                part = Math.Clamp((part - DustComes) / (DustGoes - DustComes), 0, 1);
            Paint(oldBurnt + (burnt - oldBurnt) * part, oldBlack + (black - oldBlack) * part);
        }
    }

    /// <summary>Another people or age builds other houses.</summary>
    public void Forget() => _houses.Sprite = null;

    /// <summary>Burnt ground is nobody's: a side's colour would only make each of its many pixels dear.</summary>
    public void LeaveColor() => _scorch.Banner = null;

    /// <summary>The soot goes and comes with the city's picture.</summary>
    public void ShowPart(float part) => _scorch.Alpha = _black * part;

    public void SetFlameSize(float size)
    {
        foreach (var place in _flames)
            place.Children[0].LocalScale = new Vector3(new Vector2(size), 1);
    }

    private static void ShowFirst(List<SceneObject> all, int count)
    {
        for (var i = 0; i < all.Count; i++)
            all[i].Active = i < count;
    }

    private void Paint(float burnt, float black)
    {
        (_burnt, _black) = (burnt, black);
        _houses.Dissolve = 1 - burnt;
        _houses.Color = Color.Mix(Color.White, Soot, black);
        _scorch.Alpha = black;
    }
}
