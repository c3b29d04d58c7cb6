namespace DataCenter.PushMessage;

/// Notifications of the device, by language.
[Table(154)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public EPushMessageType Type { get; private set; }
    public MessageNode[] MessageList { get; private set; }
}

[Row]
public sealed partial class MessageNode
{
    [Key] public ELanguageType Language { get; private set; }
    public string Title { get; private set; }
    public string Message { get; private set; }
}
