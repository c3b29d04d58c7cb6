namespace Realm;

/// <summary>
/// The data that features hold about one player or about the world: one object of each class, made when it is first asked for.
/// </summary>
internal sealed class Parts
{
    private readonly Dictionary<Type, object> _parts = [];

    public IEnumerable<object> All => _parts.Values;

    public T Get<T>()
        where T : class, new()
    {
        if (!_parts.TryGetValue(typeof(T), out var part))
            _parts[typeof(T)] = part = new T();
        return (T)part;
    }

    public void Put(object part) => _parts[part.GetType()] = part;
}
