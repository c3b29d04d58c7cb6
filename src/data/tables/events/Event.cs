namespace DataCenter.Event;

/// <summary>All events: the kind of each, its page, and its row in the table of that kind.</summary>
[Table(80)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("EventName", "EventSubName", "EventHelp_Desc")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EEventType Type { get; }
    public partial string ContentsId { get; }
    public partial EEventCategory Category { get; }
    public partial int PriorityInCategory { get; }
    public partial string IconResourcePath { get; }
    [Capital] public partial string ImagePath { get; }
}
