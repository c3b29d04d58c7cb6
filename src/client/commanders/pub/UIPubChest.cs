/*
 * Shows one chest of the pub and turns clicks into requests to open it. `SetData` must come first:
 * it stores the table row and the callback, then `UpdateElements` draws the state that
 * `PubManager` holds, and has to be called again when that state or the number of keys changes.
 * Opening is left to the callback, while rewards for stamps are claimed here, directly from the
 * server.
 */
using ClientNetwork;
using DataCenter;
using ChestRow = DataCenter.BuildingPub.DataNode;

namespace Verdanth;

/// <summary>One kind of chest in the pub: its free openings, the ways to pay for more, and the player's stamps for openings.</summary>
public sealed class UIPubChest : UIWidget
{
    /// <summary>
    /// The flags tell how the chest is paid for: `byFree` for a free opening, `byGem` for paying
    /// the store's price of a key, and neither for using keys the player owns.
    /// </summary>
    public delegate void OpenAction(UIPubChest chest, long count, bool byFree, bool byGem);

    [Required]
    private UIORVEKButton _freeOpenButton;

    [Required]
    private UICostButtonWidget _costOpenButton,
        _costOpenManyButton;
    private SceneObject? _layoutFreeObject,
        _layoutCooltimeObject;
    private Label? _nameText,
        _openCountPrefixText,
        _openCountText;
    private UIORVEKText? _nextFreeTimeText;
    private UIPubMileage? _pubMileage;
    private OpenAction? _onClickOpen;

    /// <summary>The chest's table row; null until `SetData`.</summary>
    public ChestRow? Data { get; private set; }

    private long ItemCount => StuffUtil.GetAmount(EStuffType.Item, Data?.KeyItem ?? "");
    /// <summary>
    /// The player's keys, up to the limit: with 30 keys and a limit of 20 this is 20, with 12 keys
    /// it is 12.
    /// </summary>
    private long ManyCount => Math.Min(EGeneralSetting.AllOpenChestCountLimit.GetNodeValue(), ItemCount);

    // The store's price of a key, while the player has none; otherwise null.
    private DataCenter.StoreNormal.CostNode? KeyPrice =>
        ItemCount < 1 ? DataContext.Tables.StoreNormal.GetDataNode(Data?.KeyItem ?? "")?.CostNode : null;

    public void SetData(ChestRow data, OpenAction onClickOpen)
    {
        (Data, _onClickOpen) = (data, onClickOpen);
        _nameText.SetTextSafe(StringTable.GetGachaNameString(data.RewardDataNode.StuffId));
        _openCountPrefixText.SetTextSafe(StringTable.GetUIString(data.ChestType == EChestType.GoldChest ? "FreeChest" : "DailyFreeChest"));
        UpdateElements();
    }

    public void UpdateElements()
    {
        // Without a row there is nothing to draw, so a refresh before `SetData` does nothing.
        if (Data is null)
            return;
        var info = PubManager.Instance.GetOrCreateChestInfo(Data.ChestType);
        // A silver chest with 3 free openings a day, 1 of them used, shows "2 / 3".
        _openCountText.SetTextSafe($"{info.FreePurchasableCount} / {info.FreeChestCount}");
        // The silver chest keeps this part while it cools, because its daily count still matters
        // then. For other chests the waiting time takes its place.
        _layoutFreeObject.SetActiveSafe(!info.IsCooling || Data.ChestType == EChestType.SilverChest);
        _layoutCooltimeObject.SetActiveSafe(info.IsCooling);
        if (info.IsCooling)
            _nextFreeTimeText?.SetTime(info.FreePurchasableTime);

        var context = UIStuffIconContextParams.ShowLackAmountPopupWithColor;
        var key = new UIStuffIcon.DataParam(EStuffType.Item, Data.KeyItem, 1, context);
        // Either the free button or the cost button is shown. A silver chest with no openings left
        // today isn't cooling, but `IsFree` is false as well, so it shows the cost.
        _freeOpenButton.SetActiveSafe(info.IsFree);
        _costOpenButton.SetActiveSafe(!info.IsFree);
        // Shows the store's price if the player has no key and the store sells it, otherwise one
        // key.
        _costOpenButton.SetCost(KeyPrice is { } price ? new(price, context) : key);
        _costOpenManyButton.SetActiveSafe(!info.IsFree && ItemCount >= EGeneralSetting.AllOpenChestCount.GetNodeValue());
        _costOpenManyButton.SetData(StringUtil.FormatUI("OpenAll", ManyCount));
        _costOpenManyButton.SetCost(key with { Amount = ManyCount });
        UpdateMileage();
    }

    protected override void CheckBindings()
    {
        _freeOpenButton.OnClick.Listen(Life, () => _onClickOpen?.Invoke(this, 1, byFree: true, byGem: false));
        _costOpenButton.Button.OnClick.Listen(Life, OnCostOpenButtonClicked);
        _costOpenManyButton.Button.OnClick.Listen(Life, OnCostManyButtonClicked);
    }

    private void UpdateMileage()
    {
        // A null track hides the stamps: the feature is locked, or `PubManager` holds no reward to
        // claim for this chest.
        var track =
            Data is null || ContentsHelper.IsLocked(EContentsKey.GachaMileage) ? null : PubManager.Instance.GetMileageData(Data.ChestType);
        _pubMileage.SetActiveSafe(track is not null);
        if (track is not null)
            _pubMileage?.SetData(track, UIPubMileage.PointsOf(track), claimed => OnClickMileageReward(claimed).Forget());
    }

    private void OnCostOpenButtonClicked()
    {
        // The price is worked out again at the click, so the payment follows the keys owned now,
        // even if the button was drawn earlier.
        if (KeyPrice is { } price)
            StorePrice.Pay(
                price.StuffType,
                price.StuffId,
                price.StuffAmount,
                () => _onClickOpen?.Invoke(this, 1, byFree: false, byGem: true)
            );
        else
            _onClickOpen?.Invoke(this, 1, byFree: false, byGem: false);
    }

    private void OnCostManyButtonClicked()
    {
        // Read once, so that the number in the question is also the number opened, even if the
        // keys change before the player answers.
        var count = ManyCount;
        var key = StringTable.GetItemNameString(Data?.KeyItem ?? "");
        UIManager.Instance.Ask("KeyUseNotice", () => _onClickOpen?.Invoke(this, count, byFree: false, byGem: false), count, key);
    }

    // Claims a reward for stamps. The reply replaces the chest's next reward, but `track` still holds the claimed one.
    private async Task OnClickMileageReward(PubManager.MileageData track)
    {
        var reply = await NetworkManager.Instance.Send<SC_PUBMILEAGE_REWARD>(new CS_PUBMILEAGE_REWARD { pointType = track.PointType });
        if (reply?.result != EResultCS.Success)
            return;
        UIGetMileageRewardEffectPopup.Open(track.StuffData);
        // The screen may have been closed during the wait. The reward is shown even then, but the
        // widget is redrawn only while it is open.
        if (IsStillOpen)
            UpdateMileage();
    }
}
