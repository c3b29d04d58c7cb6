using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A troop could not attack.</summary>
public sealed class FailReportAttackMailData : MailData<FailReportAttackSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("FailReportAttack");
    }

    protected override void OnSummary(FailReportAttackSchema summary) => BindTexts("FailReportAttack", summary.targetName);
}
