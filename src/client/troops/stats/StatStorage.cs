namespace Verdanth;

/// <summary>
/// All stats of the player with the same key, and their sum. The sum is computed anew at each change, so that rounding errors don't add up.
/// </summary>
public sealed class StatStorage
{
    private readonly List<StatValue> _activeStatList = [];

    /// <summary>The sum of all stats. When the last one is removed, a number becomes 0 and a text stays.</summary>
    public StatValue ResultValue { get; private set; } = StatValue.Null;

    /// <summary>The sum of the stats from one source; `StatValue.Null` when there are none.</summary>
    public StatValue this[EStatReason reason]
    {
        get
        {
            StatValue? sum = null;
            foreach (var one in _activeStatList)
                if (one.StatReason == reason)
                    sum = sum is null ? one : sum + one;
            return sum is null or { Number: 0, Text: "" } ? StatValue.Null : sum;
        }
    }

    public IEnumerable<StatValue> GetSpecificStat(string statId) => _activeStatList.Where(one => one.StatId == statId);

    public void Add(StatValue entry)
    {
        _activeStatList.Add(entry);
        AddUp();
    }

    /// <summary>Removes a stat. One that is not in the list is ignored.</summary>
    public void Subtract(StatValue entry)
    {
        var index = _activeStatList.FindIndex(entry.IsSameEntry);
        if (index < 0)
            return;
        _activeStatList.RemoveAt(index);
        AddUp();
    }

    public void Subtract(EStatReason reason)
    {
        if (_activeStatList.RemoveAll(one => one.StatReason == reason) > 0)
            AddUp();
    }

    private void AddUp() =>
        ResultValue =
            _activeStatList.Count > 0 ? _activeStatList.Aggregate(static (sum, one) => sum + one) : ResultValue with { Number = 0 };
}
