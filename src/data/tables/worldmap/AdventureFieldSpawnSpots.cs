/*
 * Lists the standing places of the adventure maps, grouped by map index. AdventureArea picks from
 * them by TemplateId.
 */
using System.Numerics;

namespace DataCenter.AdventureFieldSpawnSpots;

/// <summary>Where enemies and troops stand in each adventure map.</summary>
[Table(55)]
public sealed partial class Root
{
    public partial FieldMapInfoNode[] FieldMapInfoList { get; }
}

[Row]
public sealed partial class FieldMapInfoNode
{
    [Key] public partial int Index { get; }
    public partial SpotDataNode[] SpotDataList { get; }
}

[Row]
public sealed partial class SpotDataNode
{
    /// <summary>
    /// Enemy and troop slots in AdventureArea refer to this number, so changing it means changing
    /// those slots too.
    /// </summary>
    [Key] public partial int TemplateId { get; }
    public partial Vector3 Position { get; }
    public partial int Rotation { get; }
}
