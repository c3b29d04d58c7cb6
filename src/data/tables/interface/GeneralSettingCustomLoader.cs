/*
 * Turns the rows of GeneralSetting into a lookup by enum member. LoadInternal must fill it before
 * GetValue can answer from it, and PostLoadInternal passes on whether the filled lookup is
 * complete.
 */
namespace DataCenter.CustomLoader;

public sealed partial class GeneralSettingCustomLoader
{
    private readonly SettingTable<EGeneralSetting> _settings = new();

    public int GetValue(EGeneralSetting key) => _settings.GetValue(key);

    protected override bool LoadInternal(DataLoaders loaders)
    {
        _settings.Fill(Loader.Root.DataList.Select(row => (row.Id, row.SettingValueNode.Value)));
        return true;
    }

    protected override bool PostLoadInternal(DataLoaders loaders) => _settings.IsComplete();
}
