namespace NetworkMessage;

/// <summary>A mail from one player to others. Its text is in `PersonalMailDetailSchema`.</summary>
[Record]
public partial class PersonalMailSchema
{
    public MailUserInfo sender;
    public List<MailUserInfo> receivers;
    public string title;
    public bool isReply;
    public string detailUrl;
}

/// <summary>The text of a player's mail.</summary>
[Record]
public partial class PersonalMailDetailSchema { public string mainText; }

/// <summary>The mail with a battle report.</summary>
[Record]
public partial class BattleReportMailSchema
{
    public EBattleResult result;
    public int mainCommander;
    public int subCommander;
    /// <summary>The web address of the report is `baseUrl`, a slash and `detailUrl`.</summary>
    public string baseUrl;
    public string detailUrl;
    public EBattleReportVersion version;
}

/// <summary>The mail about the resources that a troop has gathered.</summary>
[Record]
public partial class GatherReportMailSchema
{
    public int gatherLevelTemplateId;
    public OBaseVector2 position;
    public long amount;
    /// <summary>The amount that bonuses have added on top of `amount`.</summary>
    public long additionalGainAmount;
}

/// <summary>The mail about action points that the player got back, since an attack did not take place.</summary>
[Record]
public partial class ActionPointReturnMailSchema
{
    public EActionPointUseReason useReason;
    public long amount;
}

/// <summary>The mail with the rewards of a rally against a monster nest. They are in `RallyRewardMailDetailSchema`.</summary>
[Record]
public partial class RallyRewardMailSchema { public string detailUrl; }

/// <summary>The rewards of the rally's leader and those of the reader.</summary>
[Record]
public partial class RallyRewardMailDetailSchema
{
    public int rallyTargetTemplateId;
    public string leaderName;
    public byte leaderImage;
    public bool isLeader;
    public List<StuffData> leaderRewards;
    public ERallyRewardType rewardType;
    /// <summary>The reader's rank, or the percentage of the best members to which the reader belongs, depending on `rewardType`.</summary>
    public int value;
    public int participants;
    public List<StuffData> personalRewards;
    public string rankingURL;
}

/// <summary>The ranking of all who took part in a rally.</summary>
[Record]
public partial class RallyRewardRakingSchema { public List<RallyRewardRakingSectionSchema> rankings; }

/// <summary>The members who got the same reward in a rally.</summary>
[Record]
public partial class RallyRewardRakingSectionSchema
{
    public ERallyRewardType rewardType;
    /// <summary>The last rank that got these rewards, or the percentage of the best members that did, depending on `rewardType`.</summary>
    public int value;
    public List<StuffData> rewards;
    public List<RallyRewardRakingMemberSchema> members;
}

/// <summary>One member in the ranking of a rally.</summary>
[Record]
public partial class RallyRewardRakingMemberSchema
{
    public int rank;
    public string name;
}

/// <summary>The mail for a player who has joined an alliance.</summary>
[Record]
public partial class AllianceJoinSchema
{
    public string allianceInitial;
    public bool isCustom;
}

/// <summary>The alliance's own greeting in the mail for a new member.</summary>
[Record]
public partial class AllianceJoinDetailSchema { public string joinText; }

/// <summary>The mail for the members of an alliance that was disbanded.</summary>
[Record]
public partial class AllianceDestroySchema { public string allianceInitial; }

/// <summary>The mail about an alliance building that is finished. Its cost is in `AllianceBuildingDetailSchema`.</summary>
[Record]
public partial class AllianceBuildingSchema
{
    public int allianceBuildingTemplateId;
    public string detailUrl;
}

/// <summary>The mail about an alliance building that a member has demolished.</summary>
[Record]
public partial class AllianceBuildingDemolishSchema
{
    public long requestUserId;
    public string requestUserName;
    public byte requestCharacterImage;
    public int allianceBuildingTemplateId;
    public OBaseVector2 position;
}

/// <summary>The mail about an alliance building that enemies have destroyed.</summary>
[Record]
public partial class AllianceBuildingDestroyedSchema
{
    public int allianceBuildingTemplateId;
    public string lastAttackedAllianceName;
    public string lastAttackedAllianceInitial;
    public OBaseVector2 position;
}

/// <summary>The mail about an attack on an alliance building.</summary>
[Record]
public partial class AllianceBuildingAttackedSchema
{
    public int allianceBuildingTemplateId;
    public OBaseVector2 position;
    public List<AllianceBuildingAttackerData> allianceBuildingAttackers;
}

/// <summary>The mail that names the alliance's new leader.</summary>
[Record]
public partial class AllianceLeaderChangedSchema
{
    public long oldLeaderId;
    public string oldLeaderName;
    public long newLeaderId;
    public string newLeaderName;
    public byte newLeaderCharacterImage;
}

/// <summary>The mail that tells the reader about a new rank in the alliance.</summary>
[Record]
public partial class AllianceMemberAppointmentSchema
{
    public EAllianceMemberRank beforeRank;
    public EAllianceMemberRank afterRank;
}

/// <summary>The mail that tells the reader that an alliance has rejected the application.</summary>
[Record]
public partial class FailAllianceApplySchema { public string allianceInitial; }

/// <summary>The position and the cost of a finished alliance building.</summary>
[Record]
public partial class AllianceBuildingDetailSchema
{
    public string leaderName;
    public byte leaderCharacterImage;
    public OBaseVector2 position;
    public List<AllianceCurrencyData> costs;
}

/// <summary>The mail about a crack, pass or sanctuary that the alliance has conquered.</summary>
[Record]
public partial class ObjectOccupationSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public OBaseVector2 position;
}

/// <summary>The mail about a memorial that was found and can be dug out or restored.</summary>
[Record]
public partial class MemorialSchema
{
    public int spawnTemplateId;
    public EMemorialState state;
    public OBaseVector2 position;
}

/// <summary>The mail about a crack, pass or sanctuary that a scout has found.</summary>
[Record]
public partial class FindOccupiedSchema
{
    public EFieldObjectType type;
    public long objectId;
    public int templateId;
    public OBaseVector2 position;
}

/// <summary>The mail with the reward for restoring a memorial.</summary>
[Record]
public partial class MemorialRestoreRewardSchema
{
    public int mapIndex;
    public int spawnTemplateId;
}

/// <summary>The mail with the daily reward of the player's VIP level.</summary>
[Record]
public partial class VipDailyRewardSchema { public int vipTemplateId; }

/// <summary>The mail with the reward for an alliance that was the first to conquer a building.</summary>
[Record]
public partial class FieldObjectFirstOccupyRewardSchema
{
    public int mapIndex;
    public EFieldObjectType type;
    public int spawnTemplateId;
}

/// <summary>A player who attacked an alliance building.</summary>
[Record]
public partial class AllianceBuildingAttackerData
{
    public string allianceName;
    public long characterId;
    public string characterName;
    public byte characterImage;
}
