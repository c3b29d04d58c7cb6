namespace DataCenter.Event;

/// Every event: its kind, its page and the row of its own table.
[Table(80)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("EventName", "EventSubName", "EventHelp_Desc")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EEventType Type { get; private set; }
    public string ContentsId { get; private set; }
    public EEventCategory Category { get; private set; }
    public int PriorityInCategory { get; private set; }
    public string IconResourcePath { get; private set; }
    [Capital] public string ImagePath { get; private set; }
}
