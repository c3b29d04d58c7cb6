using DataCenter;

namespace Verdanth;

/// <summary>
/// The player's mails by tab, and the players with whom letters were exchanged. Only these players and the drafts are saved on the device.
/// </summary>
public sealed partial class MailManager : VanillaSingleton<MailManager>
{
    private const int MaxParallelDownloads = 4;

    private readonly Dictionary<EMailCategory, MailListData> _mailDatas = [];

    // Mails whose details are not downloaded yet. They take turns, since a login brings many mails at once. A mail that the player opens
    // does not wait here.
    private readonly Queue<MailDataBase> _withoutDocuments = [];
    private int _runningDownloads;
    private readonly MailPostProcessor[] _mailPostProcessors = [new AssistMailPostProcessor(), new HospitalMailPostProcessor()];
    private EMailCategory _timerTargetCategory;

    // The file of `MailHistory`; null until the server has sent the player's id.
    private string? _historyPath;
    private bool _isHistoryUnsaved;

    public MailHistory MailHistory { get; } = new();

    /// <summary>Raised with a new mail that the main screen announces in a banner.</summary>
    public Signal<MailDataBase> OnReceiveAlarmMail { get; } = new();

    public static bool IsAlarmMail(MailDataBase mail) =>
        mail.ContentsType
            is EMailContentsType.Memorial
                or EMailContentsType.FindOccupied
                or EMailContentsType.HospitalCapacityCaution
                or EMailContentsType.HospitalCapacityExcess;

    public override void Start() => Util.PeriodicCall(OnEverySecond, 1).EndWith(Disposables);

    public override void Restart()
    {
        SaveMailDataToLocalStorage();
        base.Restart();
    }

    public MailListData GetMailsOfCategory(EMailCategory category)
    {
        if (!_mailDatas.ContainsKey(category))
            _mailDatas[category] = new MailListData();
        return _mailDatas[category];
    }

    /// <summary>
    /// Returns the newest scout report that tells how many soldiers defend this target. Null when there is none, or when the player has won a
    /// battle there since.
    /// </summary>
    public ScoutSuccessMailData? FindScoutReport(IFieldObject target)
    {
        var reports = GetMailsOfCategory(EMailCategory.Report).VisibleMails;
        var newest = reports
            .OfType<ScoutSuccessMailData>()
            .Where(report => report.Defenders is not null && report.IsAbout(target))
            .MaxBy(static report => report.DateTime);
        var isOutdated = reports
            .OfType<BattleReportMailData>()
            .Any(battle => battle.DateTime > newest?.DateTime && battle.IsVictoryOver(target));
        return isOutdated ? null : newest;
    }

    public void OnCharacterDataUpdated()
    {
        var characterId = MyCharacterContextManager.Instance.CharacterId;
        if (characterId == 0 || _historyPath is not null)
            return;
        _historyPath = MailHistoryFile.PathOf(characterId);
        MailHistory.CopyFrom(MailHistoryFile.Read(_historyPath));
        LoadDrafts();
    }

    public void OnSC_MAIL_LIST(SC_MAIL_LIST message)
    {
        var mails = Create(message.loadedMails);
        foreach (var mail in mails)
        {
            OnReceiveMail(mail);
            if (IsAlarmMail(mail) && ContentsManager.Instance.TryCheckUnlock(EContentsType.Mail))
                OnReceiveAlarmMail.Raise(mail);
        }
        foreach (var processor in _mailPostProcessors)
            processor.Process(mails.FindAll(processor.CanProcessMail));
        RefreshReddot();
    }

    public void OnSC_MAIL_READ_ALL(SC_MAIL_READ_ALL message)
    {
        foreach (var mark in message.datas)
            GetMailsOfCategory(mark.category).SetMailsAsReadUntil(mark.mailId);
        RefreshReddot();
    }

    /// <summary>Downloads the mail's details. Can be called again after a failure.</summary>
    public void RequestMailDetailData(EMailCategory category, long mailId) => Find(category, mailId)?.LoadDocuments().Forget();

    private static List<MailDataBase> Create(List<MailData> records) => [.. records.Select(MailUtil.CreateMailData).OfType<MailDataBase>()];

    private static void RefreshReddot() => ReddotManager.Instance.Refresh(ReddotTagHelper.MailReddotTag);

    private MailDataBase? Find(EMailCategory category, long mailId) => GetMailsOfCategory(category).FindMail(mailId);

    private void OnReceiveMail(MailDataBase mail)
    {
        GetMailsOfCategory(mail.Category).AddMail(mail);
        _withoutDocuments.Enqueue(mail);
        if (_runningDownloads < MaxParallelDownloads)
            LoadDocumentsInTurn().Forget();
        UpdateMailHistory(mail);
    }

    private async Task LoadDocumentsInTurn()
    {
        _runningDownloads++;
        try
        {
            while (_withoutDocuments.TryDequeue(out var mail))
                await mail.LoadDocuments();
        }
        finally
        {
            _runningDownloads--;
        }
    }

    private void UpdateMailHistory(MailDataBase mail)
    {
        var view = mail.MailViewModel;
        if (view.GetValue<bool>(EMailCommonPropertyID.IsSentMail))
            foreach (var receiver in view.GetValue<List<MailUserInfo>>(EMailCommonPropertyID.Receivers) ?? [])
                _isHistoryUnsaved |= MailHistory.AddMailUserInfo(mail.MailId, receiver);
        else if (view.GetValue<MailUserInfo>(EMailCommonPropertyID.Sender) is { } sender)
            _isHistoryUnsaved |= MailHistory.AddMailUserInfo(mail.MailId, sender);
    }

    // Removes expired mails, each second in another tab, and saves the mail history.
    private void OnEverySecond()
    {
        if (_mailDatas.GetValueOrDefault(_timerTargetCategory)?.RemoveAllOutdatedMails() == true)
            RefreshReddot();
        _timerTargetCategory = (EMailCategory)(((int)_timerTargetCategory + 1) % (int)EMailCategory.Max);
        SaveMailDataToLocalStorage();
    }

    private void SaveMailDataToLocalStorage()
    {
        if (_historyPath is null || !_isHistoryUnsaved)
            return;
        _isHistoryUnsaved = false;
        MailHistoryFile.Write(_historyPath, MailHistory.VersionedUserList);
    }
}
