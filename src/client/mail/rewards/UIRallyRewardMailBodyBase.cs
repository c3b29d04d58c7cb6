/*
 * Shows the rewards of a rally and loads the full ranking only on demand. SetupProperties hides
 * Details and binds SetRallyRewardInfo, which reveals them, fills the rewards of the leader and
 * the player, and connects the button to ToggleRanking. That method keeps no flag: the count of
 * RankingSectionList tells it whether to empty the list or to download and fill it.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The body of the mail with a nest's rewards: those that only the rally's leader gets, the player's own, and, when a button is tapped,
/// those of all members.
/// </summary>
public sealed class UIRallyRewardMailBodyBase : UIMailBodyBase
{
    [Required]
    private UIMailRewardShare Leader;

    [Required]
    private UIBaseItemList PersonalRewardList,
        RankingSectionList;

    [Required]
    private UIORVEKButton ToggleRankingButton;
    private Label? MyRank;
    private SceneObject? Details,
        LeaderRewardSection;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Details.SetActiveSafe(false);
        ToggleRankingButton.Text = MailTexts.Body("TouchToCheckRanking");
        Bind<RallyRewardMailDetailSchema>(EMailCommonPropertyID.DetailData, SetRallyRewardInfo);
    }

    private void SetRallyRewardInfo(RallyRewardMailDetailSchema detail)
    {
        Details.SetActiveSafe(true);
        LeaderRewardSection.SetActiveSafe(detail.leaderRewards.Count > 0);
        Leader.SetData(detail.leaderName, detail.leaderImage, detail.isLeader, detail.leaderRewards);
        var key = detail.rewardType == ERallyRewardType.Rank ? "MonsterNestReward_RankingInfo" : "MonsterNestReward_RankingRateInfo";
        MyRank.SetTextSafe(MailTexts.Body(key, detail.participants, detail.value));
        PersonalRewardList.ShowStuffs(detail.personalRewards);
        // Connected here because the ranking's address comes with the detail data.
        ToggleRankingButton.OnClick.Listen(Bindings, () => Bindings.Run(token => ToggleRanking(detail.rankingURL, token)));
    }

    private async Task ToggleRanking(string address, CancellationToken token)
    {
        if (RankingSectionList.Count > 0)
        {
            RankingSectionList.RemoveItemAll();
            return;
        }
        // Cancelling the token ends the wait with an exception, though not the download itself, so
        // the list is left alone. After a null result the list stays empty, and the next tap tries
        // again.
        if (await AzureBlobManager.Instance.GetDataFromJson<RallyRewardRakingSchema>(address).WaitAsync(token) is { } ranking)
            RankingSectionList.MakeAnew<RallyRewardRakingSectionSchema, UIRallyRewardRankItemBase>(
                ranking.rankings,
                static (section, row) => row.SetData(section)
            );
        else
            UIToastManager.Instance.ShowToast("Mail_DocumentFailed");
    }
}
