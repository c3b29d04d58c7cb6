namespace NetworkMessage;

[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatMessage
{
    public long seqId;
    public ChatUserBase talker;
    public string message;
    public DateTime messageDate;
    public ChatMetaData metaData;
}

[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class AllianceChatMessage : ChatMessage { public EAllianceMemberRank rank; }

[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class PrivateChatMessage : ChatMessage { public ChatUserBase listener; }

[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatUserBase { public int socialId; }

[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatUserIdInfo : ChatUserBase { public long chatUserId; }

[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatNoticeInfo : ChatUserBase
{
    public EChatSystemMessageType systemType;
    public string param;
}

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

[Record(Tagged = true, Copy = CopyKind.Clone)]
public partial class ChatMetaData;

[Record(Tagged = true)]
public partial class ChatPositionData : ChatMetaData
{
    public int socialId;
    public float posX;
    public float posY;
    public string allianceInitial;
}

[Record(Tagged = true)]
public partial class CityChatPositionData : ChatPositionData { public string userName; }

[Record(Tagged = true)]
public partial class NPCChatPositionData : ChatPositionData { public int levelNodeTemplateId; }

[Record(Tagged = true)]
public partial class MonsterNestChatPositionData : ChatPositionData { public int level; }

[Record(Tagged = true)]
public partial class GatherObjectChatPositionData : ChatPositionData
{
    public EGatherObjectType gatherObjectType;
    public int level;
}

[Record(Tagged = true)]
public partial class MemorialChatPositionData : ChatPositionData
{
    public int memorialTemplateId;
    public EMemorialState memorialState;
}

[Record(Tagged = true)]
public partial class OccupiedBuildingChatPositionData : ChatPositionData
{
    public int templateId;
    public EFieldObjectType fieldObjectType;
}

[Record(Tagged = true)]
public partial class AllianceBuildingChatPositionData : ChatPositionData { public int templateId; }

[Record(Tagged = true)]
public partial class AllianceResourceChatPositionData : ChatPositionData { public EAllianceResourceObjectType allianceResourceObjectType; }
