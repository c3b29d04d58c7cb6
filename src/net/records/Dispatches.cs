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

/// <summary>All missions, and how many the player has started today.</summary>
[Record]
public partial class DispatchSyncData
{
    public List<DispatchData> dispatchData;
    public List<int> currentBonusAreaIds;
    public int todayDispatchCount;
    public DateTime lastDispatchCountCheckTime;
}
