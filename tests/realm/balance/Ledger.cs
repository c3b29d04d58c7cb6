using DataCenter;

namespace Tests.Balance;

/// <summary>Keeps what a player owns, and how much of each thing was earned in which way and spent for which purpose.</summary>
internal sealed class Ledger(DataTables tables)
{
    private readonly Worth _worth = new(tables);
    private readonly Dictionary<string, double> _owned = [];
    private readonly Dictionary<(string Entry, string Thing), double> _entries = [];

    public double this[string thing] => _owned.GetValueOrDefault(thing);

    public void Earn(string way, IEnumerable<IStuff> rewards)
    {
        foreach (var (thing, amount) in _worth.Of(rewards))
            Earn(way, thing, amount);
    }

    public void Earn(string way, string thing, double amount)
    {
        _owned[thing] = this[thing] + amount;
        Note(way, thing, amount);
    }

    public void Take(string purpose, string thing, double amount)
    {
        _owned[thing] = this[thing] - amount;
        Note(purpose, thing, amount);
    }

    /// <summary>Pays the whole price, or nothing. Returns whether the player could pay.</summary>
    public bool Pay(string purpose, IReadOnlyCollection<(string Thing, double Amount)> price)
    {
        if (price.Any(one => this[one.Thing] < one.Amount))
            return false;
        foreach (var (thing, amount) in price)
            Take(purpose, thing, amount);
        return true;
    }

    /// <summary>Records an amount of something that cannot be owned, such as time.</summary>
    public void Note(string entry, string thing, double amount) =>
        _entries[(entry, thing)] = _entries.GetValueOrDefault((entry, thing)) + amount;

    /// <summary>A copy of all entries up to now.</summary>
    public Dictionary<(string Entry, string Thing), double> Copy() => new(_entries);
}
