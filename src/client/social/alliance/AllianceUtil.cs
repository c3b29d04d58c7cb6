using DataCenter;

namespace Verdanth;

/// <summary>The rules of alliances that many screens and map objects ask for.</summary>
public static partial class AllianceUtil
{
    /// <summary>The name with the alliance's initial before it; alone for those without an alliance.</summary>
    public static string GetFullName(string? initial, string name) =>
        string.IsNullOrEmpty(initial) ? name : StringUtil.FormatUI("Alliance_Fullname", initial, name);
}
