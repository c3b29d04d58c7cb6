namespace NetworkMessage;

/// <summary>The details of the mail about a rally that has defeated its enemy: each member's rewards.</summary>
[Record]
public partial class RallyNpcRewardMailDetailSchema
{
    public int rallyNpcTemplateId;
    public long leaderId;
    public string leaderName;
    public List<StuffData> leaderRewards;
    public List<RallyNpcPersonalRewardSchema> memberRewards;
}

/// <summary>The mail with the reward for a coupon.</summary>
[Record]
public partial class WebCouponRewardMailSchema { public List<StuffData> rewards; }

/// <summary>One member's rewards for a rally.</summary>
[Record]
public partial class RallyNpcPersonalRewardSchema
{
    public ERallyRewardType rewardType;
    /// <summary>The member's rank, or the percentage of the best members to which the member belongs, depending on `rewardType`.</summary>
    public int value;
    public long characterId;
    public string characterName;
    public byte characterImage;
    public List<StuffData> receivedRewards;
}

/// <summary>The mail that tells the reader which title was taken away, and by whom.</summary>
[Record]
public partial class KingdomTitleRemoveSchema
{
    public long characterId;
    public string allianceInitial;
    public string characterName;
    public byte characterImage;
    public int templateId;
}

/// <summary>
/// The mail with a reward for event points, in an event that ranks alliances. The points are the alliance's or the player's own, depending
/// on the event.
/// </summary>
[Record]
public partial class AllianceEventPointRewardSchema
{
    public int eventTemplateId;
    public int index;
    public List<StuffData> receivedRewards;
}

/// <summary>The mail with a reward for event points, in an event that ranks alliances.</summary>
[Record]
public partial class EventAllianceRankingPointRewardSchema
{
    public int eventTemplateId;
    public int index;
    public List<StuffData> receivedRewards;
}

/// <summary>The mail that tells the alliance's rank in an event.</summary>
[Record]
public partial class EventAllianceRankingMailSchema
{
    public int scheduleTemplateId;
    /// <summary>The last rank that gets the reader's reward. In the document at `detailURL` that reward has the same `minRank`.</summary>
    public int minRank;
    public int rank;
    public string detailURL;
}

/// <summary>The reward for ranks up to `minRank` in an event's ranking of alliances.</summary>
[Record]
public partial class EventAllianceRankingRewardSchema
{
    public int minRank;
    public List<StuffData> rewards;
}

/// <summary>One alliance in an event's ranking.</summary>
[Record]
public partial class EventAllianceRankerSchema
{
    public int rank;
    public string name;
    public string allianceInitial;
    public long amount;
}

/// <summary>The details of the mail about the alliance's rank: the ranking and the rewards.</summary>
[Record]
public partial class EventAllianceRankingDetailSchema
{
    public List<EventAllianceRankerSchema> rankers;
    public List<EventAllianceRankingRewardSchema> rewards;
}

/// <summary>The mail that warns the player that the hospital is nearly full.</summary>
[Record]
public partial class HospitalCapacityCautionMailSchema { public int capacityPercent; }

/// <summary>The mail about wounded soldiers who died since the hospital was full.</summary>
[Record]
public partial class HospitalCapacityExcessMailSchema
{
    public long heavyDamagedAmount;
    public long deadAmount;
}

/// <summary>The mail about the colour that the kingdom has for the war between kingdoms.</summary>
[Record]
public partial class SvSKingdomColorSettingNoticeSchema { public int colorTemplateId; }

/// <summary>The mail about a pass that opens in the war between kingdoms.</summary>
[Record]
public partial class SvSPsssOpenedSchema
{
    public int svsServerId;
    public int mapIndex;
    public int templateId;
}
