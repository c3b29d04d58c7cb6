using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What a coupon has brought.</summary>
public sealed class WebCouponRewardMailData : MailData<WebCouponRewardMailSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindTexts("WebCouponReward");
    }
}
