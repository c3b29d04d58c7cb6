using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Tells of carriages that have arrived or turned back, and of attacks and scouts that found nobody.</summary>
public sealed class AssistMailPostProcessor : MailPostProcessor
{
    // The ids of such mails that have been announced: each login brings them again.
    private static string ToldKey => OrvekPlayerPrefsKey.OfCharacter(OrvekPlayerPrefsKey.AssistMail);

    // As many as the server keeps in a tab.
    private const int MostTold = 200;

    public override bool CanProcessMail(MailDataBase mail) => mail is AssistSuccessMailData or AssistFailMailData || IsFailReportMail(mail);

    public override void Process(List<MailDataBase> mails)
    {
        if (mails.Count == 0)
            return;
        List<long> told = [];
        OrvekPlayerPrefs.TryGetLongListGlobal(ToldKey, told);
        var news = mails.FindAll(mail => !told.Contains(mail.MailId));
        OrvekPlayerPrefs.SetLongListGlobal(ToldKey, told.Concat(news.Select(static mail => mail.MailId)).TakeLast(MostTold));
        var arrivals = news.OfType<AssistSuccessMailData>()
            .Where(static mail => !mail.IsRead)
            .Select(static mail => mail.SummaryData)
            .ToList();
        var hasDelivered = arrivals.Exists(static one => one is { targetName: not "" });
        var hasReceived = arrivals.Exists(static one => one is { targetName: "", assistOwnerName: not "" });
        var hasTurnedBack = news.Exists(static mail => mail is AssistFailMailData);
        var toasts = UIToastManager.Instance;
        if (hasDelivered)
            toasts.ShowToast("AssistSendSuccess");
        if (hasReceived)
            toasts.ShowToast("AssistReceiveSuccess");
        if (hasTurnedBack)
            toasts.ShowToast("AssistTurnedBack");
        if (hasDelivered || hasReceived || hasTurnedBack || news.Exists(IsFailReportMail))
            toasts.ShowToast("NewMailArriveNotice");
    }

    private static bool IsFailReportMail(MailDataBase mail) => mail is FailReportAttackMailData or FailReportScoutMailData;
}
