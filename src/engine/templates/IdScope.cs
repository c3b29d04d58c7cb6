namespace Engine;

/// <summary>
/// The ids that can be used at one place of a file: those in the file itself, and those of the template that it is based on.
/// </summary>
internal sealed class IdScope(IdScope? outer)
{
    private readonly Dictionary<string, (ObjectDraft Object, PartDraft? Part)> _known = [];
    private readonly Dictionary<string, IdScope> _inner = [];

    /// <summary>Adds an id; false when it is taken.</summary>
    public bool Add(string id, ObjectDraft item, PartDraft? part = null) => _known.TryAdd(id, (item, part));

    /// <summary>Adds the ids inside the object of that id, so that `food.amount` can be found.</summary>
    public void AddInner(string id, IdScope scope) => _inner.TryAdd(id, scope);

    /// <summary>Adds all ids of a template's file.</summary>
    public void Include(IdScope template)
    {
        foreach (var (id, target) in template._known)
            _known.TryAdd(id, target);
        foreach (var (id, scope) in template._inner)
            _inner.TryAdd(id, scope);
    }

    public (ObjectDraft Object, PartDraft? Part)? Find(string id)
    {
        if (_known.TryGetValue(id, out var target))
            return target;
        var dot = id.IndexOf('.');
        if (dot > 0 && _inner.TryGetValue(id[..dot], out var inner) && inner.Find(id[(dot + 1)..]) is { } deep)
            return deep;
        return outer?.Find(id);
    }
}
