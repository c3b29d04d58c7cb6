namespace NetworkMessage;

/// <summary>An entry in an event's ranking.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class RankerData
{
    public long id;
    public int rank;
    public long value;
    public ERankingUpDownType upDownType;
}

/// <summary>An alliance in an event's ranking.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceRankerData : RankerData
{
    public int serverId;
    public string name;
    public string initial;
    public string leaderName;
    public AllianceSymbol symbol;
}

/// <summary>A player in an event's ranking.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class CharacterRankerData : RankerData
{
    public int serverId;
    public string name;
    public byte profileIndex;
    public string allianceName;
    public string allianceInitial;
}

/// <summary>A kingdom in an event's ranking.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class KingdomRankerData : RankerData;

/// <summary>An entry in a ranking of the kingdom or of an alliance's members, which is independent of events.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class RankData
{
    public int rank;
    public long id;
    public string name;
    public string allianceInitial;
    public long value;
    public ERankingUpDownType upDownType;
}

/// <summary>An alliance in a ranking of the kingdom.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceRankData : RankData
{
    public AllianceSymbol symbol;
    public string leaderName;
    public long allianceId;
}

/// <summary>A player in a ranking of the kingdom.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class CharacterRankData : RankData
{
    public string allianceName;
    public byte characterImage;
}

/// <summary>The first in one ranking of the kingdom.</summary>
[Record]
public partial class TopRankerData
{
    public ERankingBasicType type;
    public RankData rankerData;
}

/// <summary>The player's rank in one stage of an event.</summary>
[Record]
public partial class StageRankingPrivateSummaryData
{
    public EEventPointType stage;
    public int rank;
}

/// <summary>The best players in one stage of an event.</summary>
[Record]
public partial class StageRankingPublicSummaryData
{
    public EEventPointType stage;
    public List<CharacterRankerData> highRankerData;
}

/// <summary>An alliance in an event's ranking of alliances.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class EventAllianceRankData : RankData
{
    public AllianceSymbol symbol;
    public long allianceId;
}

/// <summary>A reward for event points, and whether the player got it.</summary>
[Record(Tagged = true)]
public partial class EventAllianceRankPointRewardIndexData
{
    public int index;
    public bool isReceived;
}

/// <summary>The rewards for the alliance's event points.</summary>
[Record(Tagged = true)]
public partial class EventAllianceRankPointRewardData { public List<EventAllianceRankPointRewardIndexData> indexData; }

/// <summary>The rewards for the player's own event points.</summary>
[Record(Tagged = true)]
public partial class EventAllianceRankPointRewardIndividualData : EventAllianceRankPointRewardData { public long individualPoint; }

/// <summary>A member in one of the alliance's rankings.</summary>
[Record]
public partial class AllianceMemberRankData
{
    public EAllianceMemberRankingType type;
    public RankData rankerData;
}
