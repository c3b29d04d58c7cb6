namespace NetworkMessage;

/// <summary>A mail in the mailbox.</summary>
[Record]
public partial class MailData
{
    public long mailId;
    public long senderId;
    public DateTime sendTime;
    public EMailCategory category;
    public EMailContentsType contentsType;
    /// <summary>The summary as JSON; contentsType tells which record it is.</summary>
    public string contents;
    public bool isRead;
    public List<StuffData> rewards;
    public bool isRewarded;
    /// <summary>0 not yet, 1 accepted, 2 declined.</summary>
    public byte isInteracted;
}

/// <summary>Up to which mail a category counts as read.</summary>
[Record]
public partial class MailReadAllData
{
    public EMailCategory category;
    public long mailId;
}
