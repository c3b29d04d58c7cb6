namespace NetworkMessage;

/// <summary>The reward for a number of stars.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AdventureChapterStarAchiveReward
{
    public int starCount;
    public bool rewarded;
}

/// <summary>The stars of one area.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AdventureAreaData
{
    public int adventureAreaNumber;
    public int starCount;
}

/// <summary>How far the player is in a chapter.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AdventureChapterData
{
    public int templateId;
    [Copied(FieldCopy.Cloned)] public List<AdventureAreaData> adventureAreas;
    [Copied(FieldCopy.Cloned)] public List<AdventureChapterStarAchiveReward> achiveRewards;
}

/// <summary>A troop that is sent into an area.</summary>
[Record]
public partial class AdventureAreaTroopData
{
    public int slot;
    public int commanderId;
    public int subCommanderId;
    public List<SoldierData> soldierList;
}

/// <summary>Where an object stands in the area.</summary>
[Record]
public partial class AdventureObjectSpawnParam
{
    public long objectId;
    public int slotIndex;
}
