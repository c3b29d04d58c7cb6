using DataCenter;

namespace Verdanth;

/// <summary>The mails of one tab of the mailbox.</summary>
public sealed class MailListData
{
    private readonly List<MailGroup> _mailGroups = [];
    private readonly Dictionary<long, MailGroup> _groupOfMail = [];

    /// <summary>Raised when mails were added or removed, which may change the groups and their order.</summary>
    public Signal OnMailCategoryUpdated { get; } = new();

    /// <summary>All groups, including hidden ones, in the order in which they were created.</summary>
    public IReadOnlyList<MailGroup> RawMailGroups => _mailGroups;

    /// <summary>The groups that the mailbox shows: first drafts, then the others, each with the newest first.</summary>
    public List<MailGroup> MailGroups =>
        [
            .. _mailGroups
                .Where(static group => group.IsVisible)
                .OrderByDescending(static group => (group.IsTemporaryGroup, group.LatestMailId)),
        ];

    /// <summary>The mails of the groups that are shown, in no order.</summary>
    public IEnumerable<MailDataBase> VisibleMails =>
        _mailGroups.Where(static group => group.IsVisible).SelectMany(static group => group.RawMails);

    [Listed]
    public int Count => _mailGroups.Count;

    /// <summary>
    /// The id of the oldest single mail, before which older ones are requested. Stacks may reach further back, so they count only when
    /// there is no single mail. Null when there are no mails from the server.
    /// </summary>
    public long? OldestMailId => OldestOf(isStackable: false) ?? OldestOf(isStackable: true);

    public static bool HasMailExpired(MailDataBase mail) => (TimeUtil.Now - mail.DateTime).TotalHours >= mail.Lifetime;

    public MailGroup? FindGroupOfMail(long mailId) => _groupOfMail.GetValueOrDefault(mailId);

    public MailDataBase? FindMail(long mailId) => FindGroupOfMail(mailId)?.FindMail(mailId);

    public List<MailGroup> FindMailGroupsOfContentType(EMailContentsType type) =>
        _mailGroups.FindAll(group => group.MailContentsType == type);

    /// <summary>Adds a mail. It replaces one with the same id.</summary>
    public void AddMail(MailDataBase mail)
    {
        var group = FindGroupOfMail(mail.MailId);
        if (group is null && mail.IsStackable)
            group = _mailGroups.Find(one => one.CanGroupMail(mail.ContentsType));
        if (group is null)
        {
            group = new MailGroup(mail.ContentsType, mail.IsStackable);
            _mailGroups.Add(group);
        }
        _groupOfMail[mail.MailId] = group;
        group.AddMail(mail);
        OnMailCategoryUpdated.Raise();
    }

    public void RemoveMail(long mailId) => RemoveMails([mailId]);

    public void RemoveMailsOfContentsType(EMailContentsType type) =>
        RemoveMails([.. FindMailGroupsOfContentType(type).SelectMany(static group => group.RawMails).Select(static mail => mail.MailId)]);

    /// <summary>Removes expired mails. Returns true when there were any.</summary>
    public bool RemoveAllOutdatedMails()
    {
        List<long>? outdated = null;
        foreach (var group in _mailGroups)
            for (var i = 0; i < group.Count; i++)
                if (HasMailExpired(group.RawMails[i]))
                    (outdated ??= []).Add(group.RawMails[i].MailId);
        if (outdated is null)
            return false;
        RemoveMails(outdated);
        return true;
    }

    public void SetMailsAsReadUntil(long mailId)
    {
        foreach (var mail in VisibleMails.Where(mail => mail.MailId <= mailId))
            mail.IsRead = true;
    }

    private void RemoveMails(List<long> mailIds)
    {
        foreach (var mailId in mailIds)
            if (_groupOfMail.Remove(mailId, out var group))
                group.RemoveMail(mailId);
        _mailGroups.RemoveAll(static group => group.Count == 0);
        OnMailCategoryUpdated.Raise();
    }

    private long? OldestOf(bool isStackable) =>
        _mailGroups
            .Where(group => group.IsStackable == isStackable && !group.IsTemporaryGroup)
            .Min(static group => (long?)group.OldestMailId);
}
