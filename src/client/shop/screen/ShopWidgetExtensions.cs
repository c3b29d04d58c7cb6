using DataCenter;

namespace Verdanth;

/// <summary>Fills plain widgets with what the shop's views show.</summary>
internal static class ShopWidgetExtensions
{
    /// <summary>Shows an icon for each of the goods. A tap on an icon explains it.</summary>
    public static void ShowGoods(this UIBaseItemList? list, IReadOnlyList<UIStuffIcon.DataParam> goods) =>
        list?.AddOrUpdateItems<UIStuffIcon>(
            goods.Count,
            (i, icon) => icon.SetData(goods[i] with { ContextParams = UIStuffIconContextParams.ShowTooltipOnly }).Apply()
        );

    /// <summary>Shows the package's price on the button, or "Purchase" until the store has told the price.</summary>
    public static void ShowPrice(this UIORVEKButton button, PackageData package, Lifetime until) =>
        package.StorePrice.Subscribe(until, price => button.Text = price ?? StringUtil.FormatUI("Purchase"));

    /// <summary>
    /// Shows the sprite with this address, and keeps it loaded for the lifetime. Hides the picture when there is no address.
    /// </summary>
    public static void ShowSprite(this Picture? picture, string? address, Lifetime until)
    {
        var sprite = string.IsNullOrEmpty(address) ? null : Assets.Get<Sprite>(address).EndWith(until).Value;
        picture.SetSpriteSafe(sprite);
        picture.SetEnabledSafe(sprite is not null);
    }

    /// <summary>Shows a picture by the name that the shop's rows have for it.</summary>
    public static void ShowPackageImage(this Picture? picture, string? name, Lifetime until) =>
        picture.ShowSprite(string.IsNullOrEmpty(name) ? null : PackageResource.Instance.PackageIllustPath + name, until);

    /// <summary>Shows a text in which "{0}" is the time left until the moment, and keeps it up to date.</summary>
    public static void ShowCountDown(this Label? label, DateTime moment, [RowOf("StringUI")] string textId, Lifetime until) =>
        TimeStringFormatter
            .GetTimeStringObservable(moment, TimeStringFormatter.ETimeFormat.CountDown)
            .Subscribe(until, time => label.SetTextSafe(StringUtil.FormatUI(textId, time)));

    /// <summary>Lists what a chest holds, in a tooltip beside it.</summary>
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

    /// <summary>Shows that goods of a store were bought: they fly from their icon, and a toast names them.</summary>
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
