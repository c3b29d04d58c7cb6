using System.Numerics;

namespace Engine;

/// <summary>
/// Moves a value to another one over time. It starts as soon as it is made, and is set up by calls that are chained to the one that makes
/// it. It ends exactly once: by itself, by `Complete`, by `Kill`, or with the lifetime that it belongs to.
/// </summary>
public abstract class Tween : IDisposable
{
    private const double LongestFirstStepSeconds = 0.034;

    private readonly Lifetime? _lifetime;
    private readonly double _length;
    private Completion<bool>? _ended;
    private Func<float, float>? _pace;
    private Action? _onEnd;
    private Canvas? _canvas;
    private Ease _ease = Engine.Ease.OutQuad;
    private double _delay,
        _clock;
    private long _startedAt;
    private int _turns = 1;
    private bool _back,
        _realTime,
        _begun;

    private protected Tween(Lifetime? lifetime, double seconds)
    {
        _lifetime = lifetime;
        _length = Math.Max(0, seconds);
        _startedAt = GameClock.Frame;
        lifetime?.Add(this);
        if (lifetime is { IsOver: true })
            IsOver = true;
        else
            Tweens.Current.Add(this);
    }

    public static Tween<float> Float(Lifetime? lifetime, Func<float> get, Action<float> set, float to, double seconds) =>
        new(lifetime, get, set, to, seconds, static (a, b, t) => a + (b - a) * t);

    public static Tween<double> Double(Lifetime? lifetime, Func<double> get, Action<double> set, double to, double seconds) =>
        new(lifetime, get, set, to, seconds, static (a, b, t) => a + (b - a) * t);

    public static Tween<Vector2> Vector(Lifetime? lifetime, Func<Vector2> get, Action<Vector2> set, Vector2 to, double seconds) =>
        new(lifetime, get, set, to, seconds, static (a, b, t) => a + (b - a) * t);

    public static Tween<Vector3> Vector(Lifetime? lifetime, Func<Vector3> get, Action<Vector3> set, Vector3 to, double seconds) =>
        new(lifetime, get, set, to, seconds, static (a, b, t) => a + (b - a) * t);

    public static Tween<Color> Tint(Lifetime? lifetime, Func<Color> get, Action<Color> set, Color to, double seconds) =>
        new(lifetime, get, set, to, seconds, Color.Mix);

    public bool IsOver { get; private set; }
    public bool IsPaused { get; private set; }

    /// <summary>What the tween moves, if `Named` was told.</summary>
    public object? Target { get; private set; }

    /// <summary>The name by which `Tweens.KillAllBut` spares the tween.</summary>
    public string? Id { get; private set; }

    /// <summary>
    /// Completes when the tween ends, however that happens; true when it has reached its end value. When first read after the end, it is
    /// always false.
    /// </summary>
    public Task<bool> Ended
    {
        get
        {
            if (IsOver && _ended is null)
                return Task.FromResult(false);
            return (_ended ??= new Completion<bool>()).Task;
        }
    }

    private protected abstract void Begin();
    private protected abstract void Apply(float part);

    private protected void SetEase(Ease ease) => _ease = ease;

    private protected void SetPace(Func<float, float> pace) => _pace = pace;

    private protected void SetDelay(double seconds) => _delay = Math.Max(0, seconds);

    private protected void SetRealTime() => _realTime = true;

    private protected void SetTurns(int turns, bool back) => (_turns, _back) = (turns, back);

    private protected void SetName(object? target, string? id) => (Target, Id) = (target, id);

    private protected void SetCanvas(Canvas? canvas) => _canvas = canvas;

    private protected void AddEnd(Action action) => _onEnd += action;

    internal void Advance()
    {
        if (IsOver || IsPaused)
            return;
        if (_canvas is { IsComing: true })
            _startedAt = GameClock.Frame;
        // A tween does not move in the frame in which it starts. Its first step is limited, since that frame may have taken long to make
        // the object that moves.
        var passed = _realTime ? GameClock.RealDelta : GameClock.Delta;
        if (_startedAt != GameClock.Frame)
            _clock += _startedAt == GameClock.Frame - 1 ? Math.Min(passed, LongestFirstStepSeconds) : passed;
        if (_clock < _delay)
            return;
        BeginOnce();
        var time = _clock - _delay;
        if (_turns > 0 && time >= _length * _turns)
        {
            Finish();
            return;
        }
        Show(time);
    }

    private void BeginOnce()
    {
        if (_begun)
            return;
        _begun = true;
        Begin();
    }

    private void Show(double time)
    {
        var turn = _length > 0 ? Math.Floor(time / _length) : 0;
        var part = _length > 0 ? (float)(time / _length - turn) : 1;
        if (_back && turn % 2 == 1)
            part = 1 - part;
        Apply(Eased(part));
    }

    private float Eased(float part) => _pace?.Invoke(part) ?? _ease.Apply(part);

    private void Finish()
    {
        // Sets the exact end value, even after a long frame.
        Apply(_back && _turns % 2 == 0 ? 0 : _pace?.Invoke(1) ?? 1);
        End(true);
        _onEnd?.Invoke();
    }

    private void End(bool reached)
    {
        IsOver = true;
        _lifetime?.Remove(this);
        _ended?.Complete(reached);
    }

    public void Pause() => IsPaused = true;

    public void Resume() => IsPaused = false;

    /// <summary>Jumps to the end value and calls the end callback.</summary>
    public void Complete()
    {
        if (IsOver)
            return;
        BeginOnce();
        Finish();
    }

    /// <summary>Stops at the present value. The end callback is not called, but `Ended` completes.</summary>
    public void Kill()
    {
        if (!IsOver)
            End(false);
    }

    /// <summary>Goes back to the start value and pauses. `Resume` then begins with the delay.</summary>
    public void Rewind()
    {
        if (IsOver)
            return;
        if (_begun)
            Apply(0);
        _clock = 0;
        Pause();
    }

    /// <summary>Starts again with the delay and the start value.</summary>
    public void Restart()
    {
        Rewind();
        _startedAt = GameClock.Frame;
        Resume();
    }

    void IDisposable.Dispose() => Kill();
}

/// <summary>A tween of one kind of value.</summary>
public sealed class Tween<T> : Tween
{
    private readonly Func<T> _get;
    private readonly Action<T> _set;
    private readonly Func<T, T, float, T> _mix;
    private T _from = default!;
    private readonly T _to;
    private bool _hasFrom;

    internal Tween(Lifetime? lifetime, Func<T> get, Action<T> set, T to, double seconds, Func<T, T, float, T> mix)
        : base(lifetime, seconds)
    {
        _get = get;
        _set = set;
        _to = to;
        _mix = mix;
    }

    /// <summary>Sets the start value. It is applied at once, so that what fades in is not fully visible for a frame.</summary>
    public Tween<T> From(T value)
    {
        _from = value;
        _hasFrom = true;
        if (!IsOver)
            _set(value);
        return this;
    }

    public Tween<T> Delay(double seconds)
    {
        SetDelay(seconds);
        return this;
    }

    public Tween<T> Ease(Ease ease)
    {
        SetEase(ease);
        return this;
    }

    public Tween<T> Ease(Curve curve)
    {
        SetPace(curve.At);
        return this;
    }

    /// <summary>Lets the tween run in real time, even while the game's time stands still.</summary>
    public Tween<T> OnRealTime()
    {
        SetRealTime();
        return this;
    }

    /// <summary>Delays the start until that canvas is shown.</summary>
    public Tween<T> SeenOn(Canvas? canvas)
    {
        SetCanvas(canvas);
        return this;
    }

    /// <summary>Plays the tween this many times, 0 for ever. With `back`, every second time runs backwards.</summary>
    public Tween<T> Repeat(int times, bool back = false)
    {
        SetTurns(times, back);
        return this;
    }

    public Tween<T> Named(object? target, string? id = null)
    {
        SetName(target, id);
        return this;
    }

    public Tween<T> OnEnd(Action action)
    {
        AddEnd(action);
        return this;
    }

    private protected override void Begin()
    {
        if (!_hasFrom)
            _from = _get();
    }

    private protected override void Apply(float part) =>
        _set(
            part switch
            {
                0 => _from,
                1 => _to,
                _ => _mix(_from, _to, part),
            }
        );
}
