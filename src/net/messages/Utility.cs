namespace NetworkMessage;

/// Logs in with the key that the gateway gave.
[Message]
public partial class CU_AUTH
{
    public long publisherId;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
    public ELanguageType languageType;
}

[Message]
public partial class UC_AUTH { public EResultCS result; }

/// CU_AUTH for named accounts.
[Message]
public partial class CU_AUTH_DEV
{
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
    public ELanguageType languageType;
}

/// Looks for the character of exactly this name.
[Message(Reply = typeof(UC_CHARACTER_NAME_CHECK))]
public partial class CU_CHARACTER_NAME_CHECK { public string characterName; }

[Message]
public partial class UC_CHARACTER_NAME_CHECK
{
    public EResultCS result;
    public int socialId;
    public long characterId;
    public byte characterImage;
}

/// A developer's command.
[Message]
public partial class CU_CMD
{
    public string cmd;
    public string arg;
}

/// Its answer as text.
[Message]
public partial class UC_CMD { public string message; }

/// Asks who is on the way to the player's objects.
[Message]
public partial class CU_EARLYWARNING { public bool forceUpdate; }

[Message]
public partial class UC_EARLYWARNING
{
    /// False when the list holds nothing new.
    public bool isUpdate;
    public List<EarlyWarningData> earlyWarnings;
}

/// Asks for one kingdom, before a visit.
[Message]
public partial class CU_KINGDOM_DETAIL { public int serverId; }

[Message]
public partial class UC_KINGDOM_DETAIL
{
    public EResultCS result;
    public KingSummaryData kingSummaryData;
    /// A kingdom can be visited once its fog is gone.
    public bool fogAllClear;
}

/// Asks for the kingdoms that changed since a revision.
[Message(Reply = typeof(UC_KINGDOM_SUMMARY_LIST))]
public partial class CU_KINGDOM_SUMMARY_LIST { public int lastReceiveRevision; }

[Message]
public partial class UC_KINGDOM_SUMMARY_LIST
{
    public int revision;
    public List<KingdomSummaryInfo> data;
}

/// Sends a mail to other players, wherever they live.
[Message(Reply = typeof(UC_PERSONAL_MAIL_SEND))]
public partial class CU_PERSONAL_MAIL_SEND
{
    public List<long> receiveCharacterIdList;
    public string title;
    public string contents;
    public bool isReply;
}

[Message]
public partial class UC_PERSONAL_MAIL_SEND { public EResultCS result; }

/// Asks for a value of a character's profile.
[Message]
public partial class CU_PROFILE_GET { public long characterId; }

[Message]
public partial class UC_PROFILE_GET { public long godPower; }

/// Asks for the address of another kingdom's game server.
[Message(Reply = typeof(UC_SOCIAL_SERVER_ACCESS_INFO))]
public partial class CU_SOCIAL_SERVER_ACCESS_INFO { public int serverId; }

[Message]
public partial class UC_SOCIAL_SERVER_ACCESS_INFO
{
    public EResultCS result;
    public string socialPublicIp;
    public ushort socialListenPort;
}

/// Asks for the battle worlds that changed since a revision.
[Message(Reply = typeof(UC_SVS_SUMMARY_LIST))]
public partial class CU_SVS_SUMMARY_LIST { public int lastReceiveRevision; }

[Message]
public partial class UC_SVS_SUMMARY_LIST
{
    public int revision;
    public List<SVSSummaryInfo> data;
}
