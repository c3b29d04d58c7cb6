using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Warns of a hospital that is nearly full, or full.</summary>
public sealed class HospitalMailPostProcessor : MailPostProcessor
{
    public override bool CanProcessMail(MailDataBase mail) => mail is HospitalCapacityCautionMailData or HospitalCapacityExcessMailData;

    public override void Process(List<MailDataBase> mails)
    {
        var unread = mails.FindAll(static mail => !mail.IsRead);
        if (unread.OfType<HospitalCapacityCautionMailData>().LastOrDefault()?.SummaryData is { } caution)
            UIToastManager.Instance.ShowToastFormat("Notice_HospitalCapacityCaution", caution.capacityPercent);
        if (unread.OfType<HospitalCapacityExcessMailData>().Any())
            UIToastManager.Instance.ShowToast("Notice_HospitalCapacityExcess");
    }
}
