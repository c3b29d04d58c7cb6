namespace NetworkMessage;

/// <summary>Logs in to the utility server with the key that the gateway gave.</summary>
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

/// <summary>The variant of `CU_AUTH` for development. Accounts have a name and need no platform login.</summary>
[Message]
public partial class CU_AUTH_DEV
{
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
    public ELanguageType languageType;
}

/// <summary>Asks for the character with this whole name, in upper or lower case.</summary>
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

/// <summary>Runs a developer's command on the utility server.</summary>
[Message]
public partial class CU_CMD
{
    public string cmd;
    public string arg;
}

/// <summary>The result of a developer's command.</summary>
[Message]
public partial class UC_CMD { public string message; }

/// <summary>Asks which troops and scouts of others are on their way to the player's city or troops.</summary>
[Message]
public partial class CU_EARLYWARNING { public bool forceUpdate; }

[Message]
public partial class UC_EARLYWARNING
{
    /// <summary>False when nothing has changed since the last reply; the list is then empty.</summary>
    public bool isUpdate;
    public List<EarlyWarningData> earlyWarnings;
}

/// <summary>Asks for details of a kingdom that the player may want to look at.</summary>
[Message]
public partial class CU_KINGDOM_DETAIL { public int serverId; }

[Message]
public partial class UC_KINGDOM_DETAIL
{
    public EResultCS result;
    public KingSummaryData kingSummaryData;
    /// <summary>Whether the kingdom's map has no fog left. Only then can players of other kingdoms look at it.</summary>
    public bool fogAllClear;
}

/// <summary>Asks for the kingdoms that have changed since the client's revision.</summary>
[Message(Reply = typeof(UC_KINGDOM_SUMMARY_LIST))]
public partial class CU_KINGDOM_SUMMARY_LIST { public int lastReceiveRevision; }

[Message]
public partial class UC_KINGDOM_SUMMARY_LIST
{
    public int revision;
    public List<KingdomSummaryInfo> data;
}

/// <summary>Sends a mail to players of any kingdom.</summary>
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

/// <summary>Asks for a character's combat power.</summary>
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

/// <summary>Asks for the worlds of the war between kingdoms that have changed since the client's revision.</summary>
[Message(Reply = typeof(UC_SVS_SUMMARY_LIST))]
public partial class CU_SVS_SUMMARY_LIST { public int lastReceiveRevision; }

[Message]
public partial class UC_SVS_SUMMARY_LIST
{
    public int revision;
    public List<SVSSummaryInfo> data;
}
