namespace NetworkMessage;

/// <summary>A mission on which commanders are.</summary>
[Record]
public partial class DispatchData
{
    public bool isBonus;
    public int dispatchTId;
    public DateTime startTime;
    public bool rewarded;
    public List<int> commanderTIds;
}

/// <summary>All missions.</summary>
[Record]
public partial class DispatchSyncData
{
    public List<DispatchData> dispatchData;
    public List<int> currentBonusAreaIds;
    public int todayDispatchCount;
    public DateTime lastDispatchCountCheckTime;
}
