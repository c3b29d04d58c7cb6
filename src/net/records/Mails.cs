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
    /// <summary>The mail's summary as JSON. `contentsType` determines the record that reads it.</summary>
    public string contents;
    public bool isRead;
    public List<StuffData> rewards;
    public bool isRewarded;
    /// <summary>The answer to an invitation: 0 for none yet, 1 for accepted, 2 for declined.</summary>
    public byte isInteracted;
}

/// <summary>The last mail of a category that was marked as read together with all older ones.</summary>
[Record]
public partial class MailReadAllData
{
    public EMailCategory category;
    public long mailId;
}
