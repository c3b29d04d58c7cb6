namespace NetworkMessage;

/// <summary>How many decorations of one kind the player owns.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class DecorationHoldingData
{
    public int templateId;
    public int count;
}

/// <summary>
/// The decorations of one kind that stand in the city. `posIndex` has one cell for each, even for large ones: that with the smallest x and
/// y.
/// </summary>
[Record(Copy = CopyKind.Clone)]
public partial class DecorationLayoutData
{
    public int templateId;
    public List<short> posIndex;
}

/// <summary>A decoration that was moved from one cell of the city to another.</summary>
[Record]
public partial class DecorationMoveData
{
    public short fromIndex;
    public short toIndex;
}
