namespace DataCenter;

/// The values that rows refer to, the references to them and the assets they name, over all sheets of one run.
internal sealed class SheetColumns
{
    private readonly HashSet<string> _tables = [];
    private readonly Dictionary<string, HashSet<object>> _keys = [];
    private readonly List<(string From, string To, object Value, Finding Place)> _references = [];
    private readonly List<(string Address, Finding Place)> _assets = [];

    private readonly List<(string Id, Finding Place)> _texts = [];

    public IEnumerable<(string Address, Finding Place)> Assets => _assets;

    /// Ids of texts that rows need.
    public IEnumerable<(string Id, Finding Place)> Texts => _texts;

    public void AddTable(string table) => _tables.Add(table);

    public void AddKey(string path, object? value)
    {
        if (!_keys.TryGetValue(path, out var values))
        {
            _keys[path] = values = [];
        }

        if (value is not null)
        {
            values.Add(value);
        }
    }

    public void AddReference(string from, string to, object value, Finding place) => _references.Add((from, to, value, place));

    public void AddAsset(string address, Finding place) => _assets.Add((address, place));

    public void AddText(string id, Finding place) => _texts.Add((id, place));

    /// Takes over what was met in another table.
    public void Add(SheetColumns other)
    {
        _tables.UnionWith(other._tables);
        foreach (var (path, values) in other._keys)
        {
            _keys.Add(path, values);
        }

        _references.AddRange(other._references);
        _assets.AddRange(other._assets);
        _texts.AddRange(other._texts);
    }

    /// Every reference must name a value that is there. Tables that this run has not read are not looked into.
    public void Check(List<Finding> findings)
    {
        foreach (var (from, to, value, place) in _references)
        {
            if (_tables.Contains(to.Split('.', '@')[0]) && !(_keys.TryGetValue(to, out var values) && values.Contains(value)))
            {
                var cause = $"[Datasheet Error] {from}'s value[{value}] does not exist in {to}";
                findings.Add(place with { Cause = place.Cause.Length == 0 ? cause : $"{cause} (for {place.Cause})" });
            }
        }
    }
}
