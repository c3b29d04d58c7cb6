using DataCenter;

namespace Verdanth;

/// <summary>Helps buttons that spend gems: shows the price, and asks the player before it is paid.</summary>
internal static class GemButton
{
    /// <summary>Shows a text with the price below it on a button. The button is grey while the player has too few gems.</summary>
    public static void Show(UIORVEKButton button, [Engine.RowOf("StringUI")] string textId, long price)
    {
        button.Text = Text(textId, price);
        button.SetPrice(EStuffType.Currency, nameof(ECurrencyType.Gem), price == InstantPacks.NotForSale ? 0 : price);
    }

    /// <summary>Returns a button's text with the price below it.</summary>
    public static string Text([Engine.RowOf("StringUI")] string textId, long price) =>
        Text(textId, price == InstantPacks.NotForSale ? "" : StringUtil.FormatUI("PriceInGems", price.ToThousandSeperated()));

    /// <summary>Returns a button's text with another text in small letters below it; only the first when `price` is empty.</summary>
    public static string Text([Engine.RowOf("StringUI")] string textId, string price) =>
        price.Length == 0 ? StringTable.GetUIString(textId) ?? "" : $"{StringTable.GetUIString(textId)}<br><size=16>{price}</size>";

    /// <summary>Runs the action once the player has agreed to the price. Without enough gems, shows where to get more instead.</summary>
    public static void Spend(long price, Action action)
    {
        if (!TellLack(price))
            UIStuffUseNoticePopup.SpendGems(price, action);
    }

    /// <summary>Returns true when the player can't pay, and shows where to get more gems; for `NotForSale`, shows a toast.</summary>
    public static bool TellLack(long price)
    {
        if (price != InstantPacks.NotForSale)
            return ResupplyUtil.OpenForLack([(EStuffType.Currency, nameof(ECurrencyType.Gem), price)]);
        UIToastManager.Instance.ShowToast("Fail_NotForSale");
        return true;
    }
}
