using DataCenter;

namespace Verdanth;

/// <summary>The mail about the colour that the king has chosen for the kingdom.</summary>
public sealed class SvSKingdomColorSettingNoticeMailData : MailData<SvSKingdomColorSettingNoticeSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindTexts("SvSKingdomColorSettingNotice");
    }
}
