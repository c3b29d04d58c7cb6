namespace NetworkMessage;

[Record]
public partial class MailData
{
    public long mailId;
    public long senderId;
    public DateTime sendTime;
    public EMailCategory category;
    public EMailContentsType contentsType;
    public string contents;
    public bool isRead;
    public List<StuffData> rewards;
    public bool isRewarded;
    public byte isInteracted;
}

[Record]
public partial class MailReadAllData
{
    public EMailCategory category;
    public long mailId;
}
