/*
 * Pairs each call-out in battle with how long it stays and what it shows. A row can be found by
 * its string key or its number; the portrait and text id sit in a required child, the offset in an
 * optional one.
 */
using System.Numerics;

namespace DataCenter.BattleText;

/// <summary>The texts that commanders call out in battle.</summary>
[Table(162)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial float Duration { get; }
    public partial UINode UINode { get; }
    /// <summary>
    /// Null when the row has no offset, so check it before reading the vector, which itself is not
    /// nullable.
    /// </summary>
    public partial OffsetNode? OffsetNode { get; }
}

[Row]
public sealed partial class UINode
{
    [Asset] public partial string PortraitImagePath { get; }
    public partial string StringId { get; }
}

[Row]
public sealed partial class OffsetNode
{
    public partial Vector3 Offset { get; }
}
