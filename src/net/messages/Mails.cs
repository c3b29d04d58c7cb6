namespace NetworkMessage;

[Message(Reply = typeof(SC_ALLIANCE_MESSAGE_SEND))]
public partial class CS_ALLIANCE_MESSAGE_SEND
{
    public string title;
    public string contents;
}

[Message]
public partial class SC_ALLIANCE_MESSAGE_SEND { public EResultCS result; }

[Message(Reply = typeof(SC_KINGDOM_MESSAGE_SEND))]
public partial class CS_KINGDOM_MESSAGE_SEND
{
    public string title;
    public string contents;
}

[Message]
public partial class SC_KINGDOM_MESSAGE_SEND { public EResultCS result; }

[Message(Reply = typeof(SC_MAIL_ALLIANCE_INVITE))]
public partial class CS_MAIL_ALLIANCE_INVITE
{
    public long mailId;
    public bool inviteResult;
}

[Message]
public partial class SC_MAIL_ALLIANCE_INVITE { public EResultCS result; }

[Message(Reply = typeof(SC_MAIL_DELETE))]
public partial class CS_MAIL_DELETE { public long mailId; }

[Message]
public partial class SC_MAIL_DELETE { public EResultCS result; }

[Message(Reply = typeof(SC_MAIL_DELETE_CONTENTS_TYPE))]
public partial class CS_MAIL_DELETE_CONTENTS_TYPE { public EMailContentsType mailContentsType; }

[Message]
public partial class SC_MAIL_DELETE_CONTENTS_TYPE { public EResultCS result; }

[Message(Reply = typeof(SC_MAIL_EXPIRE))]
public partial class CS_MAIL_EXPIRE { public long mailId; }

[Message]
public partial class SC_MAIL_EXPIRE { public EResultCS result; }

[Message(Reply = typeof(SC_MAIL_FAVORITE))]
public partial class CS_MAIL_FAVORITE { public long mailId; }

[Message]
public partial class SC_MAIL_FAVORITE
{
    public EResultCS result;
    public long mailId;
}

[Message(Reply = typeof(SC_MAIL_GET_DETAIL))]
public partial class CS_MAIL_GET_DETAIL
{
    public EMailContentsType contentsType;
    public string baseKey;
}

[Message]
public partial class SC_MAIL_GET_DETAIL { public EResultCS result; }

[Message(Reply = typeof(SC_MAIL_GET_REWARD))]
public partial class CS_MAIL_GET_REWARD { public long mailId; }

[Message]
public partial class SC_MAIL_GET_REWARD { public EResultCS result; }

[Message(Reply = typeof(SC_MAIL_GET_REWARD_ALL), Gap = 1000)]
public partial class CS_MAIL_GET_REWARD_ALL;

[Message]
public partial class SC_MAIL_GET_REWARD_ALL
{
    public EResultCS result;
    public List<StuffData> rewards;
}

[Message(Reply = typeof(SC_MAIL_LOAD_MORE), Gap = 1000)]
public partial class CS_MAIL_LOAD_MORE_NONSTACK
{
    public EMailCategory category;
    public long lastMailId;
}

[Message(Reply = typeof(SC_MAIL_LOAD_MORE), Gap = 1000)]
public partial class CS_MAIL_LOAD_MORE_STACK
{
    public EMailContentsType contentsType;
    public long lastMailId;
}

[Message]
public partial class SC_MAIL_LOAD_MORE
{
    public EResultCS result;
    public List<MailData> mails;
}

[Message]
public partial class CS_MAIL_READ { public long readMailId; }

[Message(Gap = 1000)]
public partial class CS_MAIL_READ_ALL { public EMailCategory category; }

[Message]
public partial class SC_MAIL_READ_ALL
{
    public EResultCS result;
    public List<MailReadAllData> datas;
}

[Message(Reply = typeof(SC_MAIL_SEND))]
public partial class CS_MAIL_SEND
{
    public List<long> receiveCharacterIds;
    public string title;
    public string contents;
    public bool isReply;
}

[Message]
public partial class SC_MAIL_SEND
{
    public EResultCS result;
    public List<long> successIds;
    public List<long> failedIds;
}

[Message(Reply = typeof(SC_PROFILE_ALLIANCE_INVITE))]
public partial class CS_PROFILE_ALLIANCE_INVITE { public long characterId; }

[Message]
public partial class SC_PROFILE_ALLIANCE_INVITE { public EResultCS result; }

[Message]
public partial class SC_MAIL_LIST
{
    public EResultCS result;
    public List<MailData> loadedMails;
}
