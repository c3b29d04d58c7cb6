using DataCenter;

namespace Verdanth;

/// <summary>The mail about a package that the player has bought. The package is in the player's bag already.</summary>
public sealed class GoodsPackageMailData : MailData<PackagePurchaseSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle($"{ContentsType}");
        Bind(EMailCommonPropertyID.ShowClaimButton, static () => true);
    }

    protected override void OnSummary(PackagePurchaseSchema summary)
    {
        if (Tables.Package.GetDataNodeByIndex(summary.templateId) is not { } package)
            return;
        BindTexts($"{ContentsType}", StringTable.GetPackageNameString(package.Id));
        SetMailRewards(MailUtil.ToRewards(package.GoodsList.Take(1)));
    }
}
