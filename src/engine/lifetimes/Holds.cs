using R3;

namespace Engine;

/// <summary>
/// A state that lasts as long as any code holds it: blocked input, a locked camera, a hidden panel. A hold that lasts longer than
/// `suspiciousSeconds` is logged; 0 is for a state that may last long.
/// </summary>
public sealed class Holds(string name, double suspiciousSeconds = 30)
{
    private readonly List<Hold> _held = [];
    private readonly ReactiveProperty<bool> _isHeld = new(false);

    public ReadOnlyReactiveProperty<bool> IsHeld => _isHeld;

    /// <summary>The reason of each hold, oldest first.</summary>
    public IEnumerable<string> Reasons => _held.Select(hold => hold.Reason);

    /// <summary>Holds the state until the result is disposed or the lifetime ends.</summary>
    public IDisposable Take(Lifetime lifetime, string reason)
    {
        var hold = new Hold(this, lifetime, reason);
        if (lifetime.IsOver)
            return hold;
        _held.Add(hold);
        if (_seconds > 0)
            hold.Watch = GameClock.Provider.CreateTimer(
                static state => ((Hold)state!).Report(),
                hold,
                TimeSpan.FromSeconds(_seconds),
                Timeout.InfiniteTimeSpan
            );
        lifetime.Add(hold);
        _isHeld.Value = true;
        return hold;
    }

    private sealed class Hold(Holds holds, Lifetime lifetime, string reason) : IDisposable
    {
        public readonly string Reason = reason;
        public ITimer? Watch;

        public void Report() => Log.Warning($"{holds._name} is held for {holds._seconds:0} s: {Reason}");

        public void Dispose()
        {
            if (!holds._held.Remove(this))
                return;
            Watch?.Dispose();
            lifetime.Remove(this);
            holds._isHeld.Value = holds._held.Count > 0;
        }
    }

    private readonly string _name = name;
    private readonly double _seconds = suspiciousSeconds;
}
