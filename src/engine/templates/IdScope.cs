namespace Engine;

/// <summary>
/// What an id means at one place of a file: what the file itself names, and what the template it starts from brought along.
/// </summary>
internal sealed class IdScope(IdScope? outer)
{
    private readonly Dictionary<string, (ObjectDraft Object, PartDraft? Part)> _known = [];
    private readonly Dictionary<string, IdScope> _inner = [];

    /// <summary>False when the id is taken.</summary>
    public bool Add(string id, ObjectDraft item, PartDraft? part = null) => _known.TryAdd(id, (item, part));

    /// <summary>The ids inside the object of that id, for `food.amount`.</summary>
    public void AddInner(string id, IdScope scope) => _inner.TryAdd(id, scope);

    /// <summary>Takes over everything that a template's file names.</summary>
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
