using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What all buttons that spend gems share.</summary>
internal static class GemButton
{
    /// <summary>The button's text with the price below it. While the player has fewer gems it is grey.</summary>
    public static void Show(UIORVEKButton button, [Engine.RowOf("StringUI")] string textId, long price)
    {
        button.Text = Text(textId, price);
        button.SetPrice(EStuffType.Currency, nameof(ECurrencyType.Gem), price == InstantPacks.NotForSale ? 0 : price);
    }

    /// <summary>A button's text with the price below it.</summary>
    public static string Text([Engine.RowOf("StringUI")] string textId, long price) =>
        Text(textId, price == InstantPacks.NotForSale ? "" : StringUtil.FormatUI("PriceInGems", price.ToThousandSeperated()));

    /// <summary>For a price of another kind.</summary>
    public static string Text([Engine.RowOf("StringUI")] string textId, string price) =>
        price.Length == 0 ? StringTable.GetUIString(textId) ?? "" : $"{StringTable.GetUIString(textId)}<br><size=16>{price}</size>";

    /// <summary>Runs the action once the player has agreed to the price, or leads to more gems.</summary>
    public static void Spend(long price, Action action)
    {
        if (!TellLack(price))
            UIStuffUseNoticePopup.SpendGems(price, action);
    }

    /// <summary>True when the gems don't suffice: the player has been led to more, or told that this is not for sale.</summary>
    public static bool TellLack(long price)
    {
        if (price != InstantPacks.NotForSale)
            return ResupplyUtil.OpenForLack([(EStuffType.Currency, nameof(ECurrencyType.Gem), price)]);
        UIToastManager.Instance.ShowToast("Fail_NotForSale");
        return true;
    }
}
