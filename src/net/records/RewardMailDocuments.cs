namespace NetworkMessage;

[Record]
public partial class RallyNpcRewardMailDetailSchema
{
    public int rallyNpcTemplateId;
    public long leaderId;
    public string leaderName;
    public List<StuffData> leaderRewards;
    public List<RallyNpcPersonalRewardSchema> memberRewards;
}

[Record]
public partial class WebCouponRewardMailSchema { public List<StuffData> rewards; }

[Record]
public partial class RallyNpcPersonalRewardSchema
{
    public ERallyRewardType rewardType;
    public int value;
    public long characterId;
    public string characterName;
    public byte characterImage;
    public List<StuffData> receivedRewards;
}

[Record]
public partial class KingdomTitleRemoveSchema
{
    public long characterId;
    public string allianceInitial;
    public string characterName;
    public byte characterImage;
    public int templateId;
}

[Record]
public partial class AllianceEventPointRewardSchema
{
    public int eventTemplateId;
    public int index;
    public List<StuffData> receivedRewards;
}

[Record]
public partial class EventAllianceRankingPointRewardSchema
{
    public int eventTemplateId;
    public int index;
    public List<StuffData> receivedRewards;
}

[Record]
public partial class EventAllianceRankingMailSchema
{
    public int scheduleTemplateId;
    public int minRank;
    public int rank;
    public string detailURL;
}

[Record]
public partial class EventAllianceRankingRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

[Record]
public partial class EventAllianceRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long amount;
}

[Record]
public partial class EventAllianceRankingDetailSchema
{
    public List<EventAllianceRankerSchema> rankers;
    public List<EventAllianceRankingRewardSchema> rewards;
}

[Record]
public partial class HospitalCapacityCautionMailSchema { public int capacityPercent; }

[Record]
public partial class HospitalCapacityExcessMailSchema
{
    public long heavyDamagedAmount;
    public long deadAmount;
}

[Record]
public partial class SvSKingdomColorSettingNoticeSchema { public int colorTemplateId; }

[Record]
public partial class SvSPsssOpenedSchema
{
    public int svsServerId;
    public int mapIndex;
    public int templateId;
}
