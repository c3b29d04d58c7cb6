using DataCenter;

namespace Verdanth;

/// <summary>
/// Shows a toast when the hospital is full or nearly full. Each login brings old mails about this again, so the toast is shown only if it
/// is still true.
/// </summary>
public sealed class HospitalMailPostProcessor : MailPostProcessor
{
    public override bool CanProcessMail(MailDataBase mail) => mail is HospitalCapacityCautionMailData or HospitalCapacityExcessMailData;

    public override void Process(List<MailDataBase> mails)
    {
        var unread = mails.FindAll(static mail => !mail.IsRead);
        var takenPercent = 100 * SoldierCureManager.TakenBeds / Math.Max(1, SoldierCureManager.Capacity);
        if (
            unread.OfType<HospitalCapacityCautionMailData>().LastOrDefault()?.SummaryData is { } caution
            && takenPercent >= caution.capacityPercent
        )
            UIToastManager.Instance.ShowToastFormat("Notice_HospitalCapacityCaution", caution.capacityPercent);
        if (takenPercent >= 100 && unread.OfType<HospitalCapacityExcessMailData>().Any())
            UIToastManager.Instance.ShowToast("Notice_HospitalCapacityExcess");
    }
}
