using System.Numerics;

namespace Verdanth;

/// <summary>
/// What is seen at one wall of a city while it is attacked: ladders, archers on the wall, smoke, and a ram that breaks the gate. Without a
/// ram there is one more ladder. The soldiers on the ladders are drawn by the army (`SiegeOrder`). After the fight the ladders fall over,
/// and the ram and the breach stay for a while.
/// </summary>
public sealed class SiegeWorks : Component
{
    public const float VanishSeconds = 3;
    private const float ComeSeconds = 2.2f;
    private const float BreakSeconds = 0.3f;

    // Where the ram stands when it begins to move towards the gate: the offset from its final position before the gate, in map units for
    // soldiers at scale 1.
    private static readonly Vector3 RamStart = new(5, -2.5f, 0);

    // The ram, the ladders and the defenders fade in while the ram moves. They are fully visible after this part of its way.
    private const float SeenAfter = 0.3f;

    // The opacity of the trodden earth.
    private const float TroddenOpacity = 0.75f;

    // A ladder topples within `ToppleSeconds`, by `ToppleDegrees`. The next ladder along the wall follows after `SecondsBetweenLadders`.
    private const float ToppleSeconds = 0.8f;
    private const float ToppleDegrees = -90;
    private const float SecondsBetweenLadders = 0.4f;

    // How long the defenders of a beaten city take to fade out, hidden by dust.
    private const float HideSeconds = 0.8f;

    // The `facing` of the defenders, who look down from the wall.
    private const int OutwardFacing = 3;

    // How long each picture of an archer's shot is shown.
    private const double ShotSeconds = 0.34;

    private readonly TweenSlot _fade = new(),
        _opening = new(),
        _treading = new();

    // The parent of all drawings of the siege. They are made for the right wall, and flipped from left to right for the left wall.
    [Required]
    private SceneObject _drawn;

    [Required]
    private WorldSprite _breach;

    // The earth that the besiegers have trodden.
    [Required]
    private WorldSprite _trodden;

    // What the besiegers bring. The parts of the ram move together.
    [Required]
    private List<WorldSprite> _ladders = [],
        _ramParts = [];

    // `_beforeGate` holds the ram, and is only shown if the army has one. Otherwise `_innerLadder` is shown.
    [Required]
    private SceneObject _innerLadder,
        _beforeGate,
        _ram;

    // The foot of each ladder. The ladder turns about it when it falls over.
    [Required]
    private List<SceneObject> _feet = [];

    // What is left of each ladder when it has toppled.
    [Required]
    private List<WorldSprite> _wrecks = [];

    [Required]
    private List<Emitter> _crashes = [];

    [Required]
    private List<Figure> _guards = [];

    // Parts whose scale follows that of the soldiers, and not that of the city.
    [Required]
    private List<SceneObject> _lifeSize = [];

    [Required]
    private List<TweenPlayer> _swings = [];

    // Stones and dust where the wall gives way.
    [Required]
    private Emitter _fall;

    // What flies during the fight: dust below the ram, and the defenders' arrows.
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

    /// <summary>
    /// Scales soldiers, ladders and ram to the size of the besiegers. `unit` is the scale of the besiegers, divided by that of the city.
    /// </summary>
    public void FitSoldiers(float unit)
    {
        foreach (var one in _lifeSize)
            one.LocalScale = new Vector3(unit, unit, 1);
    }

    /// <summary>
    /// Begins the siege of this wall. `defenders` is the colour of the city's side, and `ground` is the colour of bare earth.
    /// </summary>
    public void Storm(Color defenders, Color ground, bool hasRam)
    {
        IsStormed = true;
        HasRam = _beforeGate.Active = hasRam;
        _innerLadder.Active = !hasRam;
        _opening.Kill();
        _breach.Alpha = _isBroken ? 1 : 0;
        _trodden.Color = ground.WithAlpha(_trodden.Alpha);
        Tread(TroddenOpacity, ComeSeconds);
        foreach (var guard in _guards)
        {
            guard.Show("strike", OutwardFacing, ShotSeconds);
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

    /// <summary>Breaks the wall where the ram strikes.</summary>
    public void Break()
    {
        if (_isBroken || !IsStormed || !HasRam)
            return;
        _isBroken = true;
        _fall.Play();
        _opening.Start(() => Tween.Float(Use, () => _breach.Alpha, alpha => _breach.Alpha = alpha, 1, BreakSeconds));
    }

    /// <summary>
    /// Ends the siege: the ladders topple. The defenders stay on the wall if `isBeaten` says that the besiegers have lost.
    /// </summary>
    public void Leave(bool isBeaten)
    {
        Stop();
        var seconds = (_ladders.Count - 1) * SecondsBetweenLadders + ToppleSeconds;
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

    /// <summary>Removes what is left of the siege: the breach is repaired, the smoke blows away, and grass grows again.</summary>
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
        _ram.LocalPosition = RamStart * (1 - strength);
    }

    private float Seen => MathF.Min(1, _strength / SeenAfter);

    private void ShowGuards(float alpha)
    {
        foreach (var guard in _guards)
            guard.Find<WorldSprite>()?.Alpha = alpha;
    }

    // Shows a ladder: with `toppled` at 0 it leans on the wall, and at 1 it lies broken in front of it.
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
            ShowLadder(i, Math.Clamp((second - i * SecondsBetweenLadders) / ToppleSeconds, 0, 1));
        if (!isBeaten)
            ShowGuards(Seen * MathF.Max(0, 1 - second / HideSeconds));
    }

    // Makes everything that is left of the siege no more opaque than `alpha`. That includes defenders who are still on the wall.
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
