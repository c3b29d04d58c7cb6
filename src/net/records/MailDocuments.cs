namespace NetworkMessage;

/// A mail from player to player.
[Record]
public partial class PersonalMailSchema
{
    public MailUserInfo sender;
    public List<MailUserInfo> receivers;
    public string title;
    public bool isReply;
    public string detailUrl;
}

/// Its text.
[Record]
public partial class PersonalMailDetailSchema { public string mainText; }

/// How a battle ended.
[Record]
public partial class BattleReportMailSchema
{
    public EBattleResult result;
    public int mainCommander;
    public int subCommander;
    /// The address of the log, in two parts.
    public string baseUrl;
    public string detailUrl;
    public EBattleReportVersion version;
}

/// What a troop has gathered.
[Record]
public partial class GatherReportMailSchema
{
    public int gatherLevelTemplateId;
    public OBaseVector2 position;
    public long amount;
    /// What bonuses added.
    public long additionalGainAmount;
}

/// Action points that came back.
[Record]
public partial class ActionPointReturnMailSchema
{
    public EActionPointUseReason useReason;
    public long amount;
}

/// A rally has been rewarded.
[Record]
public partial class RallyRewardMailSchema { public string detailUrl; }

/// What the rally's leader and the reader got.
[Record]
public partial class RallyRewardMailDetailSchema
{
    public int rallyTargetTemplateId;
    public string leaderName;
    public byte leaderImage;
    public bool isLeader;
    public List<StuffData> leaderRewards;
    public ERallyRewardType rewardType;
    /// A rank or a share, as rewardType says.
    public int value;
    public int participants;
    public List<StuffData> personalRewards;
    public string rankingURL;
}

/// Who got what in a rally.
[Record]
public partial class RallyRewardRakingSchema { public List<RallyRewardRakingSectionSchema> rankings; }

/// Members with the same reward.
[Record]
public partial class RallyRewardRakingSectionSchema
{
    public ERallyRewardType rewardType;
    public int value;
    public List<StuffData> rewards;
    public List<RallyRewardRakingMemberSchema> members;
}

/// One of them.
[Record]
public partial class RallyRewardRakingMemberSchema
{
    public int rank;
    public string name;
}

/// The reader is in an alliance.
[Record]
public partial class AllianceJoinSchema
{
    public string allianceInitial;
    public bool isCustom;
}

/// What the alliance says to new members.
[Record]
public partial class AllianceJoinDetailSchema { public string joinText; }

/// The alliance is no more.
[Record]
public partial class AllianceDestroySchema { public string allianceInitial; }

/// An alliance building is finished.
[Record]
public partial class AllianceBuildingSchema
{
    public int allianceBuildingTemplateId;
    public string detailUrl;
}

/// Someone had an alliance building pulled down.
[Record]
public partial class AllianceBuildingDemolishSchema
{
    public long requestUserId;
    public string requestUserName;
    public byte requestCharacterImage;
    public int allianceBuildingTemplateId;
    public OBaseVector2 position;
}

/// An alliance building was destroyed.
[Record]
public partial class AllianceBuildingDestroyedSchema
{
    public int allianceBuildingTemplateId;
    public string lastAttackedAllianceName;
    public string lastAttackedAllianceInitial;
    public OBaseVector2 position;
}

/// An alliance building is under attack.
[Record]
public partial class AllianceBuildingAttackedSchema
{
    public int allianceBuildingTemplateId;
    public OBaseVector2 position;
    public List<AllianceBuildingAttackerData> allianceBuildingAttackers;
}

/// The alliance has a new leader.
[Record]
public partial class AllianceLeaderChangedSchema
{
    public long oldLeaderId;
    public string oldLeaderName;
    public long newLeaderId;
    public string newLeaderName;
    public byte newLeaderCharacterImage;
}

/// The reader has another rank.
[Record]
public partial class AllianceMemberAppointmentSchema
{
    public EAllianceMemberRank beforeRank;
    public EAllianceMemberRank afterRank;
}

/// An alliance turned the reader down.
[Record]
public partial class FailAllianceApplySchema { public string allianceInitial; }

/// What it cost.
[Record]
public partial class AllianceBuildingDetailSchema
{
    public string leaderName;
    public byte leaderCharacterImage;
    public OBaseVector2 position;
    public List<AllianceCurrencyData> costs;
}

/// The alliance has conquered something.
[Record]
public partial class ObjectOccupationSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public OBaseVector2 position;
}

/// A memorial has changed.
[Record]
public partial class MemorialSchema
{
    public int spawnTemplateId;
    public EMemorialState state;
    public OBaseVector2 position;
}

/// A scout has found something that can be conquered.
[Record]
public partial class FindOccupiedSchema
{
    public EFieldObjectType type;
    public long objectId;
    public int templateId;
    public OBaseVector2 position;
}

/// A memorial is restored.
[Record]
public partial class MemorialRestoreRewardSchema
{
    public int mapIndex;
    public int spawnTemplateId;
}

/// Today's VIP chest.
[Record]
public partial class VipDailyRewardSchema { public int vipTemplateId; }

/// The alliance was the first to conquer something.
[Record]
public partial class FieldObjectFirstOccupyRewardSchema
{
    public int mapIndex;
    public EFieldObjectType type;
    public int spawnTemplateId;
}

/// By whom.
[Record]
public partial class AllianceBuildingAttackerData
{
    public string allianceName;
    public long characterId;
    public string characterName;
    public byte characterImage;
}
