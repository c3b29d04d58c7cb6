/*
 * Turns a gather report into a title, a sentence with the amount and an icon of the resource. The
 * report holds only a level id, so the names and the resource come from two table rows, and a
 * missing row blanks just the part that needs it.
 */
using DataCenter;

namespace Verdanth;

/// <summary>What a troop has gathered at one gather point, and how much bonuses have added.</summary>
public sealed class UIGatherReportItemBase : UIStackableMailItemBase
{
    [Required]
    private UIStuffIcon StuffIcon;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Bind<GatherReportMailSchema>(EMailCommonPropertyID.SummaryData, SetReport);
    }

    private void SetReport(GatherReportMailSchema report)
    {
        var tables = DataContext.Tables;
        var level = tables.FieldObjectGatherLevel.GetDataNodeByIndex(report.gatherLevelTemplateId);
        // The level row gives the type of gather point, and the row of that type gives the
        // resource.
        var point = Array.Find(tables.FieldObjectGather.DataList, row => row.GatherObjectType == level?.GatherObjectType);
        // A bonus of 0 adds no text, so the description ends after the gathered amount.
        var bonus = report.additionalGainAmount > 0 ? MailTexts.Body("GatherReport_Bonus", report.additionalGainAmount) : "";
        ListDescription.SetTextSafe(MailTexts.Body("GatherReport", report.amount) + bonus);
        ListTitle.SetTextSafe(level is null ? "" : FieldObjectGatherExtensions.GetName(level.GatherObjectType, level.Level));
        StuffIcon.SetActiveSafe(point is not null);
        if (point is not null)
            StuffIcon
                .SetData(EStuffType.Currency, point.ResourceDataNode.StuffId, report.amount, UIStuffIconContextParams.ShowTooltipOnly)
                .Apply();
    }
}
