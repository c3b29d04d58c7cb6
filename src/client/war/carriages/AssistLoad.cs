using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>The goods chosen for one carriage. Amounts are before tax; what is left of them after it must fit into the carriage.</summary>
public sealed class AssistLoad
{
    private readonly SortedDictionary<ECurrencyType, long> _chosen = [];

    /// <summary>In per cent.</summary>
    public decimal TaxRate { get; set; }

    /// <summary>The most that may arrive.</summary>
    public long Capacity { get; set; }

    public long Chosen => _chosen.Values.Sum();

    /// <summary>What arrives.</summary>
    public long Carried => _chosen.Values.Sum(amount => TerritoryRules.AfterTax(amount, TaxRate));

    /// <summary>What fills the carriage by itself, before tax.</summary>
    public long MostOfOneKind => BeforeTax(Capacity);

    public long this[ECurrencyType currency] => _chosen.GetValueOrDefault(currency);

    /// <summary>Takes as much of the wish as the player can spare and the other goods leave room for.</summary>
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
