using DataCenter;

namespace Verdanth;

/// <summary>
/// A group of soldiers in a scout's report: the target's own, a rally's, or reinforcements. The better the group was scouted, the higher is
/// the `level` in `SetData`, and the more is shown. The template sets other levels for rallies and reinforcements.
/// </summary>
public sealed class UIMailScoutReportTroopBase : UIBase
{
    // The least `level` in `SetData` at which the number of soldiers is shown, as an estimate.
    private int EstimateLevel = ScoutSuccessMailData.EstimateLevel;

    // The least `level` in `SetData` at which the kinds of soldiers are listed.
    private int ListLevel = 3;

    // The least `level` in `SetData` at which the exact number of soldiers is shown.
    private int TotalLevel = 5;

    [Required]
    private UIBaseItemList Commanders,
        SoldierList;
    private SceneObject? EmptyCommanderRoot,
        RequiredSkillRoot;
    private Label? SoldierAmount;

    public void SetData(List<NetworkMessage.CommanderData> commanders, List<SoldierData> soldiers, int level, int camouflageLevel)
    {
        var table = DataContext.Tables.Soldier;
        var showsSkills = camouflageLevel >= 1;
        var known = commanders
            .Where(static one => DataContext.Tables.CommanderBasic.GetDataNodeByIndex(one.templateId) is not null)
            .Take(2)
            .ToList();
        EmptyCommanderRoot.SetActiveSafe(known.Count == 0);
        RequiredSkillRoot.SetActiveSafe(known.Count > 0 && !showsSkills);
        Commanders.SetActiveSafe(known.Count > 0);
        Commanders.MakeAnew<NetworkMessage.CommanderData, UIMailScoutReportCommander>(
            known,
            (record, cell) => cell.SetData(new CommanderData(record), showsSkills)
        );
        SoldierAmount.SetTextSafe(Describe(soldiers.Sum(static group => group.amount), level));
        var listed =
            from one in soldiers
            let row = table.GetDataNodeByIndex(one.templateId)
            where level >= ListLevel && one.amount > 0 && row is not null
            orderby row.UnitCategory, row.UnitTier descending
            select (row, one.amount);
        SoldierList.MakeAnew<(DataCenter.Soldier.DataNode Row, long Amount), UIStuffIcon>(
            listed,
            static (kind, icon) => icon.SetDataBySoldier(kind.Row, kind.Amount).Apply()
        );
        SoldierList.SetActiveSafe(SoldierList.Count > 0);
    }

    private string? Describe(long total, int level)
    {
        if (level < EstimateLevel)
            return StringTable.GetUIString("Mail_Unknown");
        if (total == 0)
            return StringTable.GetUIString("None");
        return level >= TotalLevel ? total.ToThousandSeperated() : StringUtil.FormatUI("ScoutReportEstimate", total.ToThousandSeperated());
    }
}
