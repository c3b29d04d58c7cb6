namespace NetworkMessage;

[Record(Copy = CopyKind.Clone)]
public partial class DecorationHoldingData
{
    public int templateId;
    public int count;
}

[Record(Copy = CopyKind.Clone)]
public partial class DecorationLayoutData
{
    public int templateId;
    public List<short> posIndex;
}

[Record]
public partial class DecorationMoveData
{
    public short fromIndex;
    public short toIndex;
}
