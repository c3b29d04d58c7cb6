/*
 * Combines two sources: the building list held by `AllianceManager`, and a resource reply that
 * gives the field counts and a new `TerritoryBonus`. Both are requested on opening or shortly
 * before, and again at each `SyncSeconds` interval. Between replies a faster timer runs
 * `OnSyncAmountInfo`, which reads the growing bonus into the icons, sets the collect button and
 * refreshes the cards. Collecting empties the local bonus once the server agrees. Waits and
 * listeners are tied to `_disposables`.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The window about the alliance's land: its buildings by type, its resource fields, and the player's share of what they yield.
/// </summary>
public sealed class UIAllianceTerritoryPopup : UIPopupBase
{
    private const float SyncSeconds = 60;

    [Required]
    private UIBaseItemList _groupItemList;

    [Required]
    private UIORVEKButton _receiveButton;

    private Map<ECurrencyType, UIStuffIcon> _resourceStuffIcons = [];
    private List<AllianceResourceCountData> _resourceCountData = [];
    /// <summary>
    /// Null until the first successful resource reply; the icons show 0 meanwhile.
    /// </summary>
    private TerritoryBonus? _bonus;

    /// <summary>Fetches the alliance's buildings, then opens the window. Returns null when it did not open.</summary>
    public static async Task<UIAllianceTerritoryPopup?> Open()
    {
        var alliance = AllianceManager.Instance;
        // Membership is tested after the wait, so it reflects what is known once the building list
        // has been requested.
        if (
            !await UIManager.Instance.AskBeforeOpening("UIAllianceTerritoryPopup", alliance.RequestAllianceBuildingList)
            || !alliance.IsJoined
        )
            return null;
        return await UIManager.Instance.OpenPopupAsync<UIAllianceTerritoryPopup>("UIAllianceTerritoryPopup");
    }

    // The temple's level from which a member can collect his share.
    private static int NeededLevel => EAllianceSetting.TerritoryBonusCurrencyGetCityLevel.GetNodeValue();

    /// <summary>
    /// Without city data the level counts as 0, so collecting stays blocked whenever the needed
    /// level is 1 or more.
    /// </summary>
    private static bool IsTempleTooLow => (MyCharacterContextManager.Instance.MyCityData?.GetLevel() ?? 0) < NeededLevel;

    // True when there is nothing to collect; false as long as the server has not sent the amounts.
    private bool HasNothing => _bonus is not null && _resourceStuffIcons.All(static one => one.Value.Amount == 0);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _bonus = null;
        _resourceCountData = [];
        foreach (var (currency, icon) in _resourceStuffIcons)
            icon.SetDataByCurrency(currency, 0, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        _receiveButton.OnClick.Listen(_disposables, () => _disposables.Run(OnReceiveClicked));
        AllianceManager.Instance.OnSyncObjectListEvent.Listen(_disposables, UpdateGroups);
        Util.PeriodicCall(OnSyncInfo, SyncSeconds).EndWith(_disposables);
        // Amounts grow locally with the clock, so this timer needs no request to the server.
        Util.PeriodicCall(OnSyncAmountInfo, 1).EndWith(_disposables);
        _disposables.Run(UpdateAllianceResourceInfo);
        UpdateGroups();
    }

    private void OnSyncInfo()
    {
        AllianceManager.Instance.RequestAllianceBuildingList().Forget();
        _disposables.Run(UpdateAllianceResourceInfo);
    }

    private async Task UpdateAllianceResourceInfo(CancellationToken token)
    {
        // Cancelling the token ends this wait, so a late reply no longer touches the window. A
        // null or failed reply keeps the previous counts and bonus.
        var reply = await AllianceManager.Instance.RequestSyncAllianceResourceObject().WaitAsync(token);
        if (reply?.result != EResultCS.Success)
            return;
        _resourceCountData = reply.allianceResourceCountData;
        _bonus = new TerritoryBonus(reply);
        UpdateGroups();
        OnSyncAmountInfo();
    }

    private void UpdateGroups()
    {
        var world = MyCharacterContextManager.Instance.MyWorldType();
        // A type without a `VisibleWorldType` takes the current world as its own and is therefore
        // shown in every world.
        var types = Array.FindAll(DataContext.Tables.AllianceBuildingType.DataList, type => (type.VisibleWorldType ?? world) == world);
        // The extra group holds the resource fields and comes last: with 4 visible types there are
        // 5 groups, and index 4 gets the counts.
        _groupItemList.AddOrUpdateItems<UIAllianceBuildingGroup>(
            types.Length + 1,
            (index, group) =>
            {
                if (index < types.Length)
                    group.SetData(types[index]);
                else
                    group.UseAsAllianceResourceGroup(_resourceCountData);
            }
        );
    }

    private void OnSyncAmountInfo()
    {
        foreach (var (currency, icon) in _resourceStuffIcons)
            icon.UpdateAmount(_bonus?.GetAmount(currency) ?? 0, bApply: true);
        // `OnReceiveClicked` repeats both tests to tell the player the reason. Before the first
        // reply only the temple's level can dim the button.
        _receiveButton.State = IsTempleTooLow || HasNothing ? EUIButtonState.Dimmed : EUIButtonState.Normal;
        foreach (var group in _groupItemList.GetItems<UIAllianceBuildingGroup>())
            group.UpdateCards();
    }

    private async Task OnReceiveClicked(CancellationToken token)
    {
        if (IsTempleTooLow)
        {
            UIToastManager.Instance.ShowToastFormat("FailedTerritoryBonusCurrencyGetCityLevel", NeededLevel);
            return;
        }
        if (HasNothing)
        {
            UIToastManager.Instance.ShowToast("Failed_NothingToCollect");
            return;
        }
        var reply = await AllianceManager.Instance.RequestAllianceResourceReceiveCurrency().WaitAsync(token);
        if (reply?.result != EResultCS.Success)
            return;
        // Has to run before the bonus is emptied and the icons are refreshed, because it picks the
        // icons by the amounts they still show.
        foreach (var (_, icon) in _resourceStuffIcons)
            if (icon.Amount > 0)
                icon.PlayTrailEffect();
        // Restarts growth from 0 at once, without waiting for the next resource reply.
        _bonus?.Empty();
        AllianceManager.Instance.HasMaxCurrencyInStorage = false;
        ReddotManager.Instance.Refresh(ReddotTagHelper.AllianceReddotTag);
        OnSyncAmountInfo();
    }
}
