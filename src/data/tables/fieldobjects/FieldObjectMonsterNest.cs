/*
 * Gives each kind of nest its asset and the action points it needs; garrison and rewards are not
 * stored here.
 */
namespace DataCenter.FieldObjectMonsterNest;

/// <summary>Kinds of monster nests.</summary>
[Table(67)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("FieldObjectAsset.Data@id")] public partial string AssetId { get; }
    public partial int NeedActionPoint { get; }
}
