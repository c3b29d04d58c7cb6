namespace DataCenter.EventSpawnVozizid;

/// Events in which the player calls up a monster.
[Table(172)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public string ShortCutCommand { get; private set; }
    public SpawnInfoNode SpawnInfoNode { get; private set; }
}

[Row]
public sealed partial class SpawnInfoNode
{
    public int NeedSpawnActionPoint { get; private set; }
    public int MaxLevel { get; private set; }
    [Reference("NPC.Data@id")] public string NpcGroupId { get; private set; }
}
