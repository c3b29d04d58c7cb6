namespace DataCenter.AllianceCurrency;

/// Currencies that an alliance holds in common.
[Table(110)]
public sealed partial class Root
{
    public CurrencyDataNode[] CurrencyDataList { get; private set; }
}

[Row, Texts("AllianceCurrencyName")]
public sealed partial class CurrencyDataNode
{
    [Key] public EAllianceCurrencyType Id { get; private set; }
    public string Icon { get; private set; }
    public int Digit { get; private set; }
    public long CurrencyMax { get; private set; }
    public long CurrencyMin { get; private set; }
}
