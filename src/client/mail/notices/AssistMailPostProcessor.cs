using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Shows toasts for new mails about carriages that have arrived or turned back, and about attacks and scouts that found no target.
/// </summary>
public sealed class AssistMailPostProcessor : MailPostProcessor
{
    // The preference that holds the ids of mails whose toasts were shown, since each login brings the same mails again.
    private static string ShownIdsKey => OrvekPlayerPrefsKey.OfCharacter(OrvekPlayerPrefsKey.AssistMail);

    // How many ids of mails with shown toasts are saved; the server keeps this many mails in a tab.
    private const int MaxShownIds = 200;

    public override bool CanProcessMail(MailDataBase mail) => mail is AssistSuccessMailData or AssistFailMailData || IsFailReportMail(mail);

    public override void Process(List<MailDataBase> mails)
    {
        if (mails.Count == 0)
            return;
        List<long> told = [];
        OrvekPlayerPrefs.TryGetLongListGlobal(ShownIdsKey, told);
        var news = mails.FindAll(mail => !told.Contains(mail.MailId));
        OrvekPlayerPrefs.SetLongListGlobal(ShownIdsKey, told.Concat(news.Select(static mail => mail.MailId)).TakeLast(MaxShownIds));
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
