using R3;

namespace Verdanth;

/// <summary>How much the alliance has of one currency.</summary>
public sealed class AllianceCurrency(EAllianceCurrencyType type)
{
    private readonly ReactiveProperty<long> _amountReactive = new();

    public EAllianceCurrencyType Type => type;

    /// <summary>The currency's id in the tables of texts and icons.</summary>
    public string Id { get; } = type.ToString();

    [Listed]
    public Observable<long> AmountObservable => _amountReactive;

    public long Amount
    {
        get => _amountReactive.Value;
        set => _amountReactive.Value = value;
    }
}
