using DataCenter;

namespace Verdanth;

/// <summary>The body of the mail with the kingdom's colour in this season's war of the kingdoms.</summary>
public sealed class UISvSKingdomColorSettingNoticeMail : UIMailBodyBase
{
    [Required]
    private Picture ColorInfo;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Bind<SvSKingdomColorSettingNoticeSchema>(
            EMailCommonPropertyID.SummaryData,
            notice => ColorInfo.Color = AllianceUtil.GetSymbolMainColor(notice.colorTemplateId)
        );
    }
}
