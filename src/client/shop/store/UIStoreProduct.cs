namespace Verdanth;

/// <summary>A product of the VIP store or of the merchants, with a discount and a price. It can be sold out.</summary>
public abstract class UIStoreProduct : UIShopWidget
{
    [Required]
    protected UIStuffIcon _goodsIcon;

    [Required]
    protected UICostButtonWidget _costButton;
    protected Label? _nameText;
    protected SceneObject? _soldOut;
    private SceneObject? _discount;
    private Label? _discountText;

    /// <summary>
    /// Shows the product's price and discount in place of those shown before. `buy` runs once the player can pay and has agreed.
    /// </summary>
    protected void ShowProduct(UIStuffIcon.DataParam cost, int discount, Action buy)
    {
        _shown.Clear();
        _discount.SetActiveSafe(discount > 0);
        _discountText.SetTextSafe(StringUtil.FormatUI("Shop_Discount", discount));
        _costButton.Button.OnClick.Listen(_shown, () => StorePrice.Pay(cost.Type, cost.Id, cost.Amount, buy));
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => ShowCost()).EndWith(_shown);
        ShowCost();

        void ShowCost() => _costButton.SetCost(cost with { ContextParams = UIStuffIconContextParams.UseColorOnly });
    }
}
