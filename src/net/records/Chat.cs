namespace NetworkMessage;

/// <summary>Something said to the kingdom.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatMessage
{
    public long seqId;
    public ChatUserBase talker;
    public string message;
    public DateTime messageDate;
    public ChatMetaData metaData;
}

/// <summary>Something said to the alliance.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class AllianceChatMessage : ChatMessage { public EAllianceMemberRank rank; }

/// <summary>Something said to one player.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class PrivateChatMessage : ChatMessage { public ChatUserBase listener; }

/// <summary>Someone who speaks or is spoken to.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatUserBase
{
    /// <summary>The server where they are.</summary>
    public int socialId;
}

/// <summary>Someone known by number only.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatUserIdInfo : ChatUserBase { public long chatUserId; }

/// <summary>The game itself speaks.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatNoticeInfo : ChatUserBase
{
    public EChatSystemMessageType systemType;
    /// <summary>What the notice's text puts in.</summary>
    public string param;
}

/// <summary>A player.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatUserInfo : ChatUserBase
{
    public long characterId;
    public int allianceSocialId;
    public string name;
    public byte profileImageIndex;
    public string allianceInitial;
    public string allianceName;
    public long allianceId;
}

/// <summary>A player who sends or receives a mail.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class MailUserInfo
{
    public int socialId;
    public long characterId;
    public string name;
    public byte characterImage;
    public string allianceInitial;
    public string allianceName;
}

/// <summary>What is attached to a message; by itself, nothing.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatMetaData;

/// <summary>A place on the map. What derives from it tells what stands there.</summary>
[Record(Tagged = true)]
public partial class ChatPositionData : ChatMetaData
{
    /// <summary>The server whose map it is.</summary>
    public int socialId;
    public float posX;
    public float posY;
    public string allianceInitial;
}

/// <summary>A city.</summary>
[Record(Tagged = true)]
public partial class CityChatPositionData : ChatPositionData { public string userName; }

/// <summary>An enemy.</summary>
[Record(Tagged = true)]
public partial class NPCChatPositionData : ChatPositionData { public int levelNodeTemplateId; }

/// <summary>A monster nest.</summary>
[Record(Tagged = true)]
public partial class MonsterNestChatPositionData : ChatPositionData { public int level; }

/// <summary>A gather point.</summary>
[Record(Tagged = true)]
public partial class GatherObjectChatPositionData : ChatPositionData
{
    public EGatherObjectType gatherObjectType;
    public int level;
}

/// <summary>A memorial.</summary>
[Record(Tagged = true)]
public partial class MemorialChatPositionData : ChatPositionData
{
    public int memorialTemplateId;
    public EMemorialState memorialState;
}

/// <summary>Something that can be conquered.</summary>
[Record(Tagged = true)]
public partial class OccupiedBuildingChatPositionData : ChatPositionData
{
    public int templateId;
    public EFieldObjectType fieldObjectType;
}

/// <summary>An alliance building.</summary>
[Record(Tagged = true)]
public partial class AllianceBuildingChatPositionData : ChatPositionData { public int templateId; }

/// <summary>A mine or field of an alliance.</summary>
[Record(Tagged = true)]
public partial class AllianceResourceChatPositionData : ChatPositionData { public EAllianceResourceObjectType allianceResourceObjectType; }
