using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The colour under which the kingdom fights this season.</summary>
public sealed class UISvSKingdomColorSettingNoticeMail : UIMailBodyBase
{
    [Required]
    private Picture ColorInfo = null!;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Bind<SvSKingdomColorSettingNoticeSchema>(
            EMailCommonPropertyID.SummaryData,
            notice => ColorInfo.Color = AllianceUtil.GetSymbolMainColor(notice.colorTemplateId)
        );
    }
}
