using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The growth fund has been opened.</summary>
public sealed class GrowthFundPackageUnLockMailData : MailData<DefaultMailSchemaType>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindTexts("GrowthFundUnlock");
    }
}
