using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Wounded soldiers have found no bed.</summary>
public sealed class HospitalCapacityExcessMailData : MailData<HospitalCapacityExcessMailSchema>
{
    protected override void OnSummary(HospitalCapacityExcessMailSchema summary) =>
        BindTexts("HospitalCapacityExcess", summary.heavyDamagedAmount, summary.deadAmount);
}
