using DataCenter;

namespace Verdanth;

/// <summary>The mail about wounded soldiers for whom the hospital had no room.</summary>
public sealed class HospitalCapacityExcessMailData : MailData<HospitalCapacityExcessMailSchema>
{
    protected override void OnSummary(HospitalCapacityExcessMailSchema summary) =>
        BindTexts("HospitalCapacityExcess", summary.heavyDamagedAmount, summary.deadAmount);
}
