/*
 * Nests three levels under a string key: a row lists conditions, a condition gives loop, direction
 * and a start and end, and its list names the effects to show. Each effect brings its own rate,
 * scale and optional offset.
 */
using System.Numerics;

namespace DataCenter.GlobalVisualEffects;

/// <summary>Visual effects of troops on the map, by what the troop does.</summary>
[Table(115)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    public partial ConditionNode[] ConditionList { get; }
}

[Row]
public sealed partial class ConditionNode
{
    [Capital] public partial int EffectLoop { get; }
    [Capital] public partial ESkillEffectDirection EffectDirection { get; }
    [Capital] public partial float EffectStart { get; }
    [Capital] public partial float EffectEnd { get; }
    public partial EffectNode[] EffectList { get; }
}

[Row]
public sealed partial class EffectNode
{
    [Capital] public partial float Rate { get; }
    [Capital, Asset] public partial string EffectResource { get; }
    [Capital] public partial float Scale { get; }
    /// <summary>
    /// Has three states: null means that the row says nothing, which differs from an explicit
    /// false.
    /// </summary>
    [Capital] public partial bool? AttachParent { get; }
    /// <summary>
    /// Null when the effect has no offset of its own.
    /// </summary>
    public partial OffsetNode? OffsetNode { get; }
}

[Row]
public sealed partial class OffsetNode
{
    [Capital] public partial Vector3 EffectOffset { get; }
}
