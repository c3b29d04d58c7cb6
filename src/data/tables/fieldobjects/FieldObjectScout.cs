/*
 * Keeps speed and times in one CommonNode for all scouts, so a single scout cannot be made faster
 * here. The rows only tell scouts apart and give their looks.
 */
namespace DataCenter.FieldObjectScout;

/// <summary>Scouts: how fast they are, and how long they explore.</summary>
[Table(125)]
public sealed partial class Root
{
    public partial CommonNode CommonNode { get; }
    public partial DataNode[] DataList { get; }
}

[Row]
public sealed partial class CommonNode
{
    public partial float MoveSpeed { get; }
    public partial int FogRemoveTime { get; }
    public partial int WaitingTime { get; }
}

[Row, Texts("ScoutName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Unique] public partial int Index { get; }
    /// <summary>
    /// Can be null, like the two paths below.
    /// </summary>
    public partial string? UiAsset { get; }
    public partial string? FacePortraitPath { get; }
    public partial string? AnimationKey { get; }
}
