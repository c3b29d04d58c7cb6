/*
 * Describes kinds of monsters, found by string id or TemplateId, with the properties that do not
 * depend on a level.
 */
namespace DataCenter.NPC;

/// <summary>The kinds of monsters on the map.</summary>
[Table(59)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    /// <summary>
    /// GroupId in NpcLevel refers to this, so a kind is tied to its levels through it.
    /// </summary>
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial ENPCType NpcType { get; }
    public partial bool IdentifyByLevel { get; }
    public partial int NeedActionPoint { get; }
    public partial bool ShowNpcDifficulty { get; }
}
