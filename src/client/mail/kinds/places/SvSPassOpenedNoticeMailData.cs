using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A pass between the kingdoms has opened.</summary>
public sealed class SvSPassOpenedNoticeMailData : MailData<SvSPsssOpenedSchema>
{
    protected override void OnSummary(SvSPsssOpenedSchema summary) =>
        BindTexts(
            "SvSPassOpenedNotice",
            OccupiedBuildingExtentions.GetOccupiedBuildingSubTypeName(EFieldObjectType.Pass, summary.templateId)
        );
}
