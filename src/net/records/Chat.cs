namespace NetworkMessage;

/// Something said to the kingdom.
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatMessage
{
    public long seqId;
    public ChatUserBase talker;
    public string message;
    public DateTime messageDate;
    public ChatMetaData metaData;
}

/// Something said to the alliance.
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class AllianceChatMessage : ChatMessage { public EAllianceMemberRank rank; }

/// Something said to one player.
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class PrivateChatMessage : ChatMessage { public ChatUserBase listener; }

/// Someone who speaks or is spoken to.
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatUserBase
{
    /// The server where they are.
    public int socialId;
}

/// Someone known by number only.
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatUserIdInfo : ChatUserBase { public long chatUserId; }

/// The game itself speaks.
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatNoticeInfo : ChatUserBase
{
    public EChatSystemMessageType systemType;
    /// What the notice's text puts in.
    public string param;
}

/// A player.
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

/// A player who sends or receives a mail.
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

/// What is attached to a message; by itself, nothing.
[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatMetaData;

/// A place on the map. What derives from it tells what stands there.
[Record(Tagged = true)]
public partial class ChatPositionData : ChatMetaData
{
    /// The server whose map it is.
    public int socialId;
    public float posX;
    public float posY;
    public string allianceInitial;
}

/// A city.
[Record(Tagged = true)]
public partial class CityChatPositionData : ChatPositionData { public string userName; }

/// An enemy.
[Record(Tagged = true)]
public partial class NPCChatPositionData : ChatPositionData { public int levelNodeTemplateId; }

/// A monster nest.
[Record(Tagged = true)]
public partial class MonsterNestChatPositionData : ChatPositionData { public int level; }

/// A gather point.
[Record(Tagged = true)]
public partial class GatherObjectChatPositionData : ChatPositionData
{
    public EGatherObjectType gatherObjectType;
    public int level;
}

/// A memorial.
[Record(Tagged = true)]
public partial class MemorialChatPositionData : ChatPositionData
{
    public int memorialTemplateId;
    public EMemorialState memorialState;
}

/// Something that can be conquered.
[Record(Tagged = true)]
public partial class OccupiedBuildingChatPositionData : ChatPositionData
{
    public int templateId;
    public EFieldObjectType fieldObjectType;
}

/// An alliance building.
[Record(Tagged = true)]
public partial class AllianceBuildingChatPositionData : ChatPositionData { public int templateId; }

/// A mine or field of an alliance.
[Record(Tagged = true)]
public partial class AllianceResourceChatPositionData : ChatPositionData { public EAllianceResourceObjectType allianceResourceObjectType; }
