namespace DataCenter.CustomLoader;

public sealed partial class SelectCustomLoader
{
    private readonly Dictionary<string, List<IStuff>> _selectRewardStuffs = [];

    /// <summary>
    /// Returns the things to choose from. The player's choice is an index in this list. An entry is null if a player can't own the thing.
    /// </summary>
    public List<StuffData?> GetRewards(string id) =>
        _selectRewardStuffs.TryGetValue(id, out var rewards)
            ? rewards.ConvertAll(reward => Stuff.ToRecord(CustomLoaders.Loaders, reward.StuffType, reward.StuffId, reward.StuffAmount))
            : [];

    protected override bool LoadInternal(DataLoaders loaders)
    {
        _selectRewardStuffs.Clear();
        foreach (var choice in Loader.Root.DataList)
            _selectRewardStuffs.Add(choice.Id, [.. choice.SelectDataList.OrderBy(reward => reward.DisplayOrder)]);

        return true;
    }
}
