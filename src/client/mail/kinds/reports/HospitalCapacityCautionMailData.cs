using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The hospital is nearly full.</summary>
public sealed class HospitalCapacityCautionMailData : MailData<HospitalCapacityCautionMailSchema>
{
    protected override void OnSummary(HospitalCapacityCautionMailSchema summary) =>
        BindTexts("HospitalCapacityCaution", summary.capacityPercent);
}
