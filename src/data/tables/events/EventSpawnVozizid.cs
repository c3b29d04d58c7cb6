/*
 * Describes for each event what a spawn needs: action points, a highest level and the NPC. An
 * event has a single SpawnInfoNode, not a list.
 */
namespace DataCenter.EventSpawnVozizid;

/// <summary>Events in which the player summons a monster.</summary>
[Table(172)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial string ShortCutCommand { get; }
    public partial SpawnInfoNode SpawnInfoNode { get; }
}

[Row]
public sealed partial class SpawnInfoNode
{
    public partial int NeedSpawnActionPoint { get; }
    public partial int MaxLevel { get; }
    /// <summary>
    /// Matches the id column of the NPC table.
    /// </summary>
    [Reference("NPC.Data@id")] public partial string NpcGroupId { get; }
}
