/*
 * Draws one list row for an item and passes clicks to the caller's `use`. IsOwnItem decides which
 * button shows: an own item is used directly, while one of the store goes through GemButton.Spend
 * first.
 */
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Something that helps right now: the player's own things can be used, those of the store bought.</summary>
public sealed class UIItemUseListItem : UIWidget
{
    [Required]
    private UIStuffIcon _stuffIcon = null!;

    [Required]
    private UIORVEKButton _button = null!;

    [Required]
    private UIORVEKButton _costButton = null!;
    private Label? _txtmItemName,
        _txtmItemInfo;

    public void SetData(ItemNormal item, Action<ItemNormal> use)
    {
        _stuffIcon.SetDataByItemNormal(item).ShowAmount = item.IsOwnItem;
        _stuffIcon.Apply();
        _txtmItemName.SetTextSafe(item.Row.ItemName_Id);
        // For a choice out of a crate, the name stays the crate's and the description is that of
        // the chosen item.
        _txtmItemInfo.SetTextSafe(item.Content.ItemDesc_Id);
        _button.Owner.Active = item.IsOwnItem;
        _costButton.Owner.Active = !item.IsOwnItem;
        _costButton.Text = item.IsOwnItem ? "" : StringUtil.FormatUI("PriceInGems", item.Price.ToThousandSeperated());
        (_button.Owner.Name, _costButton.Owner.Name) = ($"Use_{item.Id}", $"Buy_{item.Id}");
        // Drops the listeners of an earlier call; otherwise one click would also use the item
        // shown before.
        _disposables.Clear();
        _button.OnClick.Listen(_disposables, () => use(item));
        _costButton.OnClick.Listen(_disposables, () => GemButton.Spend(item.Price, () => use(item)));
    }
}
