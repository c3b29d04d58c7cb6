namespace Verdanth;

/// <summary>Checks that the player can and will pay a price, before something is bought.</summary>
internal static class StorePrice
{
    /// <summary>
    /// Runs `buy` if the player can pay; a price in gems is confirmed first. Otherwise offers more of what the player lacks.
    /// </summary>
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
