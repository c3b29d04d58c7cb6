using DataCenter;

namespace Verdanth;

/// <summary>The mail about a pass between the kingdoms that will open soon.</summary>
public sealed class SvSPassOpenedReadyNoticeMailData : MailData<SvSPsssOpenedSchema>
{
    protected override void OnSummary(SvSPsssOpenedSchema summary) =>
        BindTexts(
            "SvSPassOpenedReadyNotice",
            OccupiedBuildingExtentions.GetOccupiedBuildingSubTypeName(EFieldObjectType.Pass, summary.templateId)
        );
}
