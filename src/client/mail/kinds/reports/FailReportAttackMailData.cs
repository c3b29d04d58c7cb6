using DataCenter;

namespace Verdanth;

/// <summary>
/// The mail about a troop that could not attack. If the target was no player, `targetName` is the id of its table row.
/// </summary>
public sealed class FailReportAttackMailData : MailData<FailReportAttackSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("FailReportAttack");
    }

    protected override void OnSummary(FailReportAttackSchema summary)
    {
        var target = summary.targetName ?? "";
        var monsters = StringTable.GetNpcNameString(target) ?? StringTable.GetNameString($"RaidBoss_{target}");
        BindTexts("FailReportAttack", monsters ?? GetPlaceName(target) ?? target);
        if (monsters is not null)
            BindBody("FailReportAttack_Npc", monsters);
    }

    private static string? GetPlaceName(string rowId) =>
        DataContext.Tables.FieldObjectLokiSanctuary.GetDataNode(rowId) is not null
            ? StringTable.GetUIString("LokiSanctuaryName")
            : StringTable.GetAllianceBuildingNameString(rowId)
                ?? StringTable.GetCrackNameString(rowId)
                ?? StringTable.GetPassNameString(rowId);
}
