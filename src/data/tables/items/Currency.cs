/*
 * Keeps one row for a currency, found by its ECurrencyType.
 */
namespace DataCenter.Currency;

/// <summary>The player's currencies: icon, bounds, whether they can be traded.</summary>
[Table(8)]
public sealed partial class Root
{
    public partial CurrencyDataNode[] CurrencyDataList { get; }
}

[Row, Texts("CurrencyName", "CurrencyDesc")]
public sealed partial class CurrencyDataNode
{
    [Key] public partial ECurrencyType Id { get; }
    public partial ECurrencyType? PreCurrencyId { get; }
    public partial string Icon { get; }
    public partial int Digit { get; }
    /// <summary>
    /// Null when the row sets no upper bound. It is a long while the lower bound is an int, so
    /// compare amounts as long.
    /// </summary>
    public partial long? CurrencyMax { get; }
    public partial int? CurrencyMin { get; }
    public partial bool IsTradable { get; }
}
