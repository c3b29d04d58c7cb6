namespace Realm;

/// <summary>
/// An action that the realm runs once, later. `Dispose`, called on the realm's thread, cancels it for good, even when it is due already but
/// hasn't run yet.
/// </summary>
public sealed class RealmTimer : IDisposable
{
    private Action? _action;

    internal RealmTimer(DateTimeOffset end, Action action) => (End, _action) = (end, action);

    /// <summary>When the action is due, by the world's clock.</summary>
    internal DateTimeOffset End { get; }

    public void Dispose() => _action = null;

    internal void Run() => _action?.Invoke();
}
