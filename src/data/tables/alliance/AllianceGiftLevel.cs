namespace DataCenter.AllianceGiftLevel;

/// Levels of an alliance's gifts.
[Table(143)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int GiftLevel { get; private set; }
    public long RequiredExp { get; private set; }
}
