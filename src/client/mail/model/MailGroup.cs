using DataCenter;

namespace Verdanth;

/// <summary>One row of the mailbox: a single mail, or all mails of a kind that stacks.</summary>
public sealed class MailGroup(EMailContentsType contentsType, bool isStackable)
{
    // Sorted, with the newest first.
    private readonly List<MailDataBase> _mails = [];

    /// <summary>Raised when a mail was added or removed, or has new values.</summary>
    public Signal OnGroupDataUpdated { get; } = new();
    public EMailContentsType MailContentsType => contentsType;
    public bool IsStackable => isStackable;
    public IReadOnlyList<MailDataBase> RawMails => _mails;
    public IEnumerable<UIMailViewModel> MailViewModels => _mails.Select(static mail => mail.MailViewModel);
    public UIMailViewModel? MainViewModel => Main?.MailViewModel;
    public int Count => _mails.Count;
    public long LatestMailId => Main?.MailId ?? 0;
    public long OldestMailId => Count > 0 ? _mails[^1].MailId : 0;
    public bool IsVisible => Main?.IsVisibleMail == true;
    public bool IsTemporaryGroup => Main?.IsTemporaryMail == true;

    private MailDataBase? Main => Count > 0 ? _mails[0] : null;

    public bool CanGroupMail(EMailContentsType type) => isStackable && type == contentsType;

    public MailDataBase? FindMail(long mailId) => _mails.Find(mail => mail.MailId == mailId);

    /// <summary>Adds a mail. It replaces one with the same id.</summary>
    public void AddMail(MailDataBase mail)
    {
        Drop(mail.MailId);
        var older = _mails.FindIndex(one => one.MailId < mail.MailId);
        _mails.Insert(older < 0 ? _mails.Count : older, mail);
        mail.OnRebound.Listen(OnGroupDataUpdated.Raise);
        OnGroupDataUpdated.Raise();
    }

    public void RemoveMail(long mailId)
    {
        if (Drop(mailId) && Count > 0)
            OnGroupDataUpdated.Raise();
    }

    private bool Drop(long mailId)
    {
        if (FindMail(mailId) is not { } mail)
            return false;
        mail.OnRebound.Remove(OnGroupDataUpdated.Raise);
        return _mails.Remove(mail);
    }
}
