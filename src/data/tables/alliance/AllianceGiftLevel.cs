namespace DataCenter.AllianceGiftLevel;

/// <summary>Levels of an alliance's gifts.</summary>
[Table(143)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int GiftLevel { get; }
    public partial long RequiredExp { get; }
}
