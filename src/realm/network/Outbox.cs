namespace Realm;

/// <summary>What the realm has said. It leaves when all that it tells of is on the disk, so a player never hears of what a crash could undo.</summary>
internal sealed class Outbox
{
    private readonly List<Action> _waiting = [];

    /// <summary>Only on the realm's thread.</summary>
    public void Add(Action leave) => _waiting.Add(leave);

    public void Release()
    {
        foreach (var leave in _waiting)
            leave();
        _waiting.Clear();
    }
}
