using DataCenter;

namespace Verdanth;

/// <summary>Opens the window that helps a player who cannot pay a price.</summary>
public static class ResupplyUtil
{
    /// <summary>The currencies that the resupply window offers, in the order of its tabs.</summary>
    internal static readonly ECurrencyType[] Goods = [ECurrencyType.Food, ECurrencyType.Wood, ECurrencyType.Stone, ECurrencyType.Gold];

    /// <summary>True when the player has too little for at least one of these costs.</summary>
    [Listed]
    public static bool IsNotEnough(IEnumerable<UIStuffIcon>? resources) => resources?.Any(static icon => icon.IsNotEnough) ?? false;

    /// <summary>Returns true when the player lacks a part of this price, and shows how to get it, or tells that it is missing.</summary>
    public static bool OpenForLack(IEnumerable<(EStuffType Type, string Id, long Amount)> costs) =>
        OpenForLack(costs.Select(static cost => new ResupplyDataParam(cost.Type, cost.Id, cost.Amount)));

    public static bool OpenForLack(IEnumerable<IStuff> costs) => OpenForLack(costs.Select(ResupplyDataParam.Of));

    /// <summary>
    /// Returns true when the player lacks a part of the price that these icons show, and shows how to get it. The icons are updated as the
    /// player gets what was missing.
    /// </summary>
    public static bool OpenForLack(IEnumerable<UIStuffIcon> costs) => OpenForLack(costs.Select(ResupplyDataParam.Of));

    /// <summary>
    /// Handles a tap on one cost by opening the window with more of it, if there is one. Returns true when the player has too little of a
    /// currency or of an item in `ResupplyList`: then the tap does nothing else. Returns false for all other costs.
    /// </summary>
    public static bool CheckLackAmount(ResupplyDataParam cost)
    {
        var isShort = cost.Missing > 0;
        switch (cost.Type)
        {
            case EStuffType.Item when DataContext.Tables.ResupplyList.GetDataNode(cost.Id) is not null:
                UIResupplyMainPopup.Open(cost);
                return isShort;
            case EStuffType.Currency:
                if (isShort && cost.IsGoods)
                    GetMore([cost]).Forget();
                else if (isShort && cost.IsGems)
                    UIResupplyChaosGemPopup.Open();
                return isShort;
            case EStuffType.AllianceCurrency:
                return AllianceManager.Instance.IsJoined && isShort;
            default:
                return false;
        }
    }

    /// <summary>Collects what the player's buildings have ready, and offers items for what is still missing.</summary>
    internal static async Task GetMore(IReadOnlyCollection<ResupplyDataParam> goods)
    {
        if (await CollectReady(goods) && goods.Any(static cost => cost.Missing > 0))
            UIResupplyMainPopup.Open(goods, hasTargetAmount: true);
    }

    /// <summary>
    /// Collects what the player's buildings have ready of the goods that are missing. Returns false when the player has opened or closed a
    /// window meanwhile.
    /// </summary>
    internal static async Task<bool> CollectReady(IEnumerable<ResupplyDataParam> goods)
    {
        var window = UIManager.Instance.GetLastOpenedPopup();
        foreach (var cost in goods)
        {
            if (cost is { Missing: > 0, Currency: { } currency })
                await BuildingBalloonManager.Instance.CollectByType(currency);
            cost.RefreshIcon();
        }
        return window == UIManager.Instance.GetLastOpenedPopup();
    }

    /// <summary>
    /// Opens the search for fields of a good on the map, at a level that fills the player's troop. While that search is locked, goes to the
    /// building that makes the good instead.
    /// </summary>
    internal static void GoToSource(ECurrencyType? good)
    {
        var (field, maker) = good switch
        {
            ECurrencyType.Food => (EFieldSearchType.Plantation, EBuildingType.Orchard),
            ECurrencyType.Wood => (EFieldSearchType.Woodland, EBuildingType.LumberMill),
            ECurrencyType.Stone => (EFieldSearchType.StoneMine, EBuildingType.Quarry),
            _ => (EFieldSearchType.GoldVein, EBuildingType.GoldMining),
        };
        if (UIFieldSearchLayerPopup.IsLocked(field))
        {
            Prerequisite.GoTo(maker);
            return;
        }
        // A higher level that the player has chosen before is kept.
        var chosen = FieldObjectManager.Instance.LatestFieldSearchInfo.GetSearchLevel(field);
        var level = Math.Max(chosen, FieldSearchRows.GetFittingPointLevel(field));
        ShortcutManager.Instance.StartShortcut($"OpenFieldObjectSearchLayerPopup({field},{level},Search)");
    }

    private static bool OpenForLack(IEnumerable<ResupplyDataParam> costs)
    {
        var lacking = costs.Where(static cost => cost.Missing > 0).ToList();
        if (lacking.Count == 0)
            return false;
        var first = lacking[0];
        if (lacking.Exists(static cost => cost.IsGoods || cost.StoreRow is not null))
            UIManager.Instance.OpenPopupAsync<UIResupplyPrePopup>("UIResupplyPrePopup", popup => popup.SetData(lacking));
        else if (first.IsGems)
            UIResupplyChaosGemPopup.Open();
        else if (first is { Type: EStuffType.Point, Id: nameof(EPointType.ActionPoint) })
            UIActionPointChargePopup.Open();
        else
            UIToastManager.Instance.ShowToastFormat("Fail_NotEnoughStuff", StuffUtil.GetName(first.Type, first.Id));
        return true;
    }
}
