namespace NetworkMessage;

/// A mail in the mailbox.
[Record]
public partial class MailData
{
    public long mailId;
    public long senderId;
    public DateTime sendTime;
    public EMailCategory category;
    public EMailContentsType contentsType;
    /// The summary as JSON; contentsType tells which record it is.
    public string contents;
    public bool isRead;
    public List<StuffData> rewards;
    public bool isRewarded;
    /// 0 not yet, 1 accepted, 2 declined.
    public byte isInteracted;
}

/// Up to which mail a category counts as read.
[Record]
public partial class MailReadAllData
{
    public EMailCategory category;
    public long mailId;
}
