using DataCenter;

namespace Verdanth;

/// The rules of alliances that many screens and map objects ask for.
public static partial class AllianceUtil
{
    /// The name with the alliance's initial before it; alone for those without an alliance.
    public static string GetFullName(string? initial, string name) =>
        string.IsNullOrEmpty(initial) ? name : StringUtil.SafeFormat(StringTable.GetUIString("Alliance_Fullname"), initial, name);
}
