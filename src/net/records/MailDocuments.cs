namespace NetworkMessage;

[Record]
public partial class PersonalMailSchema
{
    public MailUserInfo sender;
    public List<MailUserInfo> receivers;
    public string title;
    public bool isReply;
    public string detailUrl;
}

[Record]
public partial class PersonalMailDetailSchema { public string mainText; }

[Record]
public partial class BattleReportMailSchema
{
    public EBattleResult result;
    public int mainCommander;
    public int subCommander;
    public string baseUrl;
    public string detailUrl;
    public EBattleReportVersion version;
}

[Record]
public partial class GatherReportMailSchema
{
    public int gatherLevelTemplateId;
    public OBaseVector2 position;
    public long amount;
    public long additionalGainAmount;
}

[Record]
public partial class ActionPointReturnMailSchema
{
    public EActionPointUseReason useReason;
    public long amount;
}

[Record]
public partial class RallyRewardMailSchema { public string detailUrl; }

[Record]
public partial class RallyRewardMailDetailSchema
{
    public int rallyTargetTemplateId;
    public string leaderName;
    public byte leaderImage;
    public bool isLeader;
    public List<StuffData> leaderRewards;
    public ERallyRewardType rewardType;
    public int value;
    public int participants;
    public List<StuffData> personalRewards;
    public string rankingURL;
}

[Record]
public partial class RallyRewardRakingSchema { public List<RallyRewardRakingSectionSchema> rankings; }

[Record]
public partial class RallyRewardRakingSectionSchema
{
    public ERallyRewardType rewardType;
    public int value;
    public List<StuffData> rewards;
    public List<RallyRewardRakingMemberSchema> members;
}

[Record]
public partial class RallyRewardRakingMemberSchema
{
    public int rank;
    public string name;
}

[Record]
public partial class AllianceJoinSchema
{
    public string allianceInitial;
    public bool isCustom;
}

[Record]
public partial class AllianceJoinDetailSchema { public string joinText; }

[Record]
public partial class AllianceDestroySchema { public string allianceInitial; }

[Record]
public partial class AllianceBuildingSchema
{
    public int allianceBuildingTemplateId;
    public string detailUrl;
}

[Record]
public partial class AllianceBuildingDemolishSchema
{
    public long requestUserId;
    public string requestUserName;
    public byte requestCharacterImage;
    public int allianceBuildingTemplateId;
    public OBaseVector2 position;
}

[Record]
public partial class AllianceBuildingDestroyedSchema
{
    public int allianceBuildingTemplateId;
    public string lastAttackedAllianceName;
    public string lastAttackedAllianceInitial;
    public OBaseVector2 position;
}

[Record]
public partial class AllianceBuildingAttackedSchema
{
    public int allianceBuildingTemplateId;
    public OBaseVector2 position;
    public List<AllianceBuildingAttackerData> allianceBuildingAttackers;
}

[Record]
public partial class AllianceLeaderChangedSchema
{
    public long oldLeaderId;
    public string oldLeaderName;
    public long newLeaderId;
    public string newLeaderName;
    public byte newLeaderCharacterImage;
}

[Record]
public partial class AllianceMemberAppointmentSchema
{
    public EAllianceMemberRank beforeRank;
    public EAllianceMemberRank afterRank;
}

[Record]
public partial class FailAllianceApplySchema { public string allianceInitial; }

[Record]
public partial class AllianceBuildingDetailSchema
{
    public string leaderName;
    public byte leaderCharacterImage;
    public OBaseVector2 position;
    public List<AllianceCurrencyData> costs;
}

[Record]
public partial class ObjectOccupationSchema
{
    public EFieldObjectType objectType;
    public int templateId;
    public OBaseVector2 position;
}

[Record]
public partial class MemorialSchema
{
    public int spawnTemplateId;
    public EMemorialState state;
    public OBaseVector2 position;
}

[Record]
public partial class FindOccupiedSchema
{
    public EFieldObjectType type;
    public long objectId;
    public int templateId;
    public OBaseVector2 position;
}

[Record]
public partial class MemorialRestoreRewardSchema
{
    public int mapIndex;
    public int spawnTemplateId;
}

[Record]
public partial class VipDailyRewardSchema { public int vipTemplateId; }

[Record]
public partial class FieldObjectFirstOccupyRewardSchema
{
    public int mapIndex;
    public EFieldObjectType type;
    public int spawnTemplateId;
}

[Record]
public partial class AllianceBuildingAttackerData
{
    public string allianceName;
    public long characterId;
    public string characterName;
    public byte characterImage;
}
