using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The king has chosen the kingdom's colour.</summary>
public sealed class SvSKingdomColorSettingNoticeMailData : MailData<SvSKingdomColorSettingNoticeSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindTexts("SvSKingdomColorSettingNotice");
    }
}
