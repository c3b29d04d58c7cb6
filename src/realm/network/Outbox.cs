namespace Realm;

/// <summary>
/// Holds the realm's messages back until the changes behind them are saved, so that a crash never undoes what a player has been told.
/// </summary>
internal sealed class Outbox
{
    private readonly List<(Action Leave, Action? Lose)> _waiting = [];

    /// <summary>Adds a message. Call it on the realm's thread only.</summary>
    /// <param name="leave">Sends the message.</param>
    /// <param name="lose">Called instead of `leave` when the realm has stopped without saving.</param>
    public void Add(Action leave, Action? lose = null) => _waiting.Add((leave, lose));

    public void Release()
    {
        foreach (var (leave, _) in _waiting)
            leave();
        _waiting.Clear();
    }

    public void Drop()
    {
        foreach (var (_, lose) in _waiting)
            lose?.Invoke();
        _waiting.Clear();
    }
}
