namespace Cook.Sprites;

/// <summary>Named values that the braces of a drawing can use. An inner scope sees and may hide those around it.</summary>
public sealed class Variables(Variables? outer = null)
{
    private readonly Dictionary<string, string> _values = [];

    public string? Find(string name)
    {
        for (var scope = this; scope is not null; scope = scope.Outer)
            if (scope._values.TryGetValue(name, out var value))
                return value;
        return null;
    }

    public Variables? Outer => outer;

    /// <summary>Every name with what it means here.</summary>
    public string Values => string.Join('|', Names.Distinct().Order(StringComparer.Ordinal).Select(name => $"{name}={Find(name)}"));

    private IEnumerable<string> Names => outer is null ? _values.Keys : _values.Keys.Concat(outer.Names);

    public void Set(string name, string value) => _values[name] = value;
}
