namespace NetworkMessage;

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

[Message]
public partial class CU_AUTH_DEV
{
    public string publisherIdName;
    [Secret] public long oneTimeKey;
    public ClientInfo clientInfo;
    public ELanguageType languageType;
}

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

[Message]
public partial class CU_CMD
{
    public string cmd;
    public string arg;
}

[Message]
public partial class UC_CMD { public string message; }

[Message]
public partial class CU_EARLYWARNING { public bool forceUpdate; }

[Message]
public partial class UC_EARLYWARNING
{
    public bool isUpdate;
    public List<EarlyWarningData> earlyWarnings;
}

[Message]
public partial class CU_KINGDOM_DETAIL { public int serverId; }

[Message]
public partial class UC_KINGDOM_DETAIL
{
    public EResultCS result;
    public KingSummaryData kingSummaryData;
    public bool fogAllClear;
}

[Message(Reply = typeof(UC_KINGDOM_SUMMARY_LIST))]
public partial class CU_KINGDOM_SUMMARY_LIST { public int lastReceiveRevision; }

[Message]
public partial class UC_KINGDOM_SUMMARY_LIST
{
    public int revision;
    public List<KingdomSummaryInfo> data;
}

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

[Message]
public partial class CU_PROFILE_GET { public long characterId; }

[Message]
public partial class UC_PROFILE_GET { public long godPower; }

[Message(Reply = typeof(UC_SOCIAL_SERVER_ACCESS_INFO))]
public partial class CU_SOCIAL_SERVER_ACCESS_INFO { public int serverId; }

[Message]
public partial class UC_SOCIAL_SERVER_ACCESS_INFO
{
    public EResultCS result;
    public string socialPublicIp;
    public ushort socialListenPort;
}

[Message(Reply = typeof(UC_SVS_SUMMARY_LIST))]
public partial class CU_SVS_SUMMARY_LIST { public int lastReceiveRevision; }

[Message]
public partial class UC_SVS_SUMMARY_LIST
{
    public int revision;
    public List<SVSSummaryInfo> data;
}
