namespace NetworkMessage;

/// <summary>A stage of the chronicle.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class ChronicleStageClientData
{
    public int stageNumber;
    public long worldAchieveAmount;
    public long personalAchieveAmount;
    public DateTime startDate;
    public DateTime finishDate;
    public EChronicleStageState state;
    public bool isSuccess;
    public List<ChronicleRankingInfo> rakingInfo;
}

/// <summary>One alliance's share in a stage.</summary>
[Record]
public partial class ChronicleRankingInfo
{
    public long allianceId;
    public int rank;
    public string name;
    public long achieveAmount;
}

/// <summary>A stage of another world's chronicle.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class ChronicleStageViewingData
{
    public int stageNumber;
    public EChronicleStageState state;
    public long achieveAmount;
    public bool isSuccess;
    public DateTime startDate;
    public DateTime finishDate;
    public List<ChronicleRankingInfo> rakingInfo;
}
