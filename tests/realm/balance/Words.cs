/*
 * Picks the unit by size and formats with the invariant culture, so the table reads the same under
 * any system language.
 */
using System.Globalization;

namespace Tests.Balance;

/// <summary>Formats times and amounts for a table: short, and empty for 0.</summary>
internal static class Words
{
    /// <summary>
    /// Only exactly 0 is blank, so 20 seconds read "0 min"; 5400 seconds already read "1.5 h".
    /// </summary>
    public static string Time(double seconds) =>
        seconds switch
        {
            0 => "",
            < 5400 => Invariant($"{seconds / 60:0} min"),
            < 172800 => Invariant($"{seconds / 3600:0.0} h"),
            _ => Invariant($"{seconds / 86400:0.0} d"),
        };

    /// <summary>
    /// The size picks the unit and the sign stays: -12000 reads "-12k".
    /// </summary>
    public static string Number(double amount) =>
        Math.Abs(amount) switch
        {
            < 0.5 => "",
            < 10_000 => Invariant($"{amount:0}"),
            < 1_000_000 => Invariant($"{amount / 1000:0}k"),
            _ => Invariant($"{amount / 1_000_000:0.0}M"),
        };

    private static string Invariant(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
