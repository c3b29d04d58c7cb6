using NetworkMessage;

namespace Verdanth;

/// <summary>The way from a price in a store to the purchase.</summary>
internal static class StorePrice
{
    /// <summary>Leads to more of what is short, or else buys: with gems only after the player has agreed.</summary>
    public static void Pay(EStuffType type, string id, long amount, Action buy)
    {
        if (ResupplyUtil.OpenForLack([(type, id, amount)]))
            return;
        if (StuffUseNoticeUtil.CanNoticeGem(type, id))
            UIStuffUseNoticePopup.SpendGems(amount, buy);
        else
            buy();
    }
}
