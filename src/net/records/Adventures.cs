namespace NetworkMessage;

/// The reward for a number of stars.
[Record(Copy = CopyKind.Clone)]
public partial class AdventureChapterStarAchiveReward
{
    public int starCount;
    public bool rewarded;
}

/// The stars of one area.
[Record(Copy = CopyKind.Clone)]
public partial class AdventureAreaData
{
    public int adventureAreaNumber;
    public int starCount;
}

/// How far the player is in a chapter.
[Record(Copy = CopyKind.Clone)]
public partial class AdventureChapterData
{
    public int templateId;
    [Copied(FieldCopy.Cloned)] public List<AdventureAreaData> adventureAreas;
    [Copied(FieldCopy.Cloned)] public List<AdventureChapterStarAchiveReward> achiveRewards;
}

/// A troop that is sent into an area.
[Record]
public partial class AdventureAreaTroopData
{
    public int slot;
    public int commanderId;
    public int subCommanderId;
    public List<SoldierData> soldierList;
}

/// Where an object stands in the area.
[Record]
public partial class AdventureObjectSpawnParam
{
    public long objectId;
    public int slotIndex;
}
