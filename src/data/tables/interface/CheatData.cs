/*
 * Holds the commands as one flat list, in which a row points to its parent by ParentId instead of
 * being nested in it.
 */
namespace DataCenter.CheatData;

/// <summary>Developer commands by id.</summary>
[Table(3)]
public sealed partial class Root
{
    public partial CheatNode[] CheatList { get; }
}

[Row]
public sealed partial class CheatNode
{
    [Key] public partial string CheatId { get; }
    public partial string ParentId { get; }
    public partial string Desc { get; }
    public partial bool IsSvrCmd { get; }
    /// <summary>
    /// Null in a row that has no command text.
    /// </summary>
    public partial string? Command { get; }
    public partial bool TestParam { get; }
}
