namespace Realm;

/// <summary>What the realm has said. It leaves when all that it tells of is on the disk, so a player never hears of what a crash could undo.</summary>
internal sealed class Outbox
{
    private readonly List<(Action Leave, Action? Lose)> _waiting = [];

    /// <summary>Only on the realm's thread.</summary>
    /// <param name="leave">Sends it.</param>
    /// <param name="lose">Called in its place when the realm has died.</param>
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
