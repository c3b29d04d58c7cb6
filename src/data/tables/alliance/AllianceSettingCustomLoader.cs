/*
 * Turns the rows of `GeneralSettingList` into values that `GetValue` finds by enum member, and
 * checks that the set is complete.
 */
namespace DataCenter.CustomLoader;

public sealed partial class AllianceSettingCustomLoader
{
    /// <summary>
    /// Filled by `LoadInternal`, so `GetValue` depends on loading having run.
    /// </summary>
    private readonly SettingTable<EAllianceSetting> _settings = new();

    public int GetValue(EAllianceSetting key) => _settings.GetValue(key);

    /// <summary>Whether an alliance's tag may have this letter.</summary>
    public static bool IsTagLetter(char letter) => char.IsAsciiLetterOrDigit(letter) || "-#%&@^_~+=".Contains(letter);

    protected override bool LoadInternal(DataLoaders loaders)
    {
        _settings.Fill(Loader.Root.GeneralSettingList.Select(row => (row.Id, row.Value)));
        return true;
    }

    /// <summary>
    /// Needs the filled table, so it can't be moved ahead of `LoadInternal`.
    /// </summary>
    protected override bool PostLoadInternal(DataLoaders loaders) => _settings.IsComplete();
}
