namespace NetworkMessage;

/// <summary>Logs in with the key that the gateway gave.</summary>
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

/// <summary>CU_AUTH for named accounts.</summary>
[Message]
public partial class CU_AUTH_DEV
{
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
    public ELanguageType languageType;
}

/// <summary>Looks for the character of exactly this name.</summary>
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

/// <summary>A developer's command.</summary>
[Message]
public partial class CU_CMD
{
    public string cmd;
    public string arg;
}

/// <summary>Its answer as text.</summary>
[Message]
public partial class UC_CMD { public string message; }

/// <summary>Asks who is on the way to the player's objects.</summary>
[Message]
public partial class CU_EARLYWARNING { public bool forceUpdate; }

[Message]
public partial class UC_EARLYWARNING
{
    /// <summary>False when the list holds nothing new.</summary>
    public bool isUpdate;
    public List<EarlyWarningData> earlyWarnings;
}

/// <summary>Asks for one kingdom, before a visit.</summary>
[Message]
public partial class CU_KINGDOM_DETAIL { public int serverId; }

[Message]
public partial class UC_KINGDOM_DETAIL
{
    public EResultCS result;
    public KingSummaryData kingSummaryData;
    /// <summary>A kingdom can be visited once its fog is gone.</summary>
    public bool fogAllClear;
}

/// <summary>Asks for the kingdoms that changed since a revision.</summary>
[Message(Reply = typeof(UC_KINGDOM_SUMMARY_LIST))]
public partial class CU_KINGDOM_SUMMARY_LIST { public int lastReceiveRevision; }

[Message]
public partial class UC_KINGDOM_SUMMARY_LIST
{
    public int revision;
    public List<KingdomSummaryInfo> data;
}

/// <summary>Sends a mail to other players, wherever they live.</summary>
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

/// <summary>Asks for a value of a character's profile.</summary>
[Message]
public partial class CU_PROFILE_GET { public long characterId; }

[Message]
public partial class UC_PROFILE_GET { public long godPower; }

/// <summary>Asks for the address of another kingdom's game server.</summary>
[Message(Reply = typeof(UC_SOCIAL_SERVER_ACCESS_INFO))]
public partial class CU_SOCIAL_SERVER_ACCESS_INFO { public int serverId; }

[Message]
public partial class UC_SOCIAL_SERVER_ACCESS_INFO
{
    public EResultCS result;
    public string socialPublicIp;
    public ushort socialListenPort;
}

/// <summary>Asks for the battle worlds that changed since a revision.</summary>
[Message(Reply = typeof(UC_SVS_SUMMARY_LIST))]
public partial class CU_SVS_SUMMARY_LIST { public int lastReceiveRevision; }

[Message]
public partial class UC_SVS_SUMMARY_LIST
{
    public int revision;
    public List<SVSSummaryInfo> data;
}
