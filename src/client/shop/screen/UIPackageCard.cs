using DataCenter;
using PagePackageRow = DataCenter.PagePackage.PackageNode;

namespace Verdanth;

/// <summary>What all cards of a package have: its name, picture and contents, and a button with its price.</summary>
public abstract class UIPackageCard : UIShopWidget
{
    [Required]
    protected UIORVEKButton _btnPurchase;
    private Label? _txtmName;
    private Picture? _imgIllust;
    private UIBaseItemList? _goodsItemList;
    private UIBaseItemList? _tagItemList;
    private SceneObject? _objHot;

    /// <summary>Shows this package in place of the one that the card showed before.</summary>
    protected void ShowPackage(PackageData package, PagePackageRow node, Action purchase)
    {
        _shown.Clear();
        Owner.Name = package.Id;
        _txtmName.SetTextSafe(package.Name);
        _imgIllust.ShowPackageImage(node.PackageImage, _shown);
        _goodsItemList.ShowGoods(PackageHelper.ToPackageGoodsStuffs(package));
        _objHot.SetActiveSafe(node.ShowTagHot);
        _btnPurchase.ShowPrice(package, _shown);
        _btnPurchase.OnClick.Listen(_shown, purchase);
        _tagItemList?.RemoveItemAll();
        if (node is { UINumbersList.Length: > 0, ShowTagRound.Length: > 0 })
            _tagItemList?.AddItem<UIPackageTag>(node.ShowTagRound, tag => tag.SetData(node));
    }

    /// <summary>Returns a text with the row's numbers in it; empty when the row has none.</summary>
    protected static string WithNumbers([RowOf("StringUI")] string textId, PagePackageRow node) =>
        node.UINumbersList.Length > 0 ? PackageHelper.ConvertStepUpString(StringTable.GetUIString(textId), node) : "";
}
