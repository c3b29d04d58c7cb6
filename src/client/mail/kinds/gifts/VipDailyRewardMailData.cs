using DataCenter;

namespace Verdanth;

/// <summary>The mail with the VIP chest of a day. Its rewards are those in the table row of the VIP level.</summary>
public sealed class VipDailyRewardMailData : MailData<VipDailyRewardSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindTexts("RewardVIPDailyChest");
    }

    protected override void OnSummary(VipDailyRewardSchema summary)
    {
        if (Tables.Vip.GetDataNodeByIndex(summary.vipTemplateId) is { } level)
            SetMailRewards(MailUtil.ToRewards(level.DailyRewardList.OrderBy(static row => row.SortOrder)));
    }
}
