/*
 * Works out the shop's badge numbers from the package, VIP and pass managers. Each record computes
 * its number anew in Internal_Evaluate and holds nothing but the ids it was created with, so two
 * badges of one type with the same ids are equal. Lookups that find no page or package give 0.
 * Some records also override IsQuiet, which is decided apart from the number: a badge can count
 * something and still be quiet.
 */
namespace Verdanth;

/// <summary>The base of the shop's badges. Each counts what waits for the player in one place.</summary>
public abstract record PackageReddot : ReddotHandler
{
    protected static PackageManager Packages => PackageManager.Instance;
    protected static VipInfo Vip => MyCharacterContextManager.Instance.Vip;
    protected static BattlePassManager Pass => BattlePassManager.Instance;

    /// <summary>
    /// Null counts as 0, so callers can pass the result of a lookup with ?. directly.
    /// </summary>
    protected static int Count(bool? waits) => waits == true ? 1 : 0;
}

public sealed record HasPackageShopReddot : PackageReddot
{
    public override int Internal_Evaluate() => Packages.Shop.GetPackageShopReddot();

    /// <summary>
    /// Quiet as long as no gift waits: a count of 2 without a gift stays 2 but is quiet.
    /// </summary>
    public override bool IsQuiet => !Packages.Shop.HasGift();
}

public sealed record HasPackageShopPageReddot(int TemplateId) : PackageReddot
{
    public override int Internal_Evaluate() => Packages.Shop.GetPackageShopPageReddot(TemplateId);

    public override bool IsQuiet => !Packages.Shop.HasGift(TemplateId);
}

public sealed record HasPackageShopPackageReddot(int TemplateId) : PackageReddot
{
    public override int Internal_Evaluate() => Packages.Shop.GetPackageDataContext(TemplateId)?.GetPackageReddot() ?? 0;

    /// <summary>
    /// Comparing with true covers null as well, so an unknown package is quiet and counts 0.
    /// </summary>
    public override bool IsQuiet => Packages.Shop.GetPackageDataContext(TemplateId)?.HasGift != true;
}

public sealed record CanObtainSubscriptionPackageReddot(int TemplateId) : PackageReddot
{
    /// <summary>
    /// The cast gives null for a package that is not a subscription, which then counts 0 like a
    /// missing one.
    /// </summary>
    public override int Internal_Evaluate() =>
        (Packages.Shop.GetPackageDataContext(TemplateId) as SubscriptionPackageDataContext)?.GetPackageReddot() ?? 0;
}

public sealed record HasSpecialPackagePageReddot(int TemplateId) : PackageReddot
{
    public override int Internal_Evaluate() => Packages.Special.GetPage(TemplateId)?.GetPageReddot() ?? 0;

    public override bool IsQuiet => Packages.Special.GetPage(TemplateId)?.HasGift != true;
}

public sealed record HasSpecialPackageReddot : PackageReddot
{
    /// <summary>
    /// Adds up the opened pages: 2, 0 and 1 give 3. One page with a gift is enough to make the
    /// whole badge not quiet; with no opened page it is 0 and quiet.
    /// </summary>
    public override int Internal_Evaluate() => Packages.Special.GetOpenedPages().Sum(static page => page.GetPageReddot());

    public override bool IsQuiet => !Packages.Special.GetOpenedPages().Any(static page => page.HasGift);
}

public sealed record CanObtainGrowthFundPackageItemReddot(int PackageId, int QuestId, EGrowthFundQuestRewardType Type) : PackageReddot
{
    /// <summary>
    /// Gives 1 only for a growth fund page whose reward is obtainable. A missing page or one of
    /// another kind yields null, which does not equal Obtainable.
    /// </summary>
    public override int Internal_Evaluate() =>
        Count(
            (Packages.Special.GetPage(PackageId) as GrowthFundPageData)?.GetRewardState(QuestId, Type) == EGrowthFundRewardState.Obtainable
        );
}

public sealed record HasDailyGodPackageReddot : PackageReddot
{
    public override int Internal_Evaluate() => Packages.DailyGod.PageData?.GetPageReddot() ?? 0;
}

public sealed record CanObtainDailyGodFreeRewardReddot : PackageReddot
{
    /// <summary>
    /// Without page data the condition is null, and Count makes it 0.
    /// </summary>
    public override int Internal_Evaluate() => Count(Packages.DailyGod.PageData?.CanObtainFreeReward());
}

public sealed record CanObtainDailyGodMileageReddot : PackageReddot
{
    public override int Internal_Evaluate() => Packages.DailyGod.PageData?.GetObtainableMileageRewardCount() ?? 0;
}

public sealed record HasCRMPackageReddot(int TemplateId) : PackageReddot
{
    /// <summary>
    /// Counts 1 while the package exists and its popup has not been opened; opening the popup
    /// brings it to 0.
    /// </summary>
    public override int Internal_Evaluate() =>
        Count(Packages.CRM.GetPackageDataContext(TemplateId) is not null && !Packages.CRM.HasOpenedCRMPopup(TemplateId));

    public override bool IsQuiet => true;
}

public sealed record HasVipReward : PackageReddot
{
    /// <summary>
    /// The three conditions are merged, not added, so two waiting rewards still give 1.
    /// </summary>
    public override int Internal_Evaluate() => Count(Vip.ExistDailyReward || Vip.ExistPointReward || Vip.ExistAllVipReddot);

    /// <summary>
    /// Leaves out ExistAllVipReddot: if that alone is true, the badge counts 1 but is quiet.
    /// </summary>
    public override bool IsQuiet => !Vip.ExistDailyReward && !Vip.ExistPointReward;
}

public sealed record HasDailyReward : PackageReddot
{
    public override int Internal_Evaluate() => Count(Vip.ExistDailyReward);
}

public sealed record HasPointReward : PackageReddot
{
    public override int Internal_Evaluate() => Count(Vip.ExistPointReward);
}

public sealed record HasPackageVipReddot : PackageReddot
{
    public override int Internal_Evaluate() => Count(Vip.ExistVipPackageReddot);

    public override bool IsQuiet => true;
}

public sealed record HasVipLeftReddot : PackageReddot
{
    public override int Internal_Evaluate() => Count(Vip.ExistLeftReward);
}

public sealed record HasVipRightReddot : PackageReddot
{
    public override int Internal_Evaluate() => Count(Vip.ExistRightReward);
}

public sealed record HasBattlePassRewardReddot : PackageReddot
{
    public override int Internal_Evaluate() => Pass.GetRewardReddotCount();
}

public sealed record HasBattlePassDailyMissionReddot : PackageReddot
{
    public override int Internal_Evaluate() => Pass.GetDailyMissionReddotCount();
}

public sealed record HasBattlePassSeasonReddot : PackageReddot
{
    public override int Internal_Evaluate() => Pass.GetSeasonMissionReddotCount();
}

public sealed record HasBattlePassAllMission : PackageReddot
{
    public override int Internal_Evaluate() => Pass.GetMissionReddotCount();
}

public sealed record HasBattlePassAll : PackageReddot
{
    /// <summary>
    /// Adds the same mission count that HasBattlePassAllMission shows to the reward count: 2
    /// missions and 3 rewards give 5.
    /// </summary>
    public override int Internal_Evaluate() => Pass.GetMissionReddotCount() + Pass.GetRewardReddotCount();
}
