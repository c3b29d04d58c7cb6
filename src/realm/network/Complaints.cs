namespace Realm;

/// <summary>
/// Logs clients' messages that can't be read, have no answer or came without a login. Only some are logged each minute, since anybody could
/// send any number of them.
/// </summary>
internal sealed class Complaints(RealmHost realm)
{
    private const int MostInMinute = 20;

    private readonly Lock _gate = new();
    private DateTimeOffset _begin;
    private int _count;

    /// <summary>Logs a message. May be called on any thread.</summary>
    public void Add(string text)
    {
        lock (_gate)
        {
            if (realm.Now - _begin >= TimeSpan.FromMinutes(1))
            {
                if (_count > MostInMinute)
                    realm.Log($"{_count - MostInMinute} more messages of that minute were refused.");
                (_begin, _count) = (realm.Now, 0);
            }
            if (++_count <= MostInMinute)
                realm.Log(text);
        }
    }
}
