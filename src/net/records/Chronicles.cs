namespace NetworkMessage;

/// <summary>
/// A stage of the chronicle. Its goal is one for the kingdom, for alliances or for players, and `worldAchieveAmount` is what the kingdom,
/// the player's alliance or the player has achieved.
/// </summary>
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

/// <summary>What one alliance has achieved in a stage of the chronicle.</summary>
[Record]
public partial class ChronicleRankingInfo
{
    public long allianceId;
    public int rank;
    public string name;
    public long achieveAmount;
}

/// <summary>A stage of another world's chronicle. It lacks the player's own share.</summary>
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
