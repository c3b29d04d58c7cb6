/*
 * Checks texts against fixed lists, finding banned words anywhere inside a text but reserved words
 * only as a whole name.
 */
namespace Realm;

/// <summary>The words that are forbidden in names, letters and chat.</summary>
public static class Words
{
    private static readonly string[] Banned = ["idiot", "stupid", "바보", "멍청이"];
    private static readonly string[] Reserved = ["admin", "system", "운영자"];

    /// <summary>
    /// A null text passes. Case is ignored, so "Stupidity" gives FailedBanWord.
    /// </summary>
    public static EResultCS Check(params string?[] texts) =>
        texts.Any(text => Banned.Any(word => text?.Contains(word, StringComparison.OrdinalIgnoreCase) == true))
            ? EResultCS.FailedBanWord
            : EResultCS.Success;

    public static EResultCS CheckName(string name)
    {
        if (name.Any(char.IsControl) || name != name.Trim())
            return EResultCS.FailedInvalidLetter;
        // "Admin" is refused here, while "admin2" goes on to Check and passes.
        return Reserved.Contains(name, StringComparer.OrdinalIgnoreCase) ? EResultCS.FailedReservedWord : Check(name);
    }
}
