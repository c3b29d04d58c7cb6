using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Before one side of a city: a breach and smoke, and while it is stormed a ram, a ladder with men on it, and others on the wall.</summary>
public sealed class SiegeWorks : Component
{
    public const float VanishSeconds = 3;
    private const float ComeSeconds = 1.2f,
        LeaveSeconds = 0.25f;

    // The breach lies below those who storm it, and afterwards over the picture of the burnt city.
    private const int BelowMen = 1,
        OverRuins = 26;

    private readonly TweenSlot _fade = new();

    /// <summary>Mirrored for the left side.</summary>
    [Required]
    private SceneObject _drawn = null!;

    [Required]
    private WorldSprite _breach = null!,
        _guards = null!;

    /// <summary>What comes and goes with the besiegers.</summary>
    [Required]
    private List<WorldSprite> _brought = [];

    [Required]
    private List<TweenPlayer> _climbs = [];

    [Required]
    private List<SceneObject> _smoke = [];

    private float _strength;
    private bool _smokes;

    public bool IsStormed { get; private set; }

    public void Place(bool isRight)
    {
        var side = isRight ? 1 : -1;
        _drawn.LocalScale = new Vector3(side, 1, 1);
        foreach (var smoke in _smoke)
            smoke.LocalPosition = smoke.LocalPosition with { X = MathF.Abs(smoke.LocalPosition.X) * side };
        _breach.Alpha = 0;
        Show(0);
    }

    /// <summary>The colours are those of the besiegers and of the city.</summary>
    public void Storm(Color side, Color defenders)
    {
        IsStormed = true;
        _breach.SortingOrder = BelowMen;
        _guards.Banner = defenders;
        foreach (var picture in _brought)
            picture.Banner = side;
        foreach (var climb in _climbs)
            climb.Play().Forget();
        if (!_smokes)
            foreach (var smoke in _smoke)
                smoke.FindBelow<Emitter>()?.Play();
        _smokes = true;
        _fade.Start(() => Tween.Float(Use, () => _strength, Show, 1, ComeSeconds));
    }

    public void Leave()
    {
        IsStormed = false;
        _breach.SortingOrder = OverRuins;
        foreach (var climb in _climbs)
            climb.Stop();
        _fade.Start(() => Tween.Float(Use, () => _strength, Show, 0, LeaveSeconds));
    }

    /// <summary>The breach is mended, and its smoke blows away.</summary>
    public void Vanish()
    {
        if (!_smokes)
            return;
        _smokes = false;
        foreach (var smoke in _smoke)
            smoke.FindBelow<Emitter>()?.Stop();
        _fade.Start(() => Tween.Float(Use, () => _breach.Alpha, alpha => _breach.Alpha = alpha, 0, VanishSeconds));
    }

    // The first of them is the engines; who climbs is seen by his own movement, and only leaves with them.
    private void Show(float strength)
    {
        _strength = strength;
        _brought[0].Alpha = _guards.Alpha = strength;
        if (IsStormed)
            _breach.Alpha = MathF.Max(_breach.Alpha, strength);
        else
            for (var i = 1; i < _brought.Count; i++)
                _brought[i].Alpha = MathF.Min(_brought[i].Alpha, strength);
    }
}
