using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A day's VIP chest, as the level's row names it.</summary>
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
