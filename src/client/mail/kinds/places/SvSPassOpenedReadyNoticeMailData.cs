using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A pass between the kingdoms is about to open.</summary>
public sealed class SvSPassOpenedReadyNoticeMailData : MailData<SvSPsssOpenedSchema>
{
    protected override void OnSummary(SvSPsssOpenedSchema summary) =>
        BindTexts(
            "SvSPassOpenedReadyNotice",
            OccupiedBuildingExtentions.GetOccupiedBuildingSubTypeName(EFieldObjectType.Pass, summary.templateId)
        );
}
