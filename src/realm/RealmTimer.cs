namespace Realm;

/// <summary>
/// Something that the realm does once, later. Disposed on the realm's thread it is called off for good, even when its time has come and it
/// only waits for its turn.
/// </summary>
public sealed class RealmTimer : IDisposable
{
    private Action? _action;

    internal RealmTimer(DateTimeOffset end, Action action) => (End, _action) = (end, action);

    /// <summary>When it is due, by the world's clock.</summary>
    internal DateTimeOffset End { get; }

    public void Dispose() => _action = null;

    internal void Run() => _action?.Invoke();
}
