using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Before one front wall of a city while it is stormed: a ram that rolls up to its gate and swings, or a ladder more in place of it; ladders,
/// archers behind the battlements, and smoke. Where the ram strikes the gate breaks, and the breach stays for a while. Men are those of the army
/// (`SiegeOrder`). When it is over the ladders topple and break, and the ram is left behind.
/// </summary>
public sealed class SiegeWorks : Component
{
    public const float VanishSeconds = 3;
    private const float ComeSeconds = 2.2f;
    private const float BreakSeconds = 0.3f;

    // In units of the formation, and the part of its way in which the ram has come into sight.
    private static readonly Vector3 RollsFrom = new(5, -2.5f, 0);
    private const float SeenAfter = 0.3f;
    private const float TroddenStrength = 0.75f;

    // One ladder after another topples along the wall.
    private const float ToppleSeconds = 0.8f;
    private const float ToppleDegrees = -90;
    private const float BetweenLadders = 0.4f;

    // The dust of a city that falls hides its defenders.
    private const float HideSeconds = 0.8f;

    // The defenders look down from the wall, and take their time. The ram is drawn the same way.
    private const int Outwards = 3;
    private const double ShotSeconds = 0.34;

    private readonly TweenSlot _fade = new(),
        _opening = new(),
        _treading = new();

    /// <summary>Mirrored for the left side.</summary>
    [Required]
    private SceneObject _drawn = null!;

    [Required]
    private WorldSprite _breach = null!;

    /// <summary>The earth that the besiegers have trodden.</summary>
    [Required]
    private WorldSprite _trodden = null!;

    /// <summary>What the besiegers bring; the ram is on its way for a while.</summary>
    [Required]
    private List<WorldSprite> _ladders = [],
        _ramParts = [];

    [Required]
    private SceneObject _innerLadder = null!,
        _beforeGate = null!,
        _ram = null!;

    /// <summary>Each ladder's foot, about which it topples, and what is left of it then.</summary>
    [Required]
    private List<SceneObject> _feet = [];

    [Required]
    private List<WorldSprite> _wrecks = [];

    [Required]
    private List<Emitter> _crashes = [];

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
        _isBroken = _smokes = false;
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

    /// <summary>The colours are those of the city and of bare ground there.</summary>
    public void Storm(Color defenders, Color ground, bool hasRam)
    {
        IsStormed = true;
        HasRam = _beforeGate.Active = hasRam;
        _innerLadder.Active = !hasRam;
        _opening.Kill();
        _breach.Alpha = _isBroken ? 1 : 0;
        _trodden.Color = ground.WithAlpha(_trodden.Alpha);
        Tread(TroddenStrength, ComeSeconds);
        foreach (var guard in _guards)
        {
            guard.Show("strike", Outwards, ShotSeconds);
            guard.Find<WorldSprite>()?.Banner = defenders;
        }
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

    /// <summary>The fight is over. Who has beaten the besiegers stays on the wall.</summary>
    public void Leave(bool isBeaten)
    {
        Stop();
        var seconds = (_ladders.Count - 1) * BetweenLadders + ToppleSeconds;
        _fade.Start(() => Tween.Float(Use, static () => 0, second => ShowLeaving(second, isBeaten), seconds, seconds).Ease(Ease.Linear));
    }

    public void Stop()
    {
        IsStormed = false;
        foreach (var swing in _swings)
            swing.Stop();
        foreach (var one in _flying)
            one.Stop();
    }

    /// <summary>The breach is mended, its smoke blows away, what was left behind is gone, and grass grows again.</summary>
    public void Vanish()
    {
        if (!_smokes)
            return;
        _smokes = false;
        Tread(0, VanishSeconds);
        foreach (var smoke in _smoke)
            smoke.FindBelow<Emitter>()?.Stop();
        _fade.Complete();
        _opening.Start(() => Tween.Float(Use, static () => 1, ShowAtMost, 0, VanishSeconds));
    }

    private void Tread(float strength, float seconds) =>
        _treading.Start(() => Tween.Float(Use, () => _trodden.Alpha, alpha => _trodden.Alpha = alpha, strength, seconds));

    private void Show(float strength)
    {
        _strength = strength;
        ShowGuards(Seen);
        foreach (var part in _ramParts)
            part.Alpha = Seen;
        for (var i = 0; i < _ladders.Count; i++)
            ShowLadder(i, 0);
        _ram.LocalPosition = RollsFrom * (1 - strength);
    }

    private float Seen => MathF.Min(1, _strength / SeenAfter);

    private void ShowGuards(float alpha)
    {
        foreach (var guard in _guards)
            guard.Find<WorldSprite>()?.Alpha = alpha;
    }

    // From 0 where it leans on the wall to 1 where it lies broken before it.
    private void ShowLadder(int number, float toppled)
    {
        var isBroken = toppled >= 1;
        if (isBroken && _ladders[number].Alpha > 0 && _feet[number].ActiveInTree)
            _crashes[number].Play();
        _feet[number].LocalAngles = new Vector3(0, 0, ToppleDegrees * toppled * toppled);
        _ladders[number].Alpha = isBroken ? 0 : Seen;
        _wrecks[number].Alpha = isBroken ? Seen : 0;
    }

    private void ShowLeaving(float second, bool isBeaten)
    {
        for (var i = 0; i < _ladders.Count; i++)
            ShowLadder(i, Math.Clamp((second - i * BetweenLadders) / ToppleSeconds, 0, 1));
        if (!isBeaten)
            ShowGuards(Seen * MathF.Max(0, 1 - second / HideSeconds));
    }

    // Who has beaten the besiegers stays on the wall until then.
    private void ShowAtMost(float alpha)
    {
        _breach.Alpha = MathF.Min(_breach.Alpha, alpha);
        foreach (var guard in _guards)
            if (guard.Find<WorldSprite>() is { } drawn)
                drawn.Alpha = MathF.Min(drawn.Alpha, alpha);
        foreach (var part in _ramParts)
            part.Alpha = MathF.Min(part.Alpha, alpha);
        foreach (var wreck in _wrecks)
            wreck.Alpha = MathF.Min(wreck.Alpha, alpha);
    }
}
