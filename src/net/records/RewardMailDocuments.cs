namespace NetworkMessage;

/// <summary>What each member got.</summary>
[Record]
public partial class RallyNpcRewardMailDetailSchema
{
    public int rallyNpcTemplateId;
    public long leaderId;
    public string leaderName;
    public List<StuffData> leaderRewards;
    public List<RallyNpcPersonalRewardSchema> memberRewards;
}

/// <summary>What a coupon brought.</summary>
[Record]
public partial class WebCouponRewardMailSchema { public List<StuffData> rewards; }

/// <summary>One member's share.</summary>
[Record]
public partial class RallyNpcPersonalRewardSchema
{
    public ERallyRewardType rewardType;
    /// <summary>A rank or a share, as rewardType says.</summary>
    public int value;
    public long characterId;
    public string characterName;
    public byte characterImage;
    public List<StuffData> receivedRewards;
}

/// <summary>Someone has lost a title.</summary>
[Record]
public partial class KingdomTitleRemoveSchema
{
    public long characterId;
    public string allianceInitial;
    public string characterName;
    public byte characterImage;
    public int templateId;
}

/// <summary>The reward for an alliance's event points.</summary>
[Record]
public partial class AllianceEventPointRewardSchema
{
    public int eventTemplateId;
    public int index;
    public List<StuffData> receivedRewards;
}

/// <summary>The same for events that rank alliances.</summary>
[Record]
public partial class EventAllianceRankingPointRewardSchema
{
    public int eventTemplateId;
    public int index;
    public List<StuffData> receivedRewards;
}

/// <summary>The alliance's place in an event.</summary>
[Record]
public partial class EventAllianceRankingMailSchema
{
    public int scheduleTemplateId;
    /// <summary>The bracket that was reached: the reward with the same number in the document.</summary>
    public int minRank;
    public int rank;
    public string detailURL;
}

/// <summary>The reward from a place on.</summary>
[Record]
public partial class EventAllianceRankingRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

/// <summary>One place.</summary>
[Record]
public partial class EventAllianceRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long amount;
}

/// <summary>Every alliance's place and the rewards.</summary>
[Record]
public partial class EventAllianceRankingDetailSchema
{
    public List<EventAllianceRankerSchema> rankers;
    public List<EventAllianceRankingRewardSchema> rewards;
}

/// <summary>The hospital is nearly full.</summary>
[Record]
public partial class HospitalCapacityCautionMailSchema { public int capacityPercent; }

/// <summary>The hospital was full, and soldiers died.</summary>
[Record]
public partial class HospitalCapacityExcessMailSchema
{
    public long heavyDamagedAmount;
    public long deadAmount;
}

/// <summary>The kingdom fights under this colour.</summary>
[Record]
public partial class SvSKingdomColorSettingNoticeSchema { public int colorTemplateId; }

/// <summary>A pass between kingdoms opens.</summary>
[Record]
public partial class SvSPsssOpenedSchema
{
    public int svsServerId;
    public int mapIndex;
    public int templateId;
}
