using DataCenter;

namespace Verdanth;

/// <summary>The mail about a scout that could not spy on its target.</summary>
public sealed class FailReportScoutMailData : MailData<FailReportScoutSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("FailReportScout");
    }

    protected override void OnSummary(FailReportScoutSchema summary) => BindTexts("FailReportScout", summary.targetName);
}
