namespace Realm;

/// <summary>
/// Holds the realm's messages back until the changes behind them are saved, so that a crash never undoes what a player has been told.
/// </summary>
internal sealed class Outbox
{
    private readonly List<(Action Leave, Action? Lose)> _waiting = [];

    /// <summary>Whether the worlds have to be saved before the waiting messages leave.</summary>
    public bool NeedsSaving { get; private set; }

    /// <summary>Adds a message. Call it on the realm's thread only.</summary>
    /// <param name="leave">Sends the message.</param>
    /// <param name="lose">Called instead of `leave` when the realm has stopped without saving.</param>
    public void Add(Action leave, Action? lose = null)
    {
        _waiting.Add((leave, lose));
        NeedsSaving = true;
    }

    /// <summary>
    /// Adds the messages that `send` sends, without a need to save the worlds. They show what goes on at this moment, such as what others
    /// do on the map, and after a crash it may have gone otherwise.
    /// </summary>
    public void AddPassing(Action send)
    {
        var neededSaving = NeedsSaving;
        send();
        NeedsSaving = neededSaving;
    }

    public void Release()
    {
        foreach (var (leave, _) in _waiting)
            leave();
        Clear();
    }

    public void Drop()
    {
        foreach (var (_, lose) in _waiting)
            lose?.Invoke();
        Clear();
    }

    private void Clear()
    {
        _waiting.Clear();
        NeedsSaving = false;
    }
}
