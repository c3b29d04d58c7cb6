namespace DataCenter;

/// <summary>The values that rows refer to, the references to them and the assets they name, over all sheets of one run.</summary>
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

    public void AddTranslated(StringRow text, Finding place) => _translated.Add((text, place));

    public void AddStuff(EStuffType type, string id, Finding place) => _stuffs.Add((type, id, place));

    /// <summary>Takes over what was met in another table.</summary>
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
        _translated.AddRange(other._translated);
        _stuffs.AddRange(other._stuffs);
    }

    /// <summary>Every reference must name a value that is there. Tables that this run has not read are not looked into.</summary>
    public void CheckReferences(List<Finding> findings)
    {
        foreach (var (from, to, value, place) in _references)
        {
            if (_tables.Contains(to.Split('.', '@')[0]) && !(_keys.TryGetValue(to, out var values) && values.Contains(value)))
            {
                findings.Add(At(place, $"[Datasheet Error] {from}'s value[{value}] does not exist in {to}"));
            }
        }
    }

    /// <summary>Costs and rewards must name what there is.</summary>
    public void CheckStuffs(DataLoaders loaders, List<Finding> findings)
    {
        foreach (var (type, id, place) in _stuffs)
        {
            if (!Stuff.Exists(loaders, type, id))
            {
                findings.Add(At(place, $"there is no {type} '{id}'"));
            }
        }
    }

    /// <summary>Every name and description that rows need must be there, in every language that the game offers.</summary>
    public void CheckTexts(DataLoaders loaders, List<Finding> findings)
    {
        foreach (var (id, place) in _texts)
        {
            var prefix = StringTable.PrefixOf(id);
            if (StringTable.RowOf(loaders, prefix, id) is null)
            {
                findings.Add(At(place, $"there is no text '{id}' in {StringTable.TableOf(prefix)}"));
            }
        }

        var languages = loaders.LanguageSettingLoader.Root.DataList.Select(language => TextLanguages.CodeOf(language.Id)).ToList();
        foreach (var (text, place) in _translated)
        {
            foreach (var language in languages.Where(language => text.Text(TextLanguages.ColumnOf(language)) is null))
            {
                findings.Add(At(place, $"the text '{text.Id}' has no '{language}'"));
            }
        }
    }

    // The place of a row that a formula made tells by which values.
    private static Finding At(Finding place, string cause) =>
        place with
        {
            Cause = place.Cause.Length == 0 ? cause : $"{cause} (for {place.Cause})",
        };
}
