namespace NetworkMessage;

/// Writes to every member of the alliance.
[Message(Reply = typeof(SC_ALLIANCE_MESSAGE_SEND))]
public partial class CS_ALLIANCE_MESSAGE_SEND
{
    public string title;
    public string contents;
}

[Message]
public partial class SC_ALLIANCE_MESSAGE_SEND { public EResultCS result; }

/// Writes to everyone in the kingdom.
[Message(Reply = typeof(SC_KINGDOM_MESSAGE_SEND))]
public partial class CS_KINGDOM_MESSAGE_SEND
{
    public string title;
    public string contents;
}

[Message]
public partial class SC_KINGDOM_MESSAGE_SEND { public EResultCS result; }

/// Accepts or declines an invitation.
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

/// Deletes a whole stack.
[Message(Reply = typeof(SC_MAIL_DELETE_CONTENTS_TYPE))]
public partial class CS_MAIL_DELETE_CONTENTS_TYPE { public EMailContentsType mailContentsType; }

[Message]
public partial class SC_MAIL_DELETE_CONTENTS_TYPE { public EResultCS result; }

/// Reports a mail that is too old. The client's own clock does this.
[Message(Reply = typeof(SC_MAIL_EXPIRE))]
public partial class CS_MAIL_EXPIRE { public long mailId; }

[Message]
public partial class SC_MAIL_EXPIRE { public EResultCS result; }

/// Keeps a mail for good.
[Message(Reply = typeof(SC_MAIL_FAVORITE))]
public partial class CS_MAIL_FAVORITE { public long mailId; }

[Message]
public partial class SC_MAIL_FAVORITE
{
    public EResultCS result;
    public long mailId;
}

/// Asks for a mail's document by its key. The client loads documents by their address instead.
[Message(Reply = typeof(SC_MAIL_GET_DETAIL))]
public partial class CS_MAIL_GET_DETAIL
{
    public EMailContentsType contentsType;
    public string baseKey;
}

[Message]
public partial class SC_MAIL_GET_DETAIL { public EResultCS result; }

/// Takes what is attached to a mail.
[Message(Reply = typeof(SC_MAIL_GET_REWARD))]
public partial class CS_MAIL_GET_REWARD { public long mailId; }

[Message]
public partial class SC_MAIL_GET_REWARD { public EResultCS result; }

/// Takes what is attached to all mails.
[Message(Reply = typeof(SC_MAIL_GET_REWARD_ALL), Gap = 1000)]
public partial class CS_MAIL_GET_REWARD_ALL;

[Message]
public partial class SC_MAIL_GET_REWARD_ALL
{
    public EResultCS result;
    public List<StuffData> rewards;
}

/// Asks for the next older mails of a category.
[Message(Reply = typeof(SC_MAIL_LOAD_MORE), Gap = 1000)]
public partial class CS_MAIL_LOAD_MORE_NONSTACK
{
    public EMailCategory category;
    public long lastMailId;
}

/// Asks for the next older mails of one kind, which the mailbox shows as a stack.
[Message(Reply = typeof(SC_MAIL_LOAD_MORE), Gap = 1000)]
public partial class CS_MAIL_LOAD_MORE_STACK
{
    public EMailContentsType contentsType;
    public long lastMailId;
}

/// A page of older mails.
[Message]
public partial class SC_MAIL_LOAD_MORE
{
    public EResultCS result;
    public List<MailData> mails;
}

[Message]
public partial class CS_MAIL_READ { public long readMailId; }

/// Marks a whole category as read.
[Message(Gap = 1000)]
public partial class CS_MAIL_READ_ALL { public EMailCategory category; }

/// Up to which mail each category counts as read.
[Message]
public partial class SC_MAIL_READ_ALL
{
    public EResultCS result;
    public List<MailReadAllData> datas;
}

/// Sends a mail within this kingdom. The client uses CU_PERSONAL_MAIL_SEND, which reaches all.
[Message(Reply = typeof(SC_MAIL_SEND))]
public partial class CS_MAIL_SEND
{
    public List<long> receiveCharacterIds;
    public string title;
    public string contents;
    public bool isReply;
}

/// Whom the mail reached and whom it did not.
[Message]
public partial class SC_MAIL_SEND
{
    public EResultCS result;
    public List<long> successIds;
    public List<long> failedIds;
}

/// Invites a player to the alliance.
[Message(Reply = typeof(SC_PROFILE_ALLIANCE_INVITE))]
public partial class CS_PROFILE_ALLIANCE_INVITE { public long characterId; }

[Message]
public partial class SC_PROFILE_ALLIANCE_INVITE { public EResultCS result; }

/// New mails.
[Message]
public partial class SC_MAIL_LIST
{
    public EResultCS result;
    public List<MailData> loadedMails;
}
