using DataCenter;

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

    // A toast counts as shown after this many seconds. When the machine has slept, the game hears the news and logs in again at once.
    private const float SecondsToSee = 1;

    // The ids of mails whose toasts still wait.
    private readonly List<long> _waiting = [];

    public override bool CanProcessMail(MailDataBase mail) => mail is AssistSuccessMailData or AssistFailMailData || IsFailReportMail(mail);

    public override void Process(List<MailDataBase> mails)
    {
        if (mails.Count == 0)
            return;
        List<long> told = [];
        OrvekPlayerPrefs.TryGetLongListGlobal(ShownIdsKey, told);
        var news = mails.FindAll(mail => !told.Contains(mail.MailId) && !_waiting.Contains(mail.MailId));
        _waiting.AddRange(news.Select(static mail => mail.MailId));
        var arrivals = news.OfType<AssistSuccessMailData>()
            .Where(static mail => !mail.IsRead)
            .Select(static mail => mail.SummaryData)
            .ToList();
        var hasDelivered = arrivals.Exists(static one => one is { targetName: not "" });
        var hasReceived = arrivals.Exists(static one => one is { targetName: "", assistOwnerName: not "" });
        var hasTurnedBack = news.Exists(static mail => mail is AssistFailMailData);
        if (hasDelivered)
            Show("AssistSendSuccess");
        if (hasReceived)
            Show("AssistReceiveSuccess");
        if (hasTurnedBack)
            Show("AssistTurnedBack");
        if (hasDelivered || hasReceived || hasTurnedBack || news.Exists(IsFailReportMail))
            Show("NewMailArriveNotice");
    }

    private void Show([RowOf("UIToast")] string id) =>
        UIToastManager.Instance.ShowToast(id, openAction: _ => Util.DelayedCall(SaveShownIds, SecondsToSee));

    private void SaveShownIds()
    {
        if (_waiting.Count == 0)
            return;
        List<long> told = [];
        OrvekPlayerPrefs.TryGetLongListGlobal(ShownIdsKey, told);
        OrvekPlayerPrefs.SetLongListGlobal(ShownIdsKey, told.Concat(_waiting).TakeLast(MaxShownIds));
        _waiting.Clear();
    }

    private static bool IsFailReportMail(MailDataBase mail) => mail is FailReportAttackMailData or FailReportScoutMailData;
}
