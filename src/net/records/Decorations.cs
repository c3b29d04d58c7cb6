namespace NetworkMessage;

/// How many of a decoration the player owns.
[Record(Copy = CopyKind.Clone)]
public partial class DecorationHoldingData
{
    public int templateId;
    public int count;
}

/// Where the pieces of a decoration stand.
[Record(Copy = CopyKind.Clone)]
public partial class DecorationLayoutData
{
    public int templateId;
    public List<short> posIndex;
}

/// A piece that stands somewhere else.
[Record]
public partial class DecorationMoveData
{
    public short fromIndex;
    public short toIndex;
}
