/*
 * Lists the currencies in rows keyed by the enumeration member itself, each with its icon, digit
 * and the bounds of its amount as long values.
 */
namespace DataCenter.AllianceCurrency;

/// <summary>Currencies that an alliance holds in common.</summary>
[Table(110)]
public sealed partial class Root
{
    public partial CurrencyDataNode[] CurrencyDataList { get; }
}

[Row, Texts("AllianceCurrencyName")]
public sealed partial class CurrencyDataNode
{
    [Key] public partial EAllianceCurrencyType Id { get; }
    public partial string Icon { get; }
    public partial int Digit { get; }
    public partial long CurrencyMax { get; }
    public partial long CurrencyMin { get; }
}
