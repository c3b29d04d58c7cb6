namespace DataCenter;

/// <summary>
/// What the sheets of one run contain that must be checked against other tables: keys, references to them, assets, texts, costs and
/// rewards.
/// </summary>
internal sealed class SheetColumns
{
    private readonly HashSet<string> _tables = [];
    private readonly Dictionary<string, HashSet<object>> _keys = [];
    private readonly List<(string From, string To, object Value, Finding Place)> _references = [];
    private readonly List<(string Address, Finding Place)> _assets = [];

    private readonly List<(string Id, Finding Place)> _texts = [];
    private readonly List<(StringRow Text, Finding Place)> _translated = [];
    private readonly List<(EStuffType Type, string Id, Finding Place)> _stuffs = [];

    public IEnumerable<(string Address, Finding Place)> Assets => _assets;

    public void AddTable(string table) => _tables.Add(table);

    public void AddKey(string path, object? value)
    {
        if (!_keys.TryGetValue(path, out var values))
            _keys[path] = values = [];

        if (value is not null)
            values.Add(value);
    }

    public void AddReference(string from, string to, object value, Finding place) => _references.Add((from, to, value, place));

    public void AddAsset(string address, Finding place) => _assets.Add((address, place));

    public void AddText(string id, Finding place) => _texts.Add((id, place));

    public void AddTranslated(StringRow text, Finding place) => _translated.Add((text, place));

    public void AddStuff(EStuffType type, string id, Finding place) => _stuffs.Add((type, id, place));

    /// <summary>Adds what was found in another table.</summary>
    public void Add(SheetColumns other)
    {
        _tables.UnionWith(other._tables);
        foreach (var (path, values) in other._keys)
            _keys.Add(path, values);

        _references.AddRange(other._references);
        _assets.AddRange(other._assets);
        _texts.AddRange(other._texts);
        _translated.AddRange(other._translated);
        _stuffs.AddRange(other._stuffs);
    }

    /// <summary>
    /// Reports each reference to a value that does not exist. References to tables that this run has not read are not checked.
    /// </summary>
    public void CheckReferences(List<Finding> findings)
    {
        foreach (var (from, to, value, place) in _references)
        {
            if (_tables.Contains(to.Split('.', '@')[0]) && !(_keys.TryGetValue(to, out var values) && values.Contains(value)))
                findings.Add(At(place, $"[Datasheet Error] {from}'s value[{value}] does not exist in {to}"));
        }
    }

    /// <summary>Reports costs and rewards that name a thing which does not exist.</summary>
    public void CheckStuffs(DataLoaders loaders, List<Finding> findings)
    {
        foreach (var (type, id, place) in _stuffs)
        {
            if (!Stuff.Exists(loaders, type, id))
                findings.Add(At(place, $"there is no {type} '{id}'"));
        }
    }

    /// <summary>Reports each text that a row needs and no table has, and each text that lacks one of the game's languages.</summary>
    public void CheckTexts(DataLoaders loaders, List<Finding> findings)
    {
        foreach (var (id, place) in _texts)
        {
            var prefix = StringTable.PrefixOf(id);
            if (StringTable.RowOf(loaders, prefix, id) is null)
                findings.Add(At(place, $"there is no text '{id}' in {StringTable.TableOf(prefix)}"));
        }

        var languages = loaders.LanguageSettingLoader.Root.DataList.Select(language => TextLanguages.CodeOf(language.Id)).ToList();
        foreach (var (text, place) in _translated)
        {
            foreach (var language in languages.Where(language => text.Text(TextLanguages.ColumnOf(language)) is null))
                findings.Add(At(place, $"the text '{text.Id}' has no '{language}'"));
        }
    }

    // Adds the cause to the finding. For a row that a `Repeat` made, it also names the values of the row's variables.
    private static Finding At(Finding place, string cause) =>
        place with
        {
            Cause = place.Cause.Length == 0 ? cause : $"{cause} (for {place.Cause})",
        };
}
