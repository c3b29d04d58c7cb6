using DataCenter;

namespace Verdanth;

/// <summary>
/// One part of a price. `Amount` is all that the price asks for, not only what the player lacks. `StuffIcon` is the caller's icon that
/// shows it.
/// </summary>
public sealed record ResupplyDataParam(EStuffType Type, string Id, long Amount, UIStuffIcon? StuffIcon = null)
{
    public long Owned => StuffUtil.GetAmount(Type, Id);
    public long Missing => Math.Max(0, Amount - Owned);

    /// <summary>Null when this part is no currency.</summary>
    public ECurrencyType? Currency => Type == EStuffType.Currency ? StuffUtil.FindCurrency(Id)?.Id : null;
    public bool IsGoods => Currency is { } currency && ResupplyUtil.Goods.Contains(currency);
    public bool IsGems => Currency is ECurrencyType.Gem or ECurrencyType.Gem_Free;

    /// <summary>The item's row in the store; null when this part is no item, or is not sold.</summary>
    public DataCenter.StoreNormal.DataNode? StoreRow => Type == EStuffType.Item ? DataContext.Tables.StoreNormal.GetDataNode(Id) : null;

    public static ResupplyDataParam Of(IStuff cost) => new(cost.StuffType, cost.StuffId, cost.StuffAmount);

    public static ResupplyDataParam Of(UIStuffIcon icon) => new(icon.StuffType, icon.StuffId, icon.Amount, icon);

    /// <summary>Lets the caller's icon show anew whether the player has enough, unless it shows something else by now.</summary>
    public void RefreshIcon()
    {
        if (StuffIcon.IsAlive() && StuffIcon.StuffId == Id)
            StuffIcon.Apply();
    }
}
