namespace DataCenter.FieldObjectScout;

/// Scouts: how fast they are, how long they look around.
[Table(125)]
public sealed partial class Root
{
    public CommonNode CommonNode { get; private set; }
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class CommonNode
{
    public float MoveSpeed { get; private set; }
    public int FogRemoveTime { get; private set; }
    public int WaitingTime { get; private set; }
}

[Row, Texts("ScoutName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Unique] public int Index { get; private set; }
    public string? UiAsset { get; private set; }
    public string? FacePortraitPath { get; private set; }
    public string? AnimationKey { get; private set; }
}
