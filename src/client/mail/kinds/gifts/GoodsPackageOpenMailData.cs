/*
 * Shows what an opened package held as mail rewards, without a claim button. The summary's
 * templateId leads to the package row; its Id picks the texts, and its goods lead to the box whose
 * rows become the rewards.
 */
using DataCenter;
using static DataCenter.StringTable;

namespace Verdanth;

/// <summary>The mail about what was in an opened package. The texts may be special ones for this package.</summary>
public sealed class GoodsPackageOpenMailData : MailData<PackageOpenSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle($"{ContentsType}");
        Bind(EMailCommonPropertyID.ShowClaimButton, static () => false);
    }

    protected override void OnSummary(PackageOpenSchema summary)
    {
        // Runs before the lookup, so a templateId without a package row leaves the reward list
        // empty.
        SetMailRewards([]);
        if (Tables.Package.GetDataNodeByIndex(summary.templateId) is not { } package)
            return;
        var name = StringTable.GetPackageNameString(package.Id);
        BindFirstTitle(KeyFor(EStringPrefix.MailSummary), name);
        BindSecondTitle(KeyFor(EStringPrefix.MailTitle), name);
        BindBody(KeyFor(EStringPrefix.MailBody), name);
        SetMailRewards(ContentsOf(package));

        // Tested for each text on its own: a package with only a special title gets that title and
        // the general body, keyed by ContentsType.
        string KeyFor(EStringPrefix prefix) => StringTable.GetString(prefix, package.Id) is null ? $"{ContentsType}" : package.Id;
    }

    private static IEnumerable<StuffData> ContentsOf(DataCenter.Package.DataNode package)
    {
        // Only the first goods entry counts; an empty GoodsList passes a null id to BoxOf.
        if (PackageRules.BoxOf(Tables, package.GoodsList.FirstOrDefault()?.StuffId) is not { } box)
            return [];
        // Alliance gifts come first, then the box's own rows. Each group is sorted by itself, so
        // an Index may occur in both.
        return MailUtil.ToRewards([
            .. box.AllianceGiftDataList.OrderBy(static row => row.Index),
            .. box.BoxDataList.OrderBy(static row => row.Index),
        ]);
    }
}
