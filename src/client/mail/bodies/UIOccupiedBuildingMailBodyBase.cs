/*
 * Shows a building and its bonus, whether it was won or lost. The two cases have different
 * schemas, but both come down to a type and a template id, which `SetBuilding` handles alike.
 * Cracks list their stats, while other types show a line of text instead.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The body of the mail about a crack, pass or sanctuary that was won or lost, with the bonuses that it gives.</summary>
public sealed class UIOccupiedBuildingMailBodyBase : UIMailBodyBase
{
    [Required]
    private UIBaseItemList Stats;
    private UIFieldObjectThumbnail? ObjectIcon;
    private Label? BuffText,
        BuffDetailText;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Bind<ObjectOccupationSchema>(EMailCommonPropertyID.SummaryData, won => SetBuilding(won.objectType, won.templateId));
        Bind<OccupationDefendFailSchema>(EMailCommonPropertyID.SummaryData, lost => SetBuilding(lost.objectType, lost.templateId));
    }

    private void SetBuilding(EFieldObjectType type, int templateId)
    {
        // The template id is looked up in the crack table for cracks only, as for another type it
        // belongs to a different table.
        var crack = type == EFieldObjectType.Crack ? DataContext.Tables.FieldObjectCrack.GetDataNodeByIndex(templateId) : null;
        ObjectIcon?.SetData(type, templateId);
        BuffText.SetTextSafe(MailTexts.Body("OccupiedBuildingBuff"));
        BuffDetailText.SetActiveSafe(type != EFieldObjectType.Crack);
        BuffDetailText.SetTextSafe(StringTable.GetUIString($"OccupationStatInfo_{type}"));
        // Lists at most the first two stats, and none when `crack` is null.
        Stats.MakeAnew<IStatEntry, UIStatItem>(crack?.StatDataList.Take(2) ?? [], static (stat, line) => line.SetStat(stat, null));
    }
}
