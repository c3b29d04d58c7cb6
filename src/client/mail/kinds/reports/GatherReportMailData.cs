/*
 * Shows a gathering report with fixed titles, the position of the gather point and a list icon
 * chosen by the object type in the gather level's row.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The report of what a troop has gathered at one gather point.</summary>
public sealed class GatherReportMailData : MailData<GatherReportMailSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("GatherReport");
        BindSecondTitle("GatherReport");
    }

    protected override void OnSummary(GatherReportMailSchema summary)
    {
        // Without a level row no icon is bound here, but the position still is.
        if (Tables.FieldObjectGatherLevel.GetDataNodeByIndex(summary.gatherLevelTemplateId) is { } level)
            Bind(EMailCommonPropertyID.ListIcon, () => GatherPopupIconResource.Instance.GetGatherPopupIcon(level.GatherObjectType));
        BindPosition(summary.position);
    }
}
