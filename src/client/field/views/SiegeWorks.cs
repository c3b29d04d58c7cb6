using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Before one front wall of a city while it is stormed: a ram that rolls up to its gate and swings, or a ladder more in place of it; ladders,
/// archers behind the battlements, and smoke. Where the ram strikes the gate breaks, and the breach stays for a while. Men are those of the army
/// (`SiegeOrder`).
/// </summary>
public sealed class SiegeWorks : Component
{
    public const float VanishSeconds = 3;
    private const float ComeSeconds = 2.2f,
        LeaveSeconds = 0.25f,
        BreakSeconds = 0.3f;

    // In units of the formation, and the part of its way in which the ram has come into sight.
    private static readonly Vector3 RollsFrom = new(5, -2.5f, 0);
    private const float SeenAfter = 0.3f,
        TroddenStrength = 0.75f;

    // The defenders look down from the wall, and take their time.
    private const int Outwards = 3;
    private const double ShotSeconds = 0.34;

    private readonly TweenSlot _fade = new(),
        _opening = new(),
        _treading = new();

    /// <summary>Mirrored for the left side.</summary>
    [Required]
    private SceneObject _drawn = null!;

    [Required]
    private WorldSprite _breach = null!,
        _innerLadder = null!;

    /// <summary>The earth that the besiegers have trodden.</summary>
    [Required]
    private WorldSprite _trodden = null!;

    /// <summary>What the besiegers bring; the ram is on its way for a while.</summary>
    [Required]
    private List<WorldSprite> _engines = [];

    [Required]
    private SceneObject _beforeGate = null!,
        _ram = null!;

    [Required]
    private List<Figure> _guards = [];

    /// <summary>As large as the men of both sides, however large the city is drawn.</summary>
    [Required]
    private List<SceneObject> _lifeSize = [];

    [Required]
    private List<TweenPlayer> _swings = [];

    /// <summary>Stones and dust where the wall gives way.</summary>
    [Required]
    private Emitter _fall = null!;

    /// <summary>What flies while they fight: dust below the ram, and the defenders' arrows.</summary>
    [Required]
    private List<Emitter> _flying = [];

    [Required]
    private List<SceneObject> _smoke = [];

    private float _strength;
    private bool _smokes,
        _isBroken;

    public bool IsStormed { get; private set; }

    public bool HasRam { get; private set; }

    public void Place(bool isRight)
    {
        var side = isRight ? 1 : -1;
        _drawn.LocalScale = new Vector3(side, 1, 1);
        foreach (var smoke in _smoke)
            smoke.LocalPosition = smoke.LocalPosition with { X = MathF.Abs(smoke.LocalPosition.X) * side };
        _isBroken = false;
        _opening.Kill();
        _treading.Kill();
        _breach.Alpha = _trodden.Alpha = 0;
        Show(0);
    }

    /// <summary>A unit of the besiegers' formation in the city's own.</summary>
    public void Fit(float unit)
    {
        foreach (var one in _lifeSize)
            one.LocalScale = new Vector3(unit, unit, 1);
    }

    /// <summary>The colours are those of the besiegers, of the city and of bare ground there.</summary>
    public void Storm(Color side, Color defenders, Color ground, bool hasRam)
    {
        IsStormed = true;
        HasRam = _beforeGate.Active = hasRam;
        _innerLadder.Owner.Active = !hasRam;
        _trodden.Color = ground.WithAlpha(_trodden.Alpha);
        Tread(TroddenStrength, ComeSeconds);
        foreach (var guard in _guards)
        {
            guard.Show("strike", Outwards, ShotSeconds);
            guard.Find<WorldSprite>()?.Banner = defenders;
        }
        foreach (var engine in _engines)
            engine.Banner = side;
        foreach (var swing in _swings)
            swing.Play().Forget();
        foreach (var one in _flying)
            one.Play();
        if (!_smokes)
            foreach (var smoke in _smoke)
                smoke.FindBelow<Emitter>()?.Play();
        _smokes = true;
        _fade.Start(() => Tween.Float(Use, () => _strength, Show, 1, ComeSeconds).Ease(Ease.OutSine));
    }

    /// <summary>The wall gives way where the ram strikes.</summary>
    public void Break()
    {
        if (_isBroken || !IsStormed || !HasRam)
            return;
        _isBroken = true;
        _fall.Play();
        _opening.Start(() => Tween.Float(Use, () => _breach.Alpha, alpha => _breach.Alpha = alpha, 1, BreakSeconds));
    }

    public void Leave()
    {
        IsStormed = false;
        foreach (var swing in _swings)
            swing.Stop();
        foreach (var one in _flying)
            one.Stop();
        _fade.Start(() => Tween.Float(Use, () => _strength, Show, 0, LeaveSeconds));
    }

    /// <summary>The breach is mended, its smoke blows away, and grass grows again.</summary>
    public void Vanish()
    {
        if (!_smokes)
            return;
        _smokes = false;
        Tread(0, VanishSeconds);
        foreach (var smoke in _smoke)
            smoke.FindBelow<Emitter>()?.Stop();
        _opening.Start(() => Tween.Float(Use, () => _breach.Alpha, alpha => _breach.Alpha = alpha, 0, VanishSeconds));
    }

    private void Tread(float strength, float seconds) =>
        _treading.Start(() => Tween.Float(Use, () => _trodden.Alpha, alpha => _trodden.Alpha = alpha, strength, seconds));

    private void Show(float strength)
    {
        _strength = strength;
        var seen = MathF.Min(1, strength / SeenAfter);
        foreach (var guard in _guards)
            guard.Find<WorldSprite>()?.Alpha = seen;
        foreach (var engine in _engines)
            engine.Alpha = seen;
        if (IsStormed)
            _ram.LocalPosition = RollsFrom * (1 - strength);
    }
}
