using OBase.Network;

namespace Verdanth;

/// <summary>
/// A list of quests that are claimed from their rows, one at a time: the rewards fly to their counters, the server is asked, the row fades
/// out, and the list is built anew.
/// </summary>
/// <param name="quests">Returns the quests to list, in their order.</param>
public sealed class QuestClaimList<TRow, TQuest>(UIScrollListView list, Func<IEnumerable<TQuest>> quests, Action<TRow, TQuest> show)
    : IDisposable
    where TRow : class, IQuestRow
    where TQuest : QuestAttainment
{
    private List<TQuest> _shown = [];
    private bool _receivingReward;
    private bool _isOver;

    /// <summary>Shows the list from its top, and forgets a claim that is under way.</summary>
    public void Reset()
    {
        list.Initialize(
            index => _shown[index],
            _ => new OrvekScrollVHExtention<TRow, TQuest>(show),
            onItemFadeRemovingFinished: _ => OnFaded()
        );
        _receivingReward = false;
        Rebuild(keepPlace: false);
    }

    /// <summary>Fades out the row of the first listed quest among those that were rewarded. Other changes are shown after that.</summary>
    public void Update(IReadOnlyList<QuestAttainment> rewarded)
    {
        if (list.IsRemoving)
            return;
        if (rewarded.FirstOrDefault(_shown.Contains) is { } claimed)
            list.ItemFadeRemove(claimed);
        else
            Rebuild(keepPlace: true);
    }

    /// <summary>Claims a quest's reward. True when the server has paid it.</summary>
    public async Task<bool> Claim<TReply>(TQuest quest, INetworkSerializable request)
        where TReply : class, INetworkSerializable, IHasResult
    {
        if (_receivingReward || _isOver)
            return false;
        _receivingReward = true;
        list.GetViewHolderByItem(quest)?.Extention.Root.FindBelow<TRow>()?.PlayRewardTrail();
        var isPaid = await NetworkManager.Instance.Send<TReply>(request) is { Result: EResultCS.Success };
        // Once a reward is paid, other quests can be claimed only when this quest's row has faded out. If a new day has already removed the
        // row, they can be claimed at once.
        if (!isPaid || !_shown.Contains(quest))
            _receivingReward = false;
        return isPaid;
    }

    public void Dispose()
    {
        _isOver = true;
        list.CancelRemove();
    }

    private void OnFaded()
    {
        _receivingReward = false;
        if (!_isOver)
            Rebuild(keepPlace: true);
    }

    private void Rebuild(bool keepPlace)
    {
        _shown = [.. quests()];
        list.ResetItems(_shown.Count, keepPlace);
    }
}
