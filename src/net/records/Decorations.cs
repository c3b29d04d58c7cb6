namespace NetworkMessage;

/// <summary>How many of a decoration the player owns.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class DecorationHoldingData
{
    public int templateId;
    public int count;
}

/// <summary>Where the pieces of a decoration stand.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class DecorationLayoutData
{
    public int templateId;
    public List<short> posIndex;
}

/// <summary>A piece that stands somewhere else.</summary>
[Record]
public partial class DecorationMoveData
{
    public short fromIndex;
    public short toIndex;
}
