namespace DataCenter.CustomLoader;

public sealed partial class BoxCustomLoader
{
    private readonly Dictionary<string, List<IStuff>> _boxRewardStuffs = [];

    /// <summary>Returns what is in a box, including gifts for the alliance. An entry is null if a player can't own the thing.</summary>
    public List<StuffData?> GetRewards(string id) =>
        _boxRewardStuffs.TryGetValue(id, out var rewards)
            ? rewards.ConvertAll(reward => Stuff.ToRecord(CustomLoaders.Loaders, reward.StuffType, reward.StuffId, reward.StuffAmount))
            : [];

    protected override bool LoadInternal(DataLoaders loaders)
    {
        _boxRewardStuffs.Clear();
        foreach (var box in Loader.Root.DataList)
        {
            var rewards = box
                .BoxDataList.Select(reward => (reward.Index, Reward: (IStuff)reward))
                .Concat(box.AllianceGiftDataList.Select(gift => (gift.Index, Reward: (IStuff)gift)));
            _boxRewardStuffs.Add(box.Id, [.. rewards.OrderBy(reward => reward.Index).Select(reward => reward.Reward)]);
        }

        return true;
    }
}
