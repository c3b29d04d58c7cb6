using System.Numerics;

namespace DataCenter.BattleText;

/// What commanders call out in battle.
[Table(162)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public float Duration { get; private set; }
    public UINode UINode { get; private set; }
    public OffsetNode? OffsetNode { get; private set; }
}

[Row]
public sealed partial class UINode
{
    [Asset] public string PortraitImagePath { get; private set; }
    public string StringId { get; private set; }
}

[Row]
public sealed partial class OffsetNode
{
    public Vector3 Offset { get; private set; }
}
