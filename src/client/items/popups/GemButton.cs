using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// What all buttons that spend gems share.
internal static class GemButton
{
    /// The button's text with the price below it.
    public static string Text([Engine.RowOf("StringUI")] string textId, long price) =>
        Text(textId, price == InstantPacks.NotForSale ? "" : StringUtil.SafeFormat(StringTable.GetUIString("PriceInGems"), price.ToThousandSeperated()));

    /// For a price of another kind.
    public static string Text([Engine.RowOf("StringUI")] string textId, string price) => price.Length == 0 ? StringTable.GetUIString(textId) ?? "" : $"{StringTable.GetUIString(textId)}<br><size=13>{price}</size>";

    /// Runs the action, or tells that the gems don't suffice.
    public static void Spend(long price, Action action)
    {
        if (!UIResupplyPopup.OpenForLack([(EStuffType.Currency, nameof(ECurrencyType.Gem), price)])) UIStuffUseNoticePopup.SpendGems(price, action);
    }
}
