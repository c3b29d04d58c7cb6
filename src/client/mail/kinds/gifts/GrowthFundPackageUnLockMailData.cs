using DataCenter;

namespace Verdanth;

/// <summary>The mail for a player who has unlocked the growth fund.</summary>
public sealed class GrowthFundPackageUnLockMailData : MailData<DefaultMailSchemaType>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindTexts("GrowthFundUnlock");
    }
}
