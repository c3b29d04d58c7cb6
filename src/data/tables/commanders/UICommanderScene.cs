/*
 * The key is the commander's own id, so a `CommanderBasic` row leads straight to his scene. There
 * the animation state tells the nodes apart, and each node lists its events, which pair a sound
 * with a text under an event id.
 */
namespace DataCenter.UICommanderScene;

/// <summary>What commanders say and do in their own screens.</summary>
[Table(20)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key, Reference("CommanderBasic.Data@id")] public partial string Id { get; }
    public partial AnimationInfoNode[] AnimationInfoList { get; }
}

[Row]
public sealed partial class AnimationInfoNode
{
    [Unique] public partial ECommanderSceneAnimationState AnimationState { get; }
    public partial int BallonPosIndex { get; }
    public partial AnimationEventInfoNode[] AnimationEventInfoList { get; }
}

[Row]
public sealed partial class AnimationEventInfoNode
{
    [Unique] public partial int EventId { get; }
    public partial string SoundId { get; }
    public partial string TextId { get; }
}
