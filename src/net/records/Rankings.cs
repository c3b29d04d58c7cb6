namespace NetworkMessage;

/// A place in an event's ranking.
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class RankerData
{
    public long id;
    public int rank;
    public long value;
    public ERankingUpDownType upDownType;
}

/// An alliance's place.
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceRankerData : RankerData
{
    public int serverId;
    public string name;
    public string initial;
    public string leaderName;
    public AllianceSymbol symbol;
}

/// A player's place.
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class CharacterRankerData : RankerData
{
    public int serverId;
    public string name;
    public byte profileIndex;
    public string allianceName;
    public string allianceInitial;
}

/// A kingdom's place.
[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class KingdomRankerData : RankerData;

/// A place in a standing ranking.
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

/// An alliance's place.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceRankData : RankData
{
    public AllianceSymbol symbol;
    public string leaderName;
    public long allianceId;
}

/// A player's place.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class CharacterRankData : RankData
{
    public string allianceName;
    public byte characterImage;
}

/// The first of a ranking.
[Record]
public partial class TopRankerData
{
    public ERankingBasicType type;
    public RankData rankerData;
}

/// The player's rank in a stage.
[Record]
public partial class StageRankingPrivateSummaryData
{
    public EEventPointType stage;
    public int rank;
}

/// The best players of a stage.
[Record]
public partial class StageRankingPublicSummaryData
{
    public EEventPointType stage;
    public List<CharacterRankerData> highRankerData;
}

/// An alliance's place in an event.
[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class EventAllianceRankData : RankData
{
    public AllianceSymbol symbol;
    public long allianceId;
}

/// One reward for points.
[Record(Tagged = true)]
public partial class EventAllianceRankPointRewardIndexData
{
    public int index;
    public bool isReceived;
}

/// The rewards for the alliance's points.
[Record(Tagged = true)]
public partial class EventAllianceRankPointRewardData { public List<EventAllianceRankPointRewardIndexData> indexData; }

/// The rewards for the player's own points.
[Record(Tagged = true)]
public partial class EventAllianceRankPointRewardIndividualData : EventAllianceRankPointRewardData { public long individualPoint; }

/// A member's place in one of the alliance's rankings.
[Record]
public partial class AllianceMemberRankData
{
    public EAllianceMemberRankingType type;
    public RankData rankerData;
}
