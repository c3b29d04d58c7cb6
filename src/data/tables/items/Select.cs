namespace DataCenter.Select;

/// Items of which the player chooses one.
[Table(109)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("UIPopup.Data@id")] public string SelectPopupId { get; private set; }
    public SelectDataNode[] SelectDataList { get; private set; }
}

[Row]
public sealed partial class SelectDataNode
{
    [Key] public string StuffId { get; private set; }
    public EStuffType StuffType { get; private set; }
    public long StuffAmount { get; private set; }
    [Index] public int DisplayOrder { get; private set; }
}
