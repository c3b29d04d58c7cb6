using System.Numerics;

namespace DataCenter.GlobalVisualEffects;

/// Effects of troops on the map, by what they do.
[Table(115)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    public ConditionNode[] ConditionList { get; private set; }
}

[Row]
public sealed partial class ConditionNode
{
    [Capital] public int EffectLoop { get; private set; }
    [Capital] public ESkillEffectDirection EffectDirection { get; private set; }
    [Capital] public float EffectStart { get; private set; }
    [Capital] public float EffectEnd { get; private set; }
    public EffectNode[] EffectList { get; private set; }
}

[Row]
public sealed partial class EffectNode
{
    [Capital] public float Rate { get; private set; }
    [Capital, Asset] public string EffectResource { get; private set; }
    [Capital] public float Scale { get; private set; }
    [Capital] public bool? AttachParent { get; private set; }
    public OffsetNode? OffsetNode { get; private set; }
}

[Row]
public sealed partial class OffsetNode
{
    [Capital] public Vector3 EffectOffset { get; private set; }
}
