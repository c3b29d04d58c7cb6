namespace NetworkMessage;

/// <summary>A chapter's reward for a number of stars, and whether the player has taken it.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AdventureChapterStarAchiveReward
{
    public int starCount;
    public bool rewarded;
}

/// <summary>The stars that the player has won in one area.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AdventureAreaData
{
    public int adventureAreaNumber;
    public int starCount;
}

/// <summary>The areas and star rewards of one chapter, as far as the player has come.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AdventureChapterData
{
    public int templateId;
    [Copied(FieldCopy.Cloned)] public List<AdventureAreaData> adventureAreas;
    [Copied(FieldCopy.Cloned)] public List<AdventureChapterStarAchiveReward> achiveRewards;
}

/// <summary>A troop that the player sends into an area.</summary>
[Record]
public partial class AdventureAreaTroopData
{
    public int slot;
    public int commanderId;
    public int subCommanderId;
    public List<SoldierData> soldierList;
}

/// <summary>The position of an object in an area, as the number of a slot.</summary>
[Record]
public partial class AdventureObjectSpawnParam
{
    public long objectId;
    public int slotIndex;
}
