namespace Cook.Sprites;

/// <summary>
/// Named values that the formulas of a drawing can use. A scope also has the values of the scope around it, unless it sets them itself.
/// </summary>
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

    /// <summary>All names and their values in this scope, as one text.</summary>
    public string Values => string.Join('|', Names.Distinct().Order(StringComparer.Ordinal).Select(name => $"{name}={Find(name)}"));

    private IEnumerable<string> Names => outer is null ? _values.Keys : _values.Keys.Concat(outer.Names);

    public void Set(string name, string value) => _values[name] = value;
}
