namespace DataCenter.CheatData;

/// Developer commands by id.
[Table(3)]
public sealed partial class Root
{
    public CheatNode[] CheatList { get; private set; }
}

[Row]
public sealed partial class CheatNode
{
    [Key] public string CheatId { get; private set; }
    public string ParentId { get; private set; }
    public string Desc { get; private set; }
    public bool IsSvrCmd { get; private set; }
    public string? Command { get; private set; }
    public bool TestParam { get; private set; }
}
