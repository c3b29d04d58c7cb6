using DataCenter;

namespace Verdanth;

/// <summary>The mail with the rewards for a coupon.</summary>
public sealed class WebCouponRewardMailData : MailData<WebCouponRewardMailSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindTexts("WebCouponReward");
    }
}
