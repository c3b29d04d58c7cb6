namespace DataCenter.Box;

/// Items that hold others.
[Table(108, Sheets = ["Box.xml", "BoxPackage.xml"])]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public BoxDataNode[] BoxDataList { get; private set; }
    public AllianceGiftDataNode[] AllianceGiftDataList { get; private set; }
}

[Row]
public sealed partial class BoxDataNode
{
    [Key] public string StuffId { get; private set; }
    public EStuffType StuffType { get; private set; }
    public long StuffAmount { get; private set; }
    [Index] public int Index { get; private set; }
}

[Row]
public sealed partial class AllianceGiftDataNode
{
    [Key] public string StuffId { get; private set; }
    public EStuffType StuffType { get; private set; }
    public long StuffAmount { get; private set; }
    [Index] public int Index { get; private set; }
}
