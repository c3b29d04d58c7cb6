using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The mail about a troop that could not attack. If the target was a band of monsters, `targetName` is the id of its table row.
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
        var monsters = DataContext.Tables.NpcLevel.GetDataNode(summary.targetName ?? "");
        var name = monsters is null ? summary.targetName : StringTable.GetNpcNameString(monsters.Id);
        BindTexts("FailReportAttack", name);
        if (monsters is not null)
            BindBody("FailReportAttack_Npc", name);
    }
}
