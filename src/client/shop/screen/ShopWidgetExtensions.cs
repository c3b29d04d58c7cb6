using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>What the shop's views do with plain widgets.</summary>
internal static class ShopWidgetExtensions
{
    /// <summary>One icon for each, which explains itself at a tap.</summary>
    public static void ShowGoods(this UIBaseItemList? list, IReadOnlyList<UIStuffIcon.DataParam> goods) =>
        list?.AddOrUpdateItems<UIStuffIcon>(
            goods.Count,
            (i, icon) => icon.SetData(goods[i] with { ContextParams = UIStuffIconContextParams.ShowTooltipOnly }).Apply()
        );

    /// <summary>The button says "Purchase" until the store has named the package's price.</summary>
    public static void ShowPrice(this UIORVEKButton button, PackageData package, Lifetime until) =>
        package.StorePrice.Subscribe(until, price => button.Text = price ?? StringUtil.FormatUI("Purchase"));

    /// <summary>The sprite is held as long as the lifetime. Without one the picture is empty.</summary>
    public static void ShowSprite(this Picture? picture, string? address, Lifetime until)
    {
        var sprite = string.IsNullOrEmpty(address) ? null : Assets.Get<Sprite>(address).EndWith(until).Value;
        picture.SetSpriteSafe(sprite);
        picture.SetEnabledSafe(sprite is not null);
    }

    /// <summary>For the names that the shop's rows give their pictures.</summary>
    public static void ShowPackageImage(this Picture? picture, string? name, Lifetime until) =>
        picture.ShowSprite(string.IsNullOrEmpty(name) ? null : PackageResource.Instance.PackageIllustPath + name, until);

    /// <summary>The time until the moment, running, in the place of "{0}" in a text.</summary>
    public static void ShowCountDown(this Label? label, DateTime moment, [RowOf("StringUI")] string textId, Lifetime until) =>
        TimeStringFormatter
            .GetTimeStringObservable(moment, TimeStringFormatter.ETimeFormat.CountDown)
            .Subscribe(until, time => label.SetTextSafe(StringUtil.FormatUI(textId, time)));

    /// <summary>Lists what a chest holds, beside it.</summary>
    public static void ShowContents(
        this SceneObject chest,
        [RowOf("UIToolTip")] string tooltipId,
        [RowOf("StringUI")] string titleId,
        IEnumerable<UIStuffIcon.DataParam> goods
    ) =>
        UITooltip.ShowTooltip<UITooltipRewardBox>(
            tooltipId,
            chest,
            tooltip =>
                tooltip.SetData(
                    StringTable.GetUIString(titleId),
                    goods.Select(static one => one with { ContextParams = UIStuffIconContextParams.ShowTooltipOnly })
                )
        );

    /// <summary>Goods of a store have been bought: they fly from their icon, and a toast names them.</summary>
    public static void ShowPurchased(this UIStuffIcon icon, UIStuffIcon.DataParam goods)
    {
        if (icon is { IsDead: false, IsActive: true })
            TrailEffectManager.Instance.TrailOnStuffAcquire(
                icon.Owner,
                goods.Type,
                StuffUtil.GetTemplateIdFromId(goods.Type, goods.Id),
                goods.Amount
            );
        var text = StringTable.GetUIToastTextString("StoreNormal_PurchaseSuccess");
        UIToastManager.Instance.ShowToast(
            "SystemNotice_TopHigh",
            StringUtil.SafeFormat(text, StuffUtil.GetName(goods.Type, goods.Id), goods.Amount.ToThousandSeperated())
        );
    }
}
