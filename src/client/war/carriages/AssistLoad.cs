using DataCenter;

namespace Verdanth;

/// <summary>
/// The goods chosen for one carriage. The amounts are before tax, and what is left of them after tax must fit into the carriage.
/// </summary>
public sealed class AssistLoad
{
    private readonly SortedDictionary<ECurrencyType, long> _chosen = [];

    /// <summary>The tax in per cent.</summary>
    public decimal TaxRate { get; set; }

    /// <summary>How many goods the carriage can bring, after tax.</summary>
    public long Capacity { get; set; }

    public long Chosen => _chosen.Values.Sum();

    /// <summary>The goods that arrive, after tax.</summary>
    public long Carried => _chosen.Values.Sum(amount => TerritoryRules.AfterTax(amount, TaxRate));

    /// <summary>How much of a single resource fills the carriage, before tax.</summary>
    public long MostOfOneKind => BeforeTax(Capacity);

    public long this[ECurrencyType currency] => _chosen.GetValueOrDefault(currency);

    /// <summary>
    /// Chooses an amount of a resource. It is `wish`, cut to what the player can spare (`assistable`) and to the room that the other goods
    /// leave.
    /// </summary>
    public void Choose(ECurrencyType currency, long wish, long assistable)
    {
        _chosen.Remove(currency);
        var most = Math.Min(assistable, BeforeTax(Capacity - Carried));
        var amount = Math.Min(wish, most);
        if (amount > 0)
            _chosen[currency] = amount;
    }

    public List<CurrencyData> ToRecords() => [.. _chosen.Select(static one => new CurrencyData { type = one.Key, amount = one.Value })];

    private long BeforeTax(long arriving) => TaxRate < 100 ? (long)(arriving * 100m / (100 - TaxRate)) : 0;
}
