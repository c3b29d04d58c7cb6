namespace DataCenter.UICommanderScene;

/// What commanders say and do in their own screens.
[Table(20)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key, Reference("CommanderBasic.Data@id")] public string Id { get; private set; }
    public AnimationInfoNode[] AnimationInfoList { get; private set; }
}

[Row]
public sealed partial class AnimationInfoNode
{
    public ECommanderSceneAnimationState AnimationState { get; private set; }
    public int BallonPosIndex { get; private set; }
    public AnimationEventInfoNode[] AnimationEventInfoList { get; private set; }
}

[Row]
public sealed partial class AnimationEventInfoNode
{
    public int EventId { get; private set; }
    public string SoundId { get; private set; }
    public string TextId { get; private set; }
}
