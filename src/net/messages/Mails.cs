namespace NetworkMessage;

/// <summary>Writes to every member of the alliance.</summary>
[Message(Reply = typeof(SC_ALLIANCE_MESSAGE_SEND))]
public partial class CS_ALLIANCE_MESSAGE_SEND
{
    public string title;
    public string contents;
}

[Message]
public partial class SC_ALLIANCE_MESSAGE_SEND { public EResultCS result; }

/// <summary>Writes to everyone in the kingdom.</summary>
[Message(Reply = typeof(SC_KINGDOM_MESSAGE_SEND))]
public partial class CS_KINGDOM_MESSAGE_SEND
{
    public string title;
    public string contents;
}

[Message]
public partial class SC_KINGDOM_MESSAGE_SEND { public EResultCS result; }

/// <summary>Accepts or declines an invitation.</summary>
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

/// <summary>Deletes a whole stack.</summary>
[Message(Reply = typeof(SC_MAIL_DELETE_CONTENTS_TYPE))]
public partial class CS_MAIL_DELETE_CONTENTS_TYPE { public EMailContentsType mailContentsType; }

[Message]
public partial class SC_MAIL_DELETE_CONTENTS_TYPE { public EResultCS result; }

/// <summary>Reports a mail that is too old. The client's own clock does this.</summary>
[Message(Reply = typeof(SC_MAIL_EXPIRE))]
public partial class CS_MAIL_EXPIRE { public long mailId; }

[Message]
public partial class SC_MAIL_EXPIRE { public EResultCS result; }

/// <summary>Keeps a mail for good.</summary>
[Message(Reply = typeof(SC_MAIL_FAVORITE))]
public partial class CS_MAIL_FAVORITE { public long mailId; }

[Message]
public partial class SC_MAIL_FAVORITE
{
    public EResultCS result;
    public long mailId;
}

/// <summary>Asks for a mail's document by its key. The client loads documents by their address instead.</summary>
[Message(Reply = typeof(SC_MAIL_GET_DETAIL))]
public partial class CS_MAIL_GET_DETAIL
{
    public EMailContentsType contentsType;
    public string baseKey;
}

[Message]
public partial class SC_MAIL_GET_DETAIL { public EResultCS result; }

/// <summary>Takes what is attached to a mail.</summary>
[Message(Reply = typeof(SC_MAIL_GET_REWARD))]
public partial class CS_MAIL_GET_REWARD { public long mailId; }

[Message]
public partial class SC_MAIL_GET_REWARD { public EResultCS result; }

/// <summary>Takes what is attached to all mails.</summary>
[Message(Reply = typeof(SC_MAIL_GET_REWARD_ALL), Gap = 1000)]
public partial class CS_MAIL_GET_REWARD_ALL;

[Message]
public partial class SC_MAIL_GET_REWARD_ALL
{
    public EResultCS result;
    public List<StuffData> rewards;
}

/// <summary>Asks for the next older mails of a category.</summary>
[Message(Reply = typeof(SC_MAIL_LOAD_MORE), Gap = 1000)]
public partial class CS_MAIL_LOAD_MORE_NONSTACK
{
    public EMailCategory category;
    public long lastMailId;
}

/// <summary>Asks for the next older mails of one kind, which the mailbox shows as a stack.</summary>
[Message(Reply = typeof(SC_MAIL_LOAD_MORE), Gap = 1000)]
public partial class CS_MAIL_LOAD_MORE_STACK
{
    public EMailContentsType contentsType;
    public long lastMailId;
}

/// <summary>A page of older mails.</summary>
[Message]
public partial class SC_MAIL_LOAD_MORE
{
    public EResultCS result;
    public List<MailData> mails;
}

[Message]
public partial class CS_MAIL_READ { public long readMailId; }

/// <summary>Marks a whole category as read.</summary>
[Message(Gap = 1000)]
public partial class CS_MAIL_READ_ALL { public EMailCategory category; }

/// <summary>Up to which mail each category counts as read.</summary>
[Message]
public partial class SC_MAIL_READ_ALL
{
    public EResultCS result;
    public List<MailReadAllData> datas;
}

/// <summary>Sends a mail within this kingdom. The client uses CU_PERSONAL_MAIL_SEND, which reaches all.</summary>
[Message(Reply = typeof(SC_MAIL_SEND))]
public partial class CS_MAIL_SEND
{
    public List<long> receiveCharacterIds;
    public string title;
    public string contents;
    public bool isReply;
}

/// <summary>Whom the mail reached and whom it did not.</summary>
[Message]
public partial class SC_MAIL_SEND
{
    public EResultCS result;
    public List<long> successIds;
    public List<long> failedIds;
}

/// <summary>Invites a player to the alliance.</summary>
[Message(Reply = typeof(SC_PROFILE_ALLIANCE_INVITE))]
public partial class CS_PROFILE_ALLIANCE_INVITE { public long characterId; }

[Message]
public partial class SC_PROFILE_ALLIANCE_INVITE { public EResultCS result; }

/// <summary>New mails.</summary>
[Message]
public partial class SC_MAIL_LIST
{
    public EResultCS result;
    public List<MailData> loadedMails;
}
