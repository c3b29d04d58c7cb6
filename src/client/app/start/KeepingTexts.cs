using System.Globalization;
using DataCenter;

namespace Verdanth;

/// <summary>Makes the texts that tell the player what has happened to the file that holds the city.</summary>
internal static class KeepingTexts
{
    private const string OtherSubject = "Saved_Rest";

    // The names of the saved city's parts, as ids of texts. Parts that are not listed share `OtherSubject`.
    private static readonly Dictionary<string, string> Subjects = new()
    {
        ["City"] = "Saved_Buildings",
        ["Decorations"] = "Saved_Buildings",
        ["Production"] = "Saved_Buildings",
        ["TimeJobs"] = "Saved_Buildings",
        ["Wallet"] = "Saved_Goods",
        ["Army"] = "Saved_Troops",
        ["TroopsAway"] = "Saved_Troops",
        ["Researches"] = "Saved_Research",
        ["Mailbox"] = "Saved_Mail",
        ["Purchases"] = "Saved_Purchases",
        ["TakenProofs"] = "Saved_Purchases",
        ["Story"] = "Saved_Tasks",
        ["DailyTasks"] = "Saved_Tasks",
        ["QuestChains"] = "Saved_Tasks",
        ["Alliances"] = "Saved_Alliance",
        ["AllianceShare"] = "Saved_Alliance",
    };

    public static string Describe(KeepingNotice notice)
    {
        if (notice.Fault == KeepingNotice.Newer)
            return Format("WorldShut_Newer", notice.File);
        if (notice.Fault.Length > 0)
            return Format("UIPopupText_UIWorldShutPopup", notice.File);
        if (notice.IsAllLost)
            return Format("UIPopupText_UIWorldDamagedPopup", Format("WorldDamaged_All"), notice.File);
        var losses = "";
        if (notice.Older.Count > 0)
            losses += Format(
                "WorldDamaged_Older",
                notice.Since?.ToLocalTime().ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture),
                List(notice.Older)
            );
        if (notice.Lost.Count > 0)
            losses += Format("WorldDamaged_Lost", List(notice.Lost));
        return File.Exists(notice.File)
            ? Format("UIPopupText_UIWorldDamagedPopup", losses, notice.File)
            : Format("WorldDamaged_Missing", losses);
    }

    // Lists the damaged parts of the file, the most important for the player first.
    private static string List(IEnumerable<string> parts)
    {
        var named = parts.Select(static part => Subjects.GetValueOrDefault(part, OtherSubject)).ToHashSet();
        return string.Join(", ", Subjects.Values.Append(OtherSubject).Distinct().Where(named.Contains).Select(static id => Format(id)));
    }

    public static string Format(string id, params object?[] values) =>
        StringUtil.SafeFormat(StringTable.GetBuiltInUIString(id) ?? "", values);
}
