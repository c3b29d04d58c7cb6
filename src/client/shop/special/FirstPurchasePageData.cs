using DataCenter;
using SpecialRow = DataCenter.PageSpecialPackage.DataNode;

namespace Verdanth;

/// <summary>
/// The page of the gift for the first purchase. The gift comes once a purchase can no longer be refunded, which is when a package's box was
/// opened.
/// </summary>
public sealed class FirstPurchasePageData(SpecialRow row, DataCenter.PackageFirstPurchase.DataNode first, SpecialPackageDataContext context)
    : SpecialPackagePageData(row)
{
    public override int TemplateId => context.TemplateId;
    public SpecialPackageDataContext SpecialPackageDataContext => context;
    public DataCenter.PackageFirstPurchase.RewardNode[] Rewards => first.RewardList;

    public override bool IsOpen() => !HasAchievedUnrefundablePurchase();

    public bool HasAchievedRefundablePurchase() => Packages.PackageQuests.IsAchieved(first.ConditionNode.RefundablePurchaseNode.TemplateId);

    public bool HasAchievedUnrefundablePurchase() =>
        Packages.PackageQuests.IsAchieved(first.ConditionNode.UnrefundablePurchaseNode.TemplateId);

    public bool HasAchievedGoodsOpen() => Packages.PackageQuests.IsAchieved(first.ConditionNode.GoodsOpenNode.TemplateId);

    public int GetPurchaseLimit() => context.PackageNode.PackagePurchaseLimitNode?.LimitAmount ?? 0;

    /// <summary>Returns what is in all of the package's boxes.</summary>
    public List<UIStuffIcon.DataParam> GetPackageGoods() =>
        PackageHelper.ToParams(
            context.PackageNode.GoodsList.SelectMany(static goods =>
                PackageRules.BoxOf(DataContext.Tables, goods.StuffId)?.BoxDataList ?? []
            )
        );

    public override void OnPackageQuestUpdated(PackageQuestUpdateData update)
    {
        if (!update.Previous.rewarded && update.Current.rewarded)
            UIToastManager.Instance.ShowLatestToast(this, "SuccessPackageFirstPurchaseReward");
    }
}
