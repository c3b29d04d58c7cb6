/*
 * Shows the first purchase gift as already received: the claim button is off, the claim text is
 * on, and the rewards are built from the gift row that the summary's templateId selects.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail about the gift for the player's first purchase. The player has received the gift already.</summary>
public sealed class PackageFirstPurchaseMailData : MailData<FirstPurchaseRewardReceive>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle($"{ContentsType}");
        BindBody("FirstPurchaseRewardReceive");
        Bind(EMailCommonPropertyID.ShowClaimButton, static () => false);
        Bind(EMailCommonPropertyID.ShowClaimText, static () => true);
    }

    protected override void OnSummary(FirstPurchaseRewardReceive summary)
    {
        // Stays in force when no gift row matches; the second title is then not bound here either.
        SetMailRewards([]);
        if (Tables.PackageFirstPurchase.GetDataNodeByIndex(summary.templateId) is not { } gift)
            return;
        BindSecondTitle($"{ContentsType}", StringTable.GetPackageNameString(gift.PackageId));
        // The rows are put in SortOrder before the conversion, which also takes HadCommander into
        // account as an argument.
        var rewards = PackageHelper.ToPlayersParams(gift.RewardList.OrderBy(static row => row.SortOrder), FirstPurchaseGift.HadCommander);
        SetMailRewards(PackageHelper.ToRecords(rewards));
    }
}
