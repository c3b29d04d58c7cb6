using NetworkMessage;

namespace Verdanth;

/// <summary>All entries that the player has under one key. Their sum is made anew at each change, so that no rounding stays behind.</summary>
public sealed class StatStorage
{
    private readonly List<StatValue> _activeStatList = [];

    /// <summary>When the last entry has gone, a number is 0 and a text stays.</summary>
    public StatValue ResultValue { get; private set; } = StatValue.Null;

    /// <summary>What one source adds; `StatValue.Null` for nothing.</summary>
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

    /// <summary>An entry that is not listed changes nothing.</summary>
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
