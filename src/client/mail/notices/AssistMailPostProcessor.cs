using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Tells of carriages that have arrived or turned back, and of attacks and scouts that found nobody.</summary>
public sealed class AssistMailPostProcessor : MailPostProcessor
{
    // The ids of the last such mails, so that the next login does not announce them again.
    private const string ToldKey = "AssistMail";

    public override bool CanProcessMail(MailDataBase mail) => mail is AssistSuccessMailData or AssistFailMailData || IsFailReportMail(mail);

    public override void Process(List<MailDataBase> mails)
    {
        if (mails.Count == 0)
            return;
        List<long> told = [];
        OrvekPlayerPrefs.TryGetLongListGlobal(ToldKey, told);
        OrvekPlayerPrefs.SetLongListGlobal(ToldKey, mails.Select(static mail => mail.MailId));
        var arrivals = mails
            .OfType<AssistSuccessMailData>()
            .Where(mail => !mail.IsRead && !told.Contains(mail.MailId))
            .Select(static mail => mail.SummaryData)
            .ToList();
        var hasDelivered = arrivals.Exists(static one => one is { targetName: not "" });
        var hasReceived = arrivals.Exists(static one => one is { targetName: "", assistOwnerName: not "" });
        var hasTurnedBack = mails.Exists(static mail => mail is AssistFailMailData);
        var toasts = UIToastManager.Instance;
        if (hasDelivered)
            toasts.ShowToast("AssistSendSuccess");
        if (hasReceived)
            toasts.ShowToast("AssistReceiveSuccess");
        if (hasTurnedBack)
            toasts.ShowToast("FieldNotice_TroopsReturnCity");
        if (hasDelivered || hasReceived || hasTurnedBack || mails.Exists(IsFailReportMail))
            toasts.ShowToast("NewMailArriveNotice");
    }

    private static bool IsFailReportMail(MailDataBase mail) => mail is FailReportAttackMailData or FailReportScoutMailData;
}
