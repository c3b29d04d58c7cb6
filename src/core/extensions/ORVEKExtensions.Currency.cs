using System.Globalization;
using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>Shortens amounts as the shown language does: in steps of a thousand or of ten thousand.</summary>
public static partial class ORVEKExtensions
{
    /// <summary>
    /// Shortens the amount. Round down what the player owns and round up what something costs, so that an amount never seems to suffice
    /// when it does not.
    /// </summary>
    public static string ToCurrencyFormat(this long amount, bool roundUp) =>
        CurrentFormatType() is { } type ? amount.ToCurrencyFormat(roundUp, type) : amount.ToThousandSeperated();

    public static string ToCurrencyFormat(this long amount, bool roundUp, EFormatType formatType) =>
        formatType switch
        {
            EFormatType.Digit3 => amount.ToDigit3(roundUp),
            EFormatType.Digit4 => amount.ToDigit4(roundUp),
            _ => amount.ToThousandSeperated(),
        };

    public static string ToDigit3(this long amount, bool roundUp) =>
        amount switch
        {
            >= 1_000_000_000 => Shortened(amount, roundUp, 9, "Digit3_3"),
            >= 1_000_000 => Shortened(amount, roundUp, 6, "Digit3_2"),
            >= 1_000 => Shortened(amount, roundUp, 3, "Digit3_1"),
            _ => amount.ToThousandSeperated(),
        };

    public static string ToDigit4(this long amount, bool roundUp) =>
        amount switch
        {
            >= 100_000_000 => Shortened(amount, roundUp, 8, "Digit4_2"),
            >= 10_000 => Shortened(amount, roundUp, 4, "Digit4_1"),
            _ => amount.ToThousandSeperated(),
        };

    /// <summary>Returns the amount divided by 10 to the power of `digit`. The result has one decimal while it is below 1,000.</summary>
    public static string ToCurrencyFormat(this long amount, bool roundUp, int digit)
    {
        var rounded = roundUp ? MathUtil.IntegerCeil(amount, digit - 1) : MathUtil.IntegerFloor(amount, digit - 1);
        var units = rounded / Math.Pow(10, digit);
        return units < 1000
            ? units.ToString("f1", CultureInfo.CurrentCulture)
            : (roundUp ? Math.Ceiling(units) : Math.Floor(units)).ToString("f0", CultureInfo.CurrentCulture);
    }

    /// <summary>
    /// Shortens a label's text that is a number, and keeps the pair of markup tags around it. Returns any other text as it is.
    /// </summary>
    public static string? ToCurrencyFormat(this string? amountString, bool roundUp)
    {
        if (string.IsNullOrEmpty(amountString))
            return amountString;
        var number = StringUtil.GetRemovedTagString(amountString).Replace(CultureInfo.CurrentCulture.NumberFormat.NumberGroupSeparator, "");
        if (!Util.TryParse(number, out long amount) || CurrentFormatType() is not { } type)
            return amountString;
        var text = amount.ToCurrencyFormat(roundUp, type);
        if (!amountString.Contains('<'))
            return text;
        var tags = StringUtil.Tag().Matches(amountString);
        return tags.Count == 2 ? tags[0].Value + text + tags[1].Value : text;
    }

    private static string Shortened(long amount, bool roundUp, int digit, string format) =>
        StringUtil.SafeFormat(
            StringTable.GetString(StringTable.EStringPrefix.CurrencyFormat, format),
            amount.ToCurrencyFormat(roundUp, digit)
        );

    // The format of the shown language, or else of English; null until the tables are loaded.
    private static EFormatType? CurrentFormatType()
    {
        if (DataContext.Tables?.LanguageSetting is not { } languages)
            return null;
        var language = Enum.TryParse<ELanguageType>(DataContext.Language, out var parsed) ? parsed : ELanguageType.en;
        return (languages.GetDataNode(language) ?? languages.GetDataNode(ELanguageType.en))?.FormatType;
    }
}
