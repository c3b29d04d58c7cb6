namespace NetworkMessage;

/// What each member got.
[Record]
public partial class RallyNpcRewardMailDetailSchema
{
    public int rallyNpcTemplateId;
    public long leaderId;
    public string leaderName;
    public List<StuffData> leaderRewards;
    public List<RallyNpcPersonalRewardSchema> memberRewards;
}

/// What a coupon brought.
[Record]
public partial class WebCouponRewardMailSchema { public List<StuffData> rewards; }

/// One member's share.
[Record]
public partial class RallyNpcPersonalRewardSchema
{
    public ERallyRewardType rewardType;
    /// A rank or a share, as rewardType says.
    public int value;
    public long characterId;
    public string characterName;
    public byte characterImage;
    public List<StuffData> receivedRewards;
}

/// Someone has lost a title.
[Record]
public partial class KingdomTitleRemoveSchema
{
    public long characterId;
    public string allianceInitial;
    public string characterName;
    public byte characterImage;
    public int templateId;
}

/// The reward for an alliance's event points.
[Record]
public partial class AllianceEventPointRewardSchema
{
    public int eventTemplateId;
    public int index;
    public List<StuffData> receivedRewards;
}

/// The same for events that rank alliances.
[Record]
public partial class EventAllianceRankingPointRewardSchema
{
    public int eventTemplateId;
    public int index;
    public List<StuffData> receivedRewards;
}

/// The alliance's place in an event.
[Record]
public partial class EventAllianceRankingMailSchema
{
    public int scheduleTemplateId;
    /// The bracket that was reached: the reward with the same number in the document.
    public int minRank;
    public int rank;
    public string detailURL;
}

/// The reward from a place on.
[Record]
public partial class EventAllianceRankingRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

/// One place.
[Record]
public partial class EventAllianceRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long amount;
}

/// Every alliance's place and the rewards.
[Record]
public partial class EventAllianceRankingDetailSchema
{
    public List<EventAllianceRankerSchema> rankers;
    public List<EventAllianceRankingRewardSchema> rewards;
}

/// The hospital is nearly full.
[Record]
public partial class HospitalCapacityCautionMailSchema { public int capacityPercent; }

/// The hospital was full, and soldiers died.
[Record]
public partial class HospitalCapacityExcessMailSchema
{
    public long heavyDamagedAmount;
    public long deadAmount;
}

/// The kingdom fights under this colour.
[Record]
public partial class SvSKingdomColorSettingNoticeSchema { public int colorTemplateId; }

/// A pass between kingdoms opens.
[Record]
public partial class SvSPsssOpenedSchema
{
    public int svsServerId;
    public int mapIndex;
    public int templateId;
}
