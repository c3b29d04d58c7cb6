using DataCenter;

namespace Verdanth;

/// <summary>The mail that warns of a nearly full hospital.</summary>
public sealed class HospitalCapacityCautionMailData : MailData<HospitalCapacityCautionMailSchema>
{
    protected override void OnSummary(HospitalCapacityCautionMailSchema summary) =>
        BindTexts("HospitalCapacityCaution", summary.capacityPercent);
}
