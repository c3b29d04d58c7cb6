namespace DataCenter;

/// <summary>A number for each member of an enumeration. Loading fails when a member has no number.</summary>
internal sealed class SettingTable<TSetting>
    where TSetting : struct, Enum
{
    private readonly Dictionary<TSetting, int> _values = [];

    /// <summary>Sets the numbers. Rows whose id is not a member's name are ignored.</summary>
    public void Fill(IEnumerable<(string Id, int Value)> rows)
    {
        _values.Clear();
        foreach (var (id, value) in rows)
        {
            if (Enum.IsDefined(typeof(TSetting), id))
                _values.Add(Enum.Parse<TSetting>(id), value);
        }
    }

    public bool IsComplete()
    {
        var missing = Enum.GetValues<TSetting>().Where(setting => !_values.ContainsKey(setting)).ToList();
        return missing.Count == 0 ? true : throw new InvalidDataException($"There is no row for {string.Join(", ", missing)}.");
    }

    public int GetValue(TSetting setting) => _values.GetValueOrDefault(setting);
}
