/*
 * Nests the rows under a scene node, so a reader goes from the root through SceneNode to DataList,
 * where a row is found by its Id.
 */
namespace DataCenter.Sound;

/// <summary>The music and background sounds of each scene.</summary>
[Table(126, Sheets = ["Sounds.xml"])]
public sealed partial class Root
{
    public partial SceneNode SceneNode { get; }
}

[Row]
public sealed partial class SceneNode
{
    public partial DataNode[] DataList { get; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    public partial ESceneSoundPlayType Type { get; }
    /// <summary>
    /// Music and background sound are independent: a row may have both, one or neither.
    /// </summary>
    [Asset] public partial string? BgmId { get; }
    [Asset] public partial string? AmbId { get; }
    public partial bool? ContinueSound { get; }
}
