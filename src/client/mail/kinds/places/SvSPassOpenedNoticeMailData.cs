using DataCenter;

namespace Verdanth;

/// <summary>The mail about a pass between the kingdoms that has opened.</summary>
public sealed class SvSPassOpenedNoticeMailData : MailData<SvSPsssOpenedSchema>
{
    protected override void OnSummary(SvSPsssOpenedSchema summary) =>
        BindTexts(
            "SvSPassOpenedNotice",
            OccupiedBuildingExtentions.GetOccupiedBuildingSubTypeName(EFieldObjectType.Pass, summary.templateId)
        );
}
