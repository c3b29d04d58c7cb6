using DataCenter;
using GoodsRow = DataCenter.AllianceStore.DataNode;

namespace Verdanth;

/// <summary>
/// Base of the two windows in which an article of the alliance's store is chosen and some pieces of it are bought or stocked.
/// </summary>
public abstract class UIAllianceGoodsPopupBase : UIAlliancePopupBase
{
    [Required]
    private UIBaseItemList _goodsList;

    [Required]
    private UIStuffIcon _selectedItemStuffIcon;

    [Required]
    private UIItemAmountControl _itemAmountControl;

    [Required]
    private UICostButtonWidget _costButton;
    private Label? _nameText,
        _goodsDescText,
        _countText,
        _purseText;

    // Shown instead of the amount and the button when no piece can be bought or stocked.
    private SceneObject? _noneObject;
    private GoodsRow? _selectedNode;

    private static List<GoodsRow> Goods => [.. DataContext.Tables.AllianceStore.DataList.OrderBy(static row => row.Order)];

    /// <summary>Returns the price of one piece.</summary>
    protected abstract IStuff PriceOf(GoodsRow goods);

    /// <summary>Returns how many pieces can be bought or stocked now.</summary>
    protected abstract long MostOf(GoodsRow goods);

    protected abstract string CountTextOf(GoodsRow goods);

    /// <summary>The toast that is shown when the price cannot be paid.</summary>
    protected abstract string LackToast { get; }

    /// <summary>The question that the player must confirm before buying or stocking; null when the player has switched it off.</summary>
    protected abstract UIStuffUseNoticePopup.OptionType? Question { get; }

    protected abstract Task Send(GoodsRow goods, int amount);

    protected static long StockOf(GoodsRow goods) => Alliance.GetStoreGoodsInfo(goods.TemplateId)?.Amount ?? 0;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Alliance.OnUpdateStoreGoods.Listen(_disposables, Refresh);
        Alliance.OnUpdateAllianceCurrenciesEvent.Listen(_disposables, ShowCost);
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => ShowCost()).EndWith(_disposables);
        _itemAmountControl.AmountChanged.Listen(_disposables, _ => ShowCost());
        OnClick(_costButton.Button, OnOrderClicked);
        Select(Goods.Find(goods => MostOf(goods) > 0) ?? Goods[0]);
    }

    private void Select(GoodsRow goods)
    {
        _selectedNode = goods;
        Refresh();
        _itemAmountControl.SetAmount(1);
    }

    private void Refresh()
    {
        var (all, chosen) = (Goods, _selectedNode!);
        _goodsList.AddOrUpdateItems<UIAllianceStoreItem>(
            all.Count,
            (i, item) => item.SetData(all[i], PriceOf(all[i]), MostOf(all[i]) > 0, all[i] == chosen, () => Select(all[i]))
        );
        _selectedItemStuffIcon.SetData(chosen.GoodsNode.StuffType, chosen.GoodsNode.StuffId, 0);
        _selectedItemStuffIcon.ShowAmount = false;
        _selectedItemStuffIcon.Apply();
        _nameText.SetTextSafe(_selectedItemStuffIcon.StuffName);
        _goodsDescText.SetTextSafe(_selectedItemStuffIcon.Desc);
        _countText.SetTextSafe(CountTextOf(chosen));

        var most = MostOf(chosen);
        _itemAmountControl.SetLimits(Math.Max(1, most));
        _itemAmountControl.SetActiveSafe(most > 0);
        _costButton.SetActiveSafe(most > 0);
        _noneObject.SetActiveSafe(most <= 0);
        ShowCost();
    }

    private void ShowCost()
    {
        if (_selectedNode is null)
            return;
        var price = PriceOf(_selectedNode);
        _costButton.SetCost(
            new(price.StuffType, price.StuffId, price.StuffAmount * _itemAmountControl.Amount, UIStuffIconContextParams.UseColorOnly)
        );
        _purseText.SetTextSafe(
            $"{StuffUtil.GetName(price.StuffType, price.StuffId)}: {StuffUtil.GetAmount(price.StuffType, price.StuffId).ToThousandSeperated()}"
        );
    }

    private void OnOrderClicked()
    {
        var (goods, amount) = (_selectedNode!, (int)_itemAmountControl.Amount);
        var price = PriceOf(goods);
        var needed = price.StuffAmount * amount;
        if (!StuffUtil.IsEnoughStuff(price.StuffType, price.StuffId, needed))
            Toast(LackToast);
        else if (Question is { } question)
            UIManager.Instance.OpenPopupAsync<UIStuffUseNoticePopup>(
                "UIStuffUseNoticePopup",
                popup => popup.SetData(price.StuffType, price.StuffId, needed, () => Order(goods, amount).Forget(), question)
            );
        else
            Order(goods, amount).Forget();
    }

    private async Task Order(GoodsRow goods, int amount)
    {
        await Send(goods, amount);
        await Alliance.RequestStoreGoodsList();
    }
}
