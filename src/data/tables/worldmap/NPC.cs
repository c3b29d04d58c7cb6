namespace DataCenter.NPC;

/// Kinds of monsters that roam the map.
[Table(59)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public ENPCType NpcType { get; private set; }
    public bool IdentifyByLevel { get; private set; }
    public int NeedActionPoint { get; private set; }
    public bool ShowNpcDifficulty { get; private set; }
}
