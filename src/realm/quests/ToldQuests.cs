using NetworkMessage;

namespace Realm;

/// <summary>What a player's client has heard of each quest. It is told of changes only, since every word of a finished quest toasts.</summary>
public sealed class ToldQuests
{
    private readonly Dictionary<(Type Kind, int Id), (long Value, bool IsClaimed)> _told = [];

    /// <summary>Those of the records that the client has not heard like this; from now on it has.</summary>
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

    /// <summary>All of the records, for a login.</summary>
    public List<T> All<T>(IEnumerable<T> records, Func<T, int> idOf)
        where T : AttainContentsSyncData
    {
        List<T> all = [.. records];
        News(all, idOf);
        return all;
    }
}
