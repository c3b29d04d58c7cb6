namespace NetworkMessage;

/// <summary>A place in an event's ranking.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class RankerData
{
    public long id;
    public int rank;
    public long value;
    public ERankingUpDownType upDownType;
}

/// <summary>An alliance's place.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceRankerData : RankerData
{
    public int serverId;
    public string name;
    public string initial;
    public string leaderName;
    public AllianceSymbol symbol;
}

/// <summary>A player's place.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class CharacterRankerData : RankerData
{
    public int serverId;
    public string name;
    public byte profileIndex;
    public string allianceName;
    public string allianceInitial;
}

/// <summary>A kingdom's place.</summary>
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class KingdomRankerData : RankerData;

/// <summary>A place in a standing ranking.</summary>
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

/// <summary>An alliance's place.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceRankData : RankData
{
    public AllianceSymbol symbol;
    public string leaderName;
    public long allianceId;
}

/// <summary>A player's place.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class CharacterRankData : RankData
{
    public string allianceName;
    public byte characterImage;
}

/// <summary>The first of a ranking.</summary>
[Record]
public partial class TopRankerData
{
    public ERankingBasicType type;
    public RankData rankerData;
}

/// <summary>The player's rank in a stage.</summary>
[Record]
public partial class StageRankingPrivateSummaryData
{
    public EEventPointType stage;
    public int rank;
}

/// <summary>The best players of a stage.</summary>
[Record]
public partial class StageRankingPublicSummaryData
{
    public EEventPointType stage;
    public List<CharacterRankerData> highRankerData;
}

/// <summary>An alliance's place in an event.</summary>
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class EventAllianceRankData : RankData
{
    public AllianceSymbol symbol;
    public long allianceId;
}

/// <summary>One reward for points.</summary>
[Record(Tagged = true)]
public partial class EventAllianceRankPointRewardIndexData
{
    public int index;
    public bool isReceived;
}

/// <summary>The rewards for the alliance's points.</summary>
[Record(Tagged = true)]
public partial class EventAllianceRankPointRewardData { public List<EventAllianceRankPointRewardIndexData> indexData; }

/// <summary>The rewards for the player's own points.</summary>
[Record(Tagged = true)]
public partial class EventAllianceRankPointRewardIndividualData : EventAllianceRankPointRewardData { public long individualPoint; }

/// <summary>A member's place in one of the alliance's rankings.</summary>
[Record]
public partial class AllianceMemberRankData
{
    public EAllianceMemberRankingType type;
    public RankData rankerData;
}
