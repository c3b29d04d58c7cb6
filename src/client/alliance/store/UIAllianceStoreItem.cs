/*
 * Draws one article for whichever window lists it. The window passes the price, the availability,
 * the selection and the action for a tap, while the stock and the new mark are looked up here.
 */
using DataCenter;

namespace Verdanth;

/// <summary>An article in the list of the alliance's store, with its stock and its price.</summary>
public sealed class UIAllianceStoreItem : UIWidget
{
    [Required]
    private UIORVEKButton _button;

    [Required]
    private UIStuffIcon _icon;
    private SceneObject? _selectedObject;
    private AlphaGroup? _fade;
    private Picture? _priceIcon;
    private Label? _priceText,
        _stockText;
    private Action? _select;

    public void SetData(DataCenter.AllianceStore.DataNode goods, IStuff price, bool isAvailable, bool isSelected, Action select)
    {
        // Null when the alliance has no entry for the article, which then shows a stock of 0 and
        // no new mark.
        var stock = AllianceManager.Instance.GetStoreGoodsInfo(goods.TemplateId);
        _select = select;
        Owner.Name = goods.Id;
        _icon.SetData(goods.GoodsNode.StuffType, goods.GoodsNode.StuffId, 0);
        (_icon.ShowAmount, _icon.HasDetailInfo, _icon.IsNew) = (false, true, stock?.IsNew == true);
        _icon.Apply();
        _button.Text = _icon.StuffName;
        _selectedObject.SetActiveSafe(isSelected);
        // Only the look changes; an unavailable article can still be tapped and selected.
        _fade?.Alpha = isAvailable ? 1 : 0.5f;
        _stockText.SetTextSafe(StringUtil.FormatUI("AllianceStoreItemCount", (stock?.Amount ?? 0).ToThousandSeperated()));
        _priceIcon.SetSpriteSafe(StuffUtil.GetIcon(price.StuffType, price.StuffId));
        _priceText.SetTextSafe(price.StuffAmount.ToThousandSeperated());
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        // Reads the action at the time of the tap, so one listener serves the row however often
        // SetData replaces the action.
        _button.OnClick.Listen(Life, () => _select?.Invoke());
    }
}
