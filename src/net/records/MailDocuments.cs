namespace NetworkMessage;

/// <summary>A mail from player to player.</summary>
[Record]
public partial class PersonalMailSchema
{
    public MailUserInfo sender;
    public List<MailUserInfo> receivers;
    public string title;
    public bool isReply;
    public string detailUrl;
}

/// <summary>Its text.</summary>
[Record]
public partial class PersonalMailDetailSchema { public string mainText; }

/// <summary>How a battle ended.</summary>
[Record]
public partial class BattleReportMailSchema
{
    public EBattleResult result;
    public int mainCommander;
    public int subCommander;
    /// <summary>The address of the log, in two parts.</summary>
    public string baseUrl;
    public string detailUrl;
    public EBattleReportVersion version;
}

/// <summary>What a troop has gathered.</summary>
[Record]
public partial class GatherReportMailSchema
{
    public int gatherLevelTemplateId;
    public OBaseVector2 position;
    public long amount;
    /// <summary>What bonuses added.</summary>
    public long additionalGainAmount;
}

/// <summary>Action points that came back.</summary>
[Record]
public partial class ActionPointReturnMailSchema
{
    public EActionPointUseReason useReason;
    public long amount;
}

/// <summary>A rally has been rewarded.</summary>
[Record]
public partial class RallyRewardMailSchema { public string detailUrl; }

/// <summary>What the rally's leader and the reader got.</summary>
[Record]
public partial class RallyRewardMailDetailSchema
{
    public int rallyTargetTemplateId;
    public string leaderName;
    public byte leaderImage;
    public bool isLeader;
    public List<StuffData> leaderRewards;
    public ERallyRewardType rewardType;
    /// <summary>A rank or a share, as rewardType says.</summary>
    public int value;
    public int participants;
    public List<StuffData> personalRewards;
    public string rankingURL;
}

/// <summary>Who got what in a rally.</summary>
[Record]
public partial class RallyRewardRakingSchema { public List<RallyRewardRakingSectionSchema> rankings; }

/// <summary>Members with the same reward.</summary>
[Record]
public partial class RallyRewardRakingSectionSchema
{
    public ERallyRewardType rewardType;
    public int value;
    public List<StuffData> rewards;
    public List<RallyRewardRakingMemberSchema> members;
}

/// <summary>One of them.</summary>
[Record]
public partial class RallyRewardRakingMemberSchema
{
    public int rank;
    public string name;
}

/// <summary>The reader is in an alliance.</summary>
[Record]
public partial class AllianceJoinSchema
{
    public string allianceInitial;
    public bool isCustom;
}

/// <summary>What the alliance says to new members.</summary>
[Record]
public partial class AllianceJoinDetailSchema { public string joinText; }

/// <summary>The alliance is no more.</summary>
[Record]
public partial class AllianceDestroySchema { public string allianceInitial; }

/// <summary>An alliance building is finished.</summary>
[Record]
public partial class AllianceBuildingSchema
{
    public int allianceBuildingTemplateId;
    public string detailUrl;
}

/// <summary>Someone had an alliance building pulled down.</summary>
[Record]
public partial class AllianceBuildingDemolishSchema
{
    public long requestUserId;
    public string requestUserName;
    public byte requestCharacterImage;
    public int allianceBuildingTemplateId;
    public OBaseVector2 position;
}

/// <summary>An alliance building was destroyed.</summary>
[Record]
public partial class AllianceBuildingDestroyedSchema
{
    public int allianceBuildingTemplateId;
    public string lastAttackedAllianceName;
    public string lastAttackedAllianceInitial;
    public OBaseVector2 position;
}

/// <summary>An alliance building is under attack.</summary>
[Record]
public partial class AllianceBuildingAttackedSchema
{
    public int allianceBuildingTemplateId;
    public OBaseVector2 position;
    public List<AllianceBuildingAttackerData> allianceBuildingAttackers;
}

/// <summary>The alliance has a new leader.</summary>
[Record]
public partial class AllianceLeaderChangedSchema
{
    public long oldLeaderId;
    public string oldLeaderName;
    public long newLeaderId;
    public string newLeaderName;
    public byte newLeaderCharacterImage;
}

/// <summary>The reader has another rank.</summary>
[Record]
public partial class AllianceMemberAppointmentSchema
{
    public EAllianceMemberRank beforeRank;
    public EAllianceMemberRank afterRank;
}

/// <summary>An alliance turned the reader down.</summary>
[Record]
public partial class FailAllianceApplySchema { public string allianceInitial; }

/// <summary>What it cost.</summary>
[Record]
public partial class AllianceBuildingDetailSchema
{
    public string leaderName;
    public byte leaderCharacterImage;
    public OBaseVector2 position;
    public List<AllianceCurrencyData> costs;
}

/// <summary>The alliance has conquered something.</summary>
[Record]
public partial class ObjectOccupationSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public OBaseVector2 position;
}

/// <summary>A memorial has changed.</summary>
[Record]
public partial class MemorialSchema
{
    public int spawnTemplateId;
    public EMemorialState state;
    public OBaseVector2 position;
}

/// <summary>A scout has found something that can be conquered.</summary>
[Record]
public partial class FindOccupiedSchema
{
    public EFieldObjectType type;
    public long objectId;
    public int templateId;
    public OBaseVector2 position;
}

/// <summary>A memorial is restored.</summary>
[Record]
public partial class MemorialRestoreRewardSchema
{
    public int mapIndex;
    public int spawnTemplateId;
}

/// <summary>Today's VIP chest.</summary>
[Record]
public partial class VipDailyRewardSchema { public int vipTemplateId; }

/// <summary>The alliance was the first to conquer something.</summary>
[Record]
public partial class FieldObjectFirstOccupyRewardSchema
{
    public int mapIndex;
    public EFieldObjectType type;
    public int spawnTemplateId;
}

/// <summary>By whom.</summary>
[Record]
public partial class AllianceBuildingAttackerData
{
    public string allianceName;
    public long characterId;
    public string characterName;
    public byte characterImage;
}
