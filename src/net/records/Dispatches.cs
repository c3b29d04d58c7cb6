namespace NetworkMessage;

/// <summary>A mission to which the player has sent commanders.</summary>
[Record]
public partial class DispatchData
{
    public bool isBonus;
    public int dispatchTId;
    public DateTime startTime;
    public bool rewarded;
    public List<int> commanderTIds;
}

/// <summary>The missions that the player's commanders are on or have done today, and how many were started today.</summary>
[Record]
public partial class DispatchSyncData
{
    public List<DispatchData> dispatchData;
    public List<int> currentBonusAreaIds;
    public int todayDispatchCount;
    public DateTime lastDispatchCountCheckTime;
}
