namespace NetworkMessage;

[Record(Copy = CopyKind.Clone)]
public partial class AdventureChapterStarAchiveReward
{
    public int starCount;
    public bool rewarded;
}

[Record(Copy = CopyKind.Clone)]
public partial class AdventureAreaData
{
    public int adventureAreaNumber;
    public int starCount;
}

[Record(Copy = CopyKind.Clone)]
public partial class AdventureChapterData
{
    public int templateId;
    [Copied(FieldCopy.Cloned)] public List<AdventureAreaData> adventureAreas;
    [Copied(FieldCopy.Cloned)] public List<AdventureChapterStarAchiveReward> achiveRewards;
}

[Record]
public partial class AdventureAreaTroopData
{
    public int slot;
    public int commanderId;
    public int subCommanderId;
    public List<SoldierData> soldierList;
}

[Record]
public partial class AdventureObjectSpawnParam
{
    public long objectId;
    public int slotIndex;
}
