namespace Realm;

/// <summary>
/// What a player's client was last told of each quest. Only changes are sent, since the client shows a message each time it hears of a
/// finished quest.
/// </summary>
public sealed class ToldQuests
{
    private readonly Dictionary<(Type Kind, int Id), (long Value, bool IsClaimed)> _told = [];

    /// <summary>Returns the records that have changed since the client was last told of them, and notes them as told.</summary>
    public List<T> News<T>(IEnumerable<T> records, Func<T, int> idOf)
        where T : AttainContentsSyncData
    {
        List<T> news = [];
        foreach (var record in records)
        {
            var key = (typeof(T), idOf(record));
            var state = (record.attainValue, record.rewarded);
            if (!_told.TryGetValue(key, out var told) || told != state)
                news.Add(record);
            _told[key] = state;
        }
        return news;
    }

    /// <summary>Returns all records, as a login needs them, and notes them as told.</summary>
    public List<T> All<T>(IEnumerable<T> records, Func<T, int> idOf)
        where T : AttainContentsSyncData
    {
        List<T> all = [.. records];
        News(all, idOf);
        return all;
    }
}
