/*
 * Lists a fund's levels and leads the player from buying the package, through opening its box, to
 * the premium track. OnUpdated derives the step from two facts, whether the box is in the bag and
 * whether premium is registered, and sets the buttons to match. GuideOf adds a text about the
 * premium rewards already within reach.
 */
namespace Verdanth;

/// <summary>
/// A growth fund's levels, and the buttons that lead to its premium rewards: one buys the package, the other opens the package's box.
/// </summary>
public sealed class UIPackageGrowthFundPage : UIPackagePageBase
{
    [Required]
    private UIORVEKButton _btnPurchase;

    [Required]
    private UIORVEKButton _btnUnLock;

    [Required]
    private UIBaseItemList _growthFundPhaseList;
    private UIStuffIcon? _unlockIcon;
    private Label? _vipConditionText,
        _growthFundGuideText;
    private SceneObject? _objRegistered;

    public override void OnUpdated(PackagePageDataBase page)
    {
        base.OnUpdated(page);
        if (page is not GrowthFundPageData fund)
            return;
        var phases = fund.GetGrowthFundPhaseDataList();
        // Each item also gets the whole list, because a tap on one reward claims the others
        // waiting on its track.
        _growthFundPhaseList.AddOrUpdateItems<UIPackageItemGrowthFund>(phases.Count, (i, item) => item.SetData(phases[i], phases));

        var package = fund.SpecialPackageDataContext.PackageData;
        var hasBox = package.OwnedBox is not null;
        // Without box or registration the package is for sale; with a box but no registration the
        // unlock button shows; once registered neither does.
        var isForSale = !fund.IsPremiumRegistered && !hasBox;
        _btnPurchase.SetActiveSafe(isForSale);
        _btnPurchase.ShowPrice(package, _shown);
        _btnPurchase.OnClick.Listen(_shown, () => Packages.PurchaseSpecialPackage(fund.SpecialPackageDataContext));
        _vipConditionText.SetActiveSafe(isForSale && package.RequiredVipLevel > 0);
        _vipConditionText.SetTextSafe(StringUtil.FormatUI("Package_VIP_RequiredVIPLevel", package.RequiredVipLevel));
        _btnUnLock.SetActiveSafe(!fund.IsPremiumRegistered && hasBox);
        _btnUnLock.OnClick.Listen(_shown, () => package.UseOwnedBox().Forget());
        if (package.BoxGoods is { } box)
            _unlockIcon?.SetData(box).Apply();
        _objRegistered.SetActiveSafe(fund.IsPremiumRegistered);
        _growthFundGuideText.SetActiveSafe(!fund.IsPremiumRegistered);
        _growthFundGuideText.SetTextSafe(GuideOf(phases));
    }

    private static string GuideOf(IReadOnlyList<GrowthFundPhaseData> phases)
    {
        // The phases are sorted by level, so an uncleared first phase means the lowest level is
        // not reached yet. An empty list gets this text too.
        if (phases is not [{ IsQuestCleared: true }, ..])
            return StringUtil.FormatUI("GrowthFundGuide_1");
        // Sums the first premium reward of each cleared level, taken or not; the text is hidden
        // once premium is registered. With rewards of 100, 200 and 300 and two levels cleared, it
        // names 300.
        var waiting = phases
            .Where(static phase => phase.IsQuestCleared)
            .Sum(static phase => phase.Quest.PremiumRewardList.FirstOrDefault()?.StuffAmount ?? 0);
        return StringUtil.FormatUI("GrowthFundGuide_2", waiting.ToThousandSeperated());
    }
}
