namespace NetworkMessage;

/// <summary>Sends a mail to all members of the alliance.</summary>
[Message(Reply = typeof(SC_ALLIANCE_MESSAGE_SEND))]
public partial class CS_ALLIANCE_MESSAGE_SEND
{
    public string title;
    public string contents;
}

[Message]
public partial class SC_ALLIANCE_MESSAGE_SEND { public EResultCS result; }

/// <summary>Sends a mail to all players of the kingdom.</summary>
[Message(Reply = typeof(SC_KINGDOM_MESSAGE_SEND))]
public partial class CS_KINGDOM_MESSAGE_SEND
{
    public string title;
    public string contents;
}

[Message]
public partial class SC_KINGDOM_MESSAGE_SEND { public EResultCS result; }

/// <summary>Accepts or declines an invitation to an alliance, which came by mail.</summary>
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

/// <summary>Deletes all mails of one kind, which the mailbox shows as a stack.</summary>
[Message(Reply = typeof(SC_MAIL_DELETE_CONTENTS_TYPE))]
public partial class CS_MAIL_DELETE_CONTENTS_TYPE { public EMailContentsType mailContentsType; }

[Message]
public partial class SC_MAIL_DELETE_CONTENTS_TYPE { public EResultCS result; }

/// <summary>Tells the server that a mail has expired. The client removes expired mails by itself and doesn't send this.</summary>
[Message(Reply = typeof(SC_MAIL_EXPIRE))]
public partial class CS_MAIL_EXPIRE { public long mailId; }

[Message]
public partial class SC_MAIL_EXPIRE { public EResultCS result; }

/// <summary>Moves a mail to the favourites, where most mails are kept longer.</summary>
[Message(Reply = typeof(SC_MAIL_FAVORITE))]
public partial class CS_MAIL_FAVORITE { public long mailId; }

[Message]
public partial class SC_MAIL_FAVORITE
{
    public EResultCS result;
    public long mailId;
}

/// <summary>Asks for a mail's document by its key. The client loads documents from a web address instead.</summary>
[Message(Reply = typeof(SC_MAIL_GET_DETAIL))]
public partial class CS_MAIL_GET_DETAIL
{
    public EMailContentsType contentsType;
    public string baseKey;
}

[Message]
public partial class SC_MAIL_GET_DETAIL { public EResultCS result; }

/// <summary>Takes the items that are attached to a mail.</summary>
[Message(Reply = typeof(SC_MAIL_GET_REWARD))]
public partial class CS_MAIL_GET_REWARD { public long mailId; }

[Message]
public partial class SC_MAIL_GET_REWARD { public EResultCS result; }

/// <summary>Takes the items that are attached to all mails of the category `Reward`.</summary>
[Message(Reply = typeof(SC_MAIL_GET_REWARD_ALL), Gap = 1000)]
public partial class CS_MAIL_GET_REWARD_ALL;

[Message]
public partial class SC_MAIL_GET_REWARD_ALL
{
    public EResultCS result;
    public List<StuffData> rewards;
}

/// <summary>Asks for mails of a category that are older than `lastMailId`, without those that the mailbox shows as stacks.</summary>
[Message(Reply = typeof(SC_MAIL_LOAD_MORE), Gap = 1000)]
public partial class CS_MAIL_LOAD_MORE_NONSTACK
{
    public EMailCategory category;
    public long lastMailId;
}

/// <summary>Asks for mails of one kind that are older than `lastMailId`. The mailbox shows the kind as a stack.</summary>
[Message(Reply = typeof(SC_MAIL_LOAD_MORE), Gap = 1000)]
public partial class CS_MAIL_LOAD_MORE_STACK
{
    public EMailContentsType contentsType;
    public long lastMailId;
}

/// <summary>The next older mails, as the client has asked for them.</summary>
[Message]
public partial class SC_MAIL_LOAD_MORE
{
    public EResultCS result;
    public List<MailData> mails;
}

[Message]
public partial class CS_MAIL_READ { public long readMailId; }

/// <summary>Marks all mails of a category as read.</summary>
[Message(Gap = 1000)]
public partial class CS_MAIL_READ_ALL { public EMailCategory category; }

/// <summary>For each category, the last mail that was marked as read together with all older ones.</summary>
[Message]
public partial class SC_MAIL_READ_ALL
{
    public EResultCS result;
    public List<MailReadAllData> datas;
}

/// <summary>
/// Sends a mail to players of this kingdom. The client uses `CU_PERSONAL_MAIL_SEND` instead, which reaches players of all kingdoms.
/// </summary>
[Message(Reply = typeof(SC_MAIL_SEND))]
public partial class CS_MAIL_SEND
{
    public List<long> receiveCharacterIds;
    public string title;
    public string contents;
    public bool isReply;
}

/// <summary>The players who got the mail and those who did not.</summary>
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

/// <summary>New or changed mails. After the login, these are the latest mails of each category and stack.</summary>
[Message]
public partial class SC_MAIL_LIST
{
    public EResultCS result;
    public List<MailData> loadedMails;
}
