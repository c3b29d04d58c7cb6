namespace NetworkMessage;

[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class RankerData
{
    public long id;
    public int rank;
    public long value;
    public ERankingUpDownType upDownType;
}

[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceRankerData : RankerData
{
    public int serverId;
    public string name;
    public string initial;
    public string leaderName;
    public AllianceSymbol symbol;
}

[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class CharacterRankerData : RankerData
{
    public int serverId;
    public string name;
    public byte profileIndex;
    public string allianceName;
    public string allianceInitial;
}

[Record(Copy = CopyKind.CloneAndCopyTo)]
public partial class KingdomRankerData : RankerData;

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

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class AllianceRankData : RankData
{
    public AllianceSymbol symbol;
    public string leaderName;
    public long allianceId;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class CharacterRankData : RankData
{
    public string allianceName;
    public byte characterImage;
}

[Record]
public partial class TopRankerData
{
    public ERankingBasicType type;
    public RankData rankerData;
}

[Record]
public partial class StageRankingPrivateSummaryData
{
    public EEventPointType stage;
    public int rank;
}

[Record]
public partial class StageRankingPublicSummaryData
{
    public EEventPointType stage;
    public List<CharacterRankerData> highRankerData;
}

[Record(Tagged = true, Copy = CopyKind.CloneAndCopyTo)]
public partial class EventAllianceRankData : RankData
{
    public AllianceSymbol symbol;
    public long allianceId;
}

[Record(Tagged = true)]
public partial class EventAllianceRankPointRewardIndexData
{
    public int index;
    public bool isReceived;
}

[Record(Tagged = true)]
public partial class EventAllianceRankPointRewardData { public List<EventAllianceRankPointRewardIndexData> indexData; }

[Record(Tagged = true)]
public partial class EventAllianceRankPointRewardIndividualData : EventAllianceRankPointRewardData { public long individualPoint; }

[Record]
public partial class AllianceMemberRankData
{
    public EAllianceMemberRankingType type;
    public RankData rankerData;
}
