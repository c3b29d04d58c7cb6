namespace DataCenter.Currency;

/// The player's currencies: icon, bounds, whether they can be traded.
[Table(8)]
public sealed partial class Root
{
    public CurrencyDataNode[] CurrencyDataList { get; private set; }
}

[Row, Texts("CurrencyName", "CurrencyDesc")]
public sealed partial class CurrencyDataNode
{
    [Key] public ECurrencyType Id { get; private set; }
    public ECurrencyType? PreCurrencyId { get; private set; }
    public string Icon { get; private set; }
    public int Digit { get; private set; }
    public long? CurrencyMax { get; private set; }
    public int? CurrencyMin { get; private set; }
    public bool IsTradable { get; private set; }
}
