using DataCenter;
using static DataCenter.StringTable;

namespace Verdanth;

/// <summary>
/// Looks up texts of the table `StringMail` and fills in values. Values are shown as plain text, since most of them are names that players
/// chose.
/// </summary>
public static class MailTexts
{
    public static string Summary(string key, params object?[] values) => Fill(EStringPrefix.MailSummary, key, values);

    public static string Title(string key, params object?[] values) => Fill(EStringPrefix.MailTitle, key, values);

    public static string Body(string key, params object?[] values) => Fill(EStringPrefix.MailBody, key, values);

    public static string Prefix(string key) => Fill(EStringPrefix.Prefix, key, []);

    public static string Popup(string key, params object?[] values) => Fill(EStringPrefix.MailPopup, key, values);

    public static string RankInfo(string key, params object?[] values) => Fill(EStringPrefix.RankInfo, key, values);

    private static string Fill(EStringPrefix prefix, string key, object?[] values) =>
        StringUtil.SafeFormat(
            StringTable.GetString(prefix, key) ?? "",
            Array.ConvertAll(values, static value => value is string text ? Markup.Literal(text) : value)
        );
}
