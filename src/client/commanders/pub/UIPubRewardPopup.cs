using DataCenter;

namespace Verdanth;

/// <summary>
/// Window for many rewards at once, which appear one after another. Then the gauge of stamps for opened chests fills up. A tap or a switch
/// to another program skips the animation.
/// </summary>
public sealed class UIPubRewardPopup : UIPopupBase
{
    [Required]
    private UIBaseItemList _rewardItemList;
    private SceneObject? _openCompleteActiveObject,
        _noticeObject;

    // Says that the packages of resources are in the bag. The main screen counts them only once they are opened.
    private SceneObject? _bagNotice;
    private UIPubMileage? _pubMileage;

    private int _columns = 6;

    // The most rows of rewards up to which the window grows. Further rows are scrolled to.
    private int _mostRows = 3;

    // Canvas units.
    private float _rowHeight = 116;

    // The seconds from one reward to the next.
    private float _interval = 0.12f;

    private UIStuffIcon.DataParam[] _rewards = [];
    private bool _trailEffectOnOff,
        _collectionCommander,
        _hasMileage,
        _isSkipped;

    /// <summary>Whether a commander among the rewards is owned already, or was won twice. Such doubles become statues.</summary>
    public static bool HasDouble(IEnumerable<UIStuffIcon.DataParam> rewards, Predicate<string> isOwned) =>
        rewards.Any(one => one.Type == EStuffType.Commander && (one.Amount > 1 || isOwned(one.Id)));

    /// <summary>Whether there are packages of resources among the rewards. They go to the bag, where the player opens them.</summary>
    public static bool HasSupplies(IEnumerable<UIStuffIcon.DataParam> rewards) =>
        rewards.Any(static one => ItemOf(one)?.InventoryCategory == EItemInventoryCategory.Resource);

    /// <summary>
    /// Adds up equal rewards, and sorts them: commanders first, from the rarest down, then items in the order of the bag.
    /// </summary>
    public static UIStuffIcon.DataParam[] Merge(IEnumerable<StuffData> rewards) =>
        [
            .. rewards
                .Select(StuffUtil.ToParam)
                .GroupBy(static one => (one.Type, one.Id))
                .Select(static same => same.First() with { Amount = same.Sum(static one => one.Amount) })
                .OrderBy(static one => one.Type != EStuffType.Commander)
                .ThenBy(static one => one.Type != EStuffType.Item)
                .ThenByDescending(static one => CommanderOf(one)?.Rarity)
                .ThenBy(static one => ItemOf(one)?.InventoryCategory)
                .ThenBy(static one => ItemOf(one)?.GroupId ?? "", StringComparer.Ordinal)
                .ThenBy(static one => ItemOf(one)?.Order ?? CommanderOf(one)?.DisplayOrder)
                .ThenBy(static one => StuffUtil.GetTemplateIdFromId(one.Type, one.Id)),
        ];

    /// <summary>
    /// Call this before the window opens. With `trailEffect`, the rewards fly to the main screen's counters when the window closes. With
    /// `collectionCommander`, a notice says that doubles become statues.
    /// </summary>
    public void SetData(IEnumerable<UIStuffIcon.DataParam> rewards, bool trailEffect, bool collectionCommander) =>
        (_rewards, _trailEffectOnOff, _collectionCommander) = ([.. rewards], trailEffect, collectionCommander);

    /// <summary>
    /// Call this before the window opens. The gauge of stamps will fill from `pointsBefore` to the number that the player has now.
    /// </summary>
    public void SetMileageData(PubManager.MileageData track, long pointsBefore)
    {
        _hasMileage = true;
        _pubMileage?.SetData(track, pointsBefore);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _openCompleteActiveObject.SetActiveSafe(false);
        _noticeObject.SetActiveSafe(_collectionCommander);
        _bagNotice.SetActiveSafe(!_collectionCommander && HasSupplies(_rewards));
        _pubMileage.SetActiveSafe(_hasMileage);
        var rows = Math.Clamp((_rewards.Length + _columns - 1) / _columns, 1, _mostRows);
        _frame?.MakeRect().Extra += new System.Numerics.Vector2(0, (rows - 1) * _rowHeight);
        NewInputManager.Instance.OnInputHappened.Listen(_disposables, OnInputHappened);
        _disposables.Run(Reveal);
    }

    protected override void HandleClose()
    {
        base.HandleClose();
        if (_trailEffectOnOff)
            _rewardItemList.ForEach<UIStuffIcon>(static icon => icon.PlayTrailEffect());
    }

    private static DataCenter.CommanderBasic.DataNode? CommanderOf(UIStuffIcon.DataParam one) =>
        one.Type == EStuffType.Commander ? DataContext.Tables.CommanderBasic.GetDataNode(one.Id) : null;

    private static DataCenter.ItemNormal.DataNode? ItemOf(UIStuffIcon.DataParam one) =>
        one.Type == EStuffType.Item ? DataContext.Tables.ItemNormal.GetDataNode(one.Id) : null;

    private async Task Reveal(CancellationToken token)
    {
        foreach (var reward in _rewards)
        {
            _rewardItemList.AddItem<UIStuffIcon>(icon => Fill(icon, reward));
            if (_isSkipped)
                continue;
            SoundEventContainer.Play("pub_reveal");
            await Wait.Seconds(_interval, token);
        }
        if (_hasMileage && _pubMileage is not null)
        {
            var run = _pubMileage.PlayEffect();
            if (_isSkipped)
                _pubMileage.StopEffect();
            await run;
            token.ThrowIfCancellationRequested();
        }
        _openCompleteActiveObject.SetActiveSafe(true);
    }

    private static void Fill(UIStuffIcon icon, UIStuffIcon.DataParam reward)
    {
        icon.SetData(reward with { ContextParams = UIStuffIconContextParams.ShowTooltipOnly });
        icon.Amount = reward.Amount;
        icon.Apply();
        icon.PlayRewardEffectByRarity();
    }

    private void OnInputHappened()
    {
        _isSkipped = true;
        _pubMileage?.StopEffect();
    }
}
