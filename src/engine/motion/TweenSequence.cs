namespace Engine;

/// <summary>Tweens, pauses and calls one after another. A step is made when its turn comes.</summary>
public sealed class TweenSequence : IDisposable
{
    private readonly Lifetime _lifetime;
    private readonly List<List<Func<Tween?>>> _steps = [];
    private readonly List<Tween> _current = [];
    private readonly Completion<bool> _ended = new();
    private bool _hurried;

    private TweenSequence(Lifetime lifetime)
    {
        _lifetime = lifetime;
        lifetime.Add(this);
        lifetime.Run(Play);
    }

    /// <summary>Begins at the next Update, when its steps are known.</summary>
    public static TweenSequence In(Lifetime lifetime) => new(lifetime);

    /// <summary>Ends with the sequence; true when it reached its end.</summary>
    public Task<bool> Ended => _ended.Task;

    public TweenSequence Then(Func<Tween?> step)
    {
        _steps.Add([step]);
        return this;
    }

    /// <summary>Runs beside the step before it.</summary>
    public TweenSequence With(Func<Tween?> step)
    {
        if (_steps.Count == 0)
            _steps.Add([]);
        _steps[^1].Add(step);
        return this;
    }

    public TweenSequence Wait(double seconds) => Then(() => Tween.Float(_lifetime, static () => 0, static _ => { }, 1, seconds));

    public TweenSequence Call(Action action) =>
        Then(() =>
        {
            action();
            return null;
        });

    /// <summary>Runs what is left at once, each step to its end.</summary>
    public void Complete()
    {
        _hurried = true;
        foreach (var tween in _current.ToArray())
            tween.Complete();
    }

    public void Kill()
    {
        if (!_ended.Complete(false))
            return;
        _lifetime.Remove(this);
        foreach (var tween in _current.ToArray())
            tween.Kill();
    }

    void IDisposable.Dispose() => Kill();

    private async Task Play(CancellationToken token)
    {
        await Engine.Wait.NextFrame(token);
        for (var i = 0; i < _steps.Count && !_ended.IsOver; i++)
        {
            _current.Clear();
            foreach (var step in _steps[i])
                if (step() is { } tween)
                    _current.Add(tween);
            foreach (var tween in _current.ToArray())
            {
                if (_hurried)
                    tween.Complete();
                if (!tween.IsOver)
                    await tween.Ended;
            }
        }
        if (_ended.Complete(true))
            _lifetime.Remove(this);
    }
}
