using DataCenter;
using GodRow = DataCenter.PackageDailyGod.DataNode;
using HubRow = DataCenter.PackageHub.DataNode;
using PageRow = DataCenter.PagePackage.DataNode;

namespace Verdanth;

/// <summary>
/// The page of today's god, another one each day: the god's packages, a free reward, and a reward for mileage, the points that the packages
/// bring.
/// </summary>
public sealed class DailyGodPageData(HubRow hub, PageRow page) : PackagePageDataBase
{
    private readonly List<DailyGodPackageDataContext> _packageDataContexts = [];

    public override string Id => page.Id;
    public override int TemplateId => hub.TemplateId;
    public override string TemplatePath => hub.PageTemplate;

    // Includes the figures of all gods, since the server names today's god only when the page is shown.
    public override IEnumerable<string> AllTemplatePaths =>
        DataContext
            .Tables.PackageDailyGod.DataList.Select(static god =>
                DataContext.Tables.CommanderBasic.GetDataNode(god.GodId)?.FullTemplatePath
            )
            .OfType<string>()
            .Prepend(TemplatePath);

    public Signal OnPageDataUpdated { get; } = new();

    public DateTime NextFreeReward { get; private set; }

    /// <summary>Null until the server has named the god.</summary>
    public GodRow? DailyGodNode { get; private set; }

    public long OwnedMileage => StuffUtil.GetAmount(Cost.StuffType, Cost.StuffId);

    /// <summary>The mileage that one reward costs.</summary>
    public long NeededMileage => Cost.StuffAmount;

    private static IStuff Cost => DataContext.Tables.PackageDailyGod.SettingNode.MileageRewardCostNode;

    public override UITabItemParam CreateTabParam() =>
        TabParam(hub.PageId, new HasDailyGodPackageReddot(), ReddotTagHelper.DailyGodPackageReddotTag);

    public override IEnumerable<DailyGodPackageDataContext> GetAvailablePackages() => _packageDataContexts;

    public override int GetPageReddot() => (CanObtainFreeReward() ? 1 : 0) + GetObtainableMileageRewardCount();

    public override bool HasGift => GetPageReddot() > 0;

    public bool CanObtainFreeReward() => NextFreeReward <= TimeUtil.Now;

    public bool CanObtainMileageReward() => GetObtainableMileageRewardCount() > 0;

    public int GetObtainableMileageRewardCount() =>
        int.CreateSaturating(StuffUtil.CanExchangeStuffAmount(Cost.StuffType, Cost.StuffId, Cost.StuffAmount));

    public void SetDailyGodData(GodRow god)
    {
        DailyGodNode = god;
        _packageDataContexts.Clear();
        foreach (var sold in god.PackageList)
            if (
                PackageManager.Instance.GetPackageData(sold.PackageId) is { } package
                && page.PackageList.FirstOrDefault(one => one.PackageId == sold.PackageId) is { } node
            )
                _packageDataContexts.Add(new DailyGodPackageDataContext(package, node));
        TellUpdated();
    }

    public void UpdateLastDailyFreeRewardTime(DateTime time)
    {
        NextFreeReward = PackageRules.NextGift(time);
        TellUpdated();
    }

    public void TellUpdated()
    {
        OnPageDataUpdated.Raise();
        ReddotManager.Instance.Refresh(ReddotTagHelper.DailyGodPackageReddotTag);
    }
}
