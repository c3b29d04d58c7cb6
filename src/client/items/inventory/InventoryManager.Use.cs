/*
 * Checks whether an item may be used, sends the request that fits its kind and tells the player
 * the outcome. `UseItem` is the entry from the bag and picks one path by the item's flags;
 * `UsePack` and `UseVipPoints` can also be called directly, and they take goods of the store as
 * well as owned items. Checks and questions come before the request, so a refusal there spends
 * nothing. After success, buffs, packs, boxes and choices end in `PostProcessItemUse`, which
 * raises `OnItemUse`, while VIP points and builders end in `TellUse`, which only shows a toast.
 */
using ClientNetwork;
using DataCenter;

namespace Verdanth;

/// <summary>Uses items, each kind in its own way. Every use returns true only when the server has accepted it.</summary>
public sealed partial class InventoryManager
{
    /// <summary>An item that was used, and what the server gave for it.</summary>
    public readonly record struct ItemUseResultEventData(ItemNormal UseItem, IReadOnlyList<StuffData> RewardStuffs);

    /// <summary>
    /// Raised before the toasts and the reward popup of the same use. Uses that end in `TellUse` do
    /// not raise it.
    /// </summary>
    public Signal<ItemUseResultEventData> OnItemUse { get; } = new();

    private static NetworkManager Net => NetworkManager.Instance;
    private static UIToastManager Toasts => UIToastManager.Instance;

    /// <summary>Buys goods of the store into the inventory, without a question.</summary>
    public static async Task<bool> RequestStoreBuy(DataCenter.StoreNormal.DataNode goods, long count)
    {
        var request = new CS_STORE_BUY
        {
            storeType = EStoreType.Normal,
            templateId = goods.TemplateId,
            count = (int)count,
        };
        return IsSuccess(await Net.Send<SC_STORE_BUY>(request));
    }

    /// <summary>Returns the id of the toast that says why the player has no use for such an item any more; null for most items.</summary>
    public static string? WhyUseless(DataCenter.ItemNormal.DataNode item)
    {
        // The VIP rule comes first. The builder rule compares ids, so it fits no item when
        // `BuilderItemId` is null.
        var vip = MyCharacterContextManager.Instance.Vip;
        if (item.IsVipUp && vip.IsMaxVip)
            return "FailedVipUse";
        return item.Id == BuilderItemId && vip.ExistBuildLineStat() ? "Failed_AllBuildLinePermanentUse" : null;
    }

    /// <summary>
    /// Uses the item in the way of the first rule below that fits it. An item that cannot be used from the bag does nothing.
    /// </summary>
    public async Task<bool> UseItem(ItemNormal item, long count)
    {
        if (!item.Row.IsImmediate || count < 1)
            return false;
        // A shortcut only leads the player elsewhere, so the result is false and no use is
        // recorded in `LastTryUsingItemId`.
        if (item.Row.ShortCutCommand is { Length: > 0 } command)
        {
            ShortcutManager.Instance.StartShortcut(command);
            return false;
        }
        GameStarter.ExtraContextData.LastTryUsingItemId = item.Name;
        // The order matters, because an item may fit several rules and the first one wins. The
        // last rule takes whatever is left as a pack, so a new kind of item needs its own line
        // above it.
        return item switch
        {
            { IsBuffItem: true } => await UseBuff(item),
            { IsSelectItem: true } => await UseSelect(item, count),
            { IsBoxItem: true } => await UseBox(item, count),
            { IsTeleportItem: true } => await UseTeleport(item),
            { IsChangeCivilizationItem: true } => false,
            { Row.IsVipUp: true } => await UseVipPointsFromBag(item, count),
            { IsRallyNpcSpawnItem: true } => await UseNpcSpawn(item),
            _ when item.Id == BuilderItemId => await HireBuilder(item, count),
            _ => await UsePack(item, count),
        };
    }

    /// <summary>Turns packs into what they hold. The packs are the player's own, chosen from a crate, or bought from the store.</summary>
    public async Task<bool> UsePack(ItemNormal item, long count)
    {
        // Checked before the request, so packs that would pass the limit stay unspent.
        if (PassesCurrencyMax(item.Content, count))
        {
            Toasts.ShowToast("ResupplyLimitValue");
            return false;
        }
        // Null means refused; an empty list is still a success.
        if (await RequestPack(item, count) is not { } rewards)
            return false;
        // The copy carries the content's row, since the toast for currency reads the currency's
        // name from `Row`.
        PostProcessItemUse(rewards, item with { Row = item.Content }, count);
        return true;
    }

    /// <summary>
    /// Turns the player's medals into VIP points, or buys medals and uses them at once. Asks first when more than `VipOverPoint` points
    /// would go beyond the last level.
    /// </summary>
    public async Task<bool> UseVipPoints(ItemNormal item, long count)
    {
        if (WhyUseless(item.Row) is { } refusal)
        {
            Toasts.ShowToast(refusal);
            return false;
        }
        var vip = MyCharacterContextManager.Instance.Vip;
        // With 900 points, 4 medals of 50 and a maximum of 1000, the excess is 900 + 200 - 1000 =
        // 100. It is negative while the last level is not reached, and then no question is asked.
        var excess = vip.VipPoint + (item.Row.VipPointInfoNode?.VipPointAmount ?? 0) * count - VipInfo.GetMaxRequireVipPoint();
        if (
            excess > Tables.Vip.VipInfoNode.VipOverPoint
            && !await UIManager.Instance.AskAsync("UIVipOverPoint", excess.ToThousandSeperated())
        )
            return false;
        // Owned medals are named by their stack, goods of the store by their template id. Both
        // replies are held as `IHasResult`, so that `TellUse` can judge either.
        IHasResult? reply = item.IsOwnItem
            ? await Net.Send<SC_VIP_POINT_ITEM_USE>(new CS_VIP_POINT_ITEM_USE { itemObjectId = item.ItemObjectId, amount = count })
            : await Net.Send<SC_VIP_GOODS_BUY_AND_USE>(
                new CS_VIP_GOODS_BUY_AND_USE { goodsTID = item.Goods?.TemplateId ?? 0, amount = (int)count }
            );
        return TellUse(reply, item, count);
    }

    private static string? BuilderItemId => Tables.BuildingBuildCenter.GetDataNode("Building_BuildCenter")?.PreBuildLineAddCostNode.StuffId;

    /// <summary>
    /// A missing reply counts as a failure.
    /// </summary>
    private static bool IsSuccess(IHasResult? reply) => reply?.Result == EResultCS.Success;

    private static bool TellUse(IHasResult? reply, ItemNormal item, long count)
    {
        if (IsSuccess(reply))
            Toasts.ShowToastFormat("UseItemNotice", item.Name, count.ToThousandSeperated());
        return IsSuccess(reply);
    }

    /// <summary>
    /// Reaching the maximum exactly is allowed: with 950 of 1000, one pack of 30 gives 980 and
    /// passes, while two give 1010 and are stopped. A currency that is not found has no limit here,
    /// because a comparison with null is false. Packs that hold no currency are not limited either.
    /// </summary>
    private static bool PassesCurrencyMax(DataCenter.ItemNormal.DataNode pack, long count) =>
        pack.RewardTypeInfoNode is { StuffType: EStuffType.Currency } reward
        && StuffUtil.GetAmount(reward.StuffType, reward.StuffId) + reward.StuffAmount * count
            > StuffUtil.FindCurrency(reward.StuffId)?.CurrencyMax;

    // Opens packs and returns what they held; null when the server has refused.
    private static async Task<List<StuffData>?> RequestPack(ItemNormal item, long count)
    {
        // Goods of the store are sorted out first, as the two requests below need the id of a
        // stack the player owns.
        if (!item.IsOwnItem)
        {
            var purchase = new CS_REWARD_GOODS_BUY_AND_USE { goodsTID = item.Goods?.TemplateId ?? 0, amount = (int)count };
            return await Net.Send<SC_REWARD_GOODS_BUY_AND_USE>(purchase) is { result: EResultCS.Success } bought ? bought.rewardList : null;
        }
        if (item.SelectRewardTarget is not null)
        {
            var choice = new CS_RESOURCE_RESUPPLY_BY_SELECT
            {
                selectItemOID = item.ItemObjectId,
                amount = (int)count,
                index = item.SelectIndex,
            };
            return await Net.Send<SC_RESOURCE_RESUPPLY_BY_SELECT>(choice) is { result: EResultCS.Success } chosen
                ? chosen.rewardList
                : null;
        }
        var use = new CS_ITEM_USE { itemObjectId = item.ItemObjectId, amount = count };
        return await Net.Send<SC_ITEM_USE>(use) is { result: EResultCS.Success } used ? used.rewardList : null;
    }

    /// <summary>
    /// Takes no count: one buff item is used at a time, and it brings no reward list.
    /// </summary>
    private async Task<bool> UseBuff(ItemNormal item)
    {
        if (item.Row.BuffTypeInfoNode?.RefNodeBy_BuffId() is not { } buff || !await MayUseBuff(buff))
            return false;
        if (!IsSuccess(await Net.Send<SC_BUFF_ITEM_USE>(new CS_BUFF_ITEM_USE { itemObjectId = item.ItemObjectId })))
            return false;
        PostProcessItemUse([], item, 1);
        return true;
    }

    // Returns whether the buff may be used. Shows why not, or asks before a running buff is replaced.
    private static async Task<bool> MayUseBuff(DataCenter.BuffInfo.DataNode buff)
    {
        // The peace shield has a refusal of its own, which is tested before the general rules for
        // running buffs.
        if (buff.BuffType == EBuffType.PeaceShield && BuffManager.Instance.GetShieldRefusal() is { } refusal)
        {
            Toasts.ShowToast(refusal);
            return false;
        }
        var use = BuffManager.Instance.CheckBuff(buff.TemplateId, out var text);
        // The question shows the time left of the running buff, its start plus its duration minus
        // now: one of 3600 seconds that began 45 minutes ago shows 15 minutes. If no running buff
        // is found, the code falls through to the last line and returns false.
        if (use == BuffManager.EBuffUse.Replaces && BuffManager.Instance.FindReplaced(buff) is var (_, running))
            return await UIManager.Instance.AskAsync(
                text,
                StringTable.GetBuffNameString(BuffManager.RowOf(running)?.Id ?? ""),
                GetTimeText(running.startTime.AddSeconds(running.buffApplyTypeValue) - TimeUtil.Now),
                StringTable.GetBuffNameString(buff.Id),
                GetTimeText(TimeSpan.FromSeconds(buff.ApplyTypeValue))
            );
        // An empty text means that the refusal is silent.
        if (use == BuffManager.EBuffUse.Refused && text.Length > 0)
            Toasts.ShowToastFormat("Fail_BuffDuplicateError", text, StringTable.GetBuffNameString(buff.Id));
        return use == BuffManager.EBuffUse.Allowed;
    }

    private static string GetTimeText(TimeSpan time) => TimeStringFormatter.GetTimeString(time, TimeStringFormatter.ETimeFormat.CountDown);

    private async Task<bool> UseSelect(ItemNormal item, long count)
    {
        // Stays -1 unless a button event of the popup sets it, so closing the popup in another way
        // cancels the use.
        var index = -1;
        var choice = UIManager.Instance.OpenPopupAsync<UIRewardPopup>(
            "UIItemSelectPopup",
            popup =>
            {
                popup.SetDataWithSelectMode(item.RewardsList, count);
                popup.SubscribeButtonEvents(_ => index = popup.SelectedItemIndex);
            }
        );
        await UIManager.UntilClosed(choice);
        if (index < 0)
            return false;
        // The popup's index starts at 0 and the request's at 1, so the first reward is sent as 1.
        var request = new CS_SELECT_ITEM_USE
        {
            itemObjectId = item.ItemObjectId,
            amount = count,
            index = index + 1,
        };
        if (await Net.Send<SC_SELECT_ITEM_USE>(request) is not { result: EResultCS.Success } reply)
            return false;
        PostProcessItemUse(reply.rewardList, item, count);
        return true;
    }

    private async Task<bool> UseBox(ItemNormal item, long count)
    {
        var reply = await Net.Send<SC_BOX_ITEM_USE>(new CS_BOX_ITEM_USE { itemObjectId = item.ItemObjectId, amount = count });
        // This failure gets a toast of its own and then still ends in the false below.
        if (reply?.result == EResultCS.FailedBattlePassNotRunning)
            Toasts.ShowToast("FailedBattlePassSchedule");
        if (reply?.result != EResultCS.Success)
            return false;
        PostProcessItemUse(reply.rewardList, item, count);
        return true;
    }

    private async Task<bool> UseVipPointsFromBag(ItemNormal item, long count)
    {
        if (!await UseVipPoints(item, count))
            return false;
        // Read only after the server has accepted the points. Callers that use `UseVipPoints`
        // directly don't get this popup from it.
        if (MyCharacterContextManager.Instance.Vip.VipLevelUp)
            UIVipPopupLevelUp.Open();
        return true;
    }

    private static async Task<bool> HireBuilder(ItemNormal item, long count)
    {
        if (WhyUseless(item.Row) is { } refusal)
        {
            Toasts.ShowToast(refusal);
            return false;
        }
        // The request carries only the number of builders and `useGem = false`, not the item's
        // stack.
        var request = new CS_CONSTRUCTION_WORKER_HIRE { amount = (int)count, useGem = false };
        return TellUse(await Net.Send<SC_CONSTRUCTION_WORKER_HIRE>(request), item, count);
    }

    private void PostProcessItemUse(List<StuffData> rewards, ItemNormal item, long count)
    {
        // Must come before the return for lottery items, whose display depends on this event.
        OnItemUse.Raise(new ItemUseResultEventData(item, rewards));
        GameStarter.ExtraContextData.LastAcceptUsingItemId = item.Name;
        // Listeners of `OnItemUse` show what the player has won with a lottery item.
        if (item.IsGachaItem)
            return;
        // One toast at most is shown. For currency it names the sum of the rewards, so 300 and 200
        // are told as 500, and for other items the count that was used.
        if (item.IsBuffItem)
            Toasts.ShowToastFormat("UseBuffTypeItemNotice", item.Name);
        else if (item.IsCurrencyRewardItem)
            Toasts.ShowToastFormat(
                "UseRewardCurrencyItemNotice",
                StringTable.GetCurrencyNameString(item.Row.RewardTypeInfoNode!.StuffId),
                rewards.Sum(static reward => reward.amount).ToThousandSeperated()
            );
        else
            Toasts.ShowToastFormat("UseItemNotice", item.Name, count.ToThousandSeperated());
        // Only boxes and choices list their rewards in a popup, and not when the list is empty.
        if (rewards.Count > 0 && (item.IsBoxItem || item.IsSelectItem))
            UIRewardSystem.Instance.ShowPopup(rewards, StuffUtil.FindIcon(item.Row.Icon));
    }
}
