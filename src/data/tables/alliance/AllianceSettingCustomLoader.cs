namespace DataCenter.CustomLoader;

public sealed partial class AllianceSettingCustomLoader
{
    private readonly SettingTable<EAllianceSetting> _settings = new();

    public int GetValue(EAllianceSetting key) => _settings.GetValue(key);

    protected override bool LoadInternal(DataLoaders loaders)
    {
        _settings.Fill(Loader.Root.GeneralSettingList.Select(row => (row.Id, row.Value)));
        return true;
    }

    protected override bool PostLoadInternal(DataLoaders loaders) => _settings.IsComplete();
}
