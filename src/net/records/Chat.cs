namespace NetworkMessage;

/// <summary>A chat message to the whole kingdom.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatMessage
{
    public long seqId;
    public ChatUserBase talker;
    public string message;
    public DateTime messageDate;
    public ChatMetaData metaData;
}

/// <summary>A chat message to the alliance.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class AllianceChatMessage : ChatMessage { public EAllianceMemberRank rank; }

/// <summary>A chat message to one player.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class PrivateChatMessage : ChatMessage { public ChatUserBase listener; }

/// <summary>The sender or receiver of a chat message.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatUserBase
{
    /// <summary>The id of the kingdom where the user is.</summary>
    public int socialId;
}

/// <summary>A chat user of whom only the id is known.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatUserIdInfo : ChatUserBase { public long chatUserId; }

/// <summary>The sender of the game's own notices in the chat.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatNoticeInfo : ChatUserBase
{
    public EChatSystemMessageType systemType;
    /// <summary>The value in the notice's text, such as a new alliance member's name.</summary>
    public string param;
}

/// <summary>A player in the chat.</summary>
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

/// <summary>Something attached to a chat message. This class is empty; its subclasses hold the data.</summary>
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatMetaData;

/// <summary>A position on the map, shared in the chat. Each subclass stands for one kind of object there.</summary>
[Record(Tagged = true)]
public partial class ChatPositionData : ChatMetaData
{
    /// <summary>The id of the kingdom whose map is meant.</summary>
    public int socialId;
    public float posX;
    public float posY;
    public string allianceInitial;
}

/// <summary>The position of a player's city, shared in the chat.</summary>
[Record(Tagged = true)]
public partial class CityChatPositionData : ChatPositionData { public string userName; }

/// <summary>The position of a monster, shared in the chat.</summary>
[Record(Tagged = true)]
public partial class NPCChatPositionData : ChatPositionData { public int levelNodeTemplateId; }

/// <summary>The position of a monster nest, shared in the chat.</summary>
[Record(Tagged = true)]
public partial class MonsterNestChatPositionData : ChatPositionData { public int level; }

/// <summary>The position of a gather point, shared in the chat.</summary>
[Record(Tagged = true)]
public partial class GatherObjectChatPositionData : ChatPositionData
{
    public EGatherObjectType gatherObjectType;
    public int level;
}

/// <summary>The position of a memorial, shared in the chat.</summary>
[Record(Tagged = true)]
public partial class MemorialChatPositionData : ChatPositionData
{
    public int memorialTemplateId;
    public EMemorialState memorialState;
}

/// <summary>The position of a crack, pass or sanctuary, shared in the chat.</summary>
[Record(Tagged = true)]
public partial class OccupiedBuildingChatPositionData : ChatPositionData
{
    public int templateId;
    public EFieldObjectType fieldObjectType;
}

/// <summary>The position of an alliance building, shared in the chat.</summary>
[Record(Tagged = true)]
public partial class AllianceBuildingChatPositionData : ChatPositionData { public int templateId; }

/// <summary>The position of an alliance's resource building, shared in the chat.</summary>
[Record(Tagged = true)]
public partial class AllianceResourceChatPositionData : ChatPositionData { public EAllianceResourceObjectType allianceResourceObjectType; }
