namespace DataCenter.PushMessage;

/// <summary>The texts of notifications on the player's device, in each language.</summary>
[Table(154)]
public sealed class Root : TableRoot<EPushMessageType, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial EPushMessageType Type { get; }
    public partial MessageNode[] MessageList { get; }
}

[Row]
public sealed partial class MessageNode
{
    [Key] public partial ELanguageType Language { get; }
    public partial string Title { get; }
    public partial string Message { get; }
}
