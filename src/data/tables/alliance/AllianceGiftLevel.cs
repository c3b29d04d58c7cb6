namespace DataCenter.AllianceGiftLevel;

/// <summary>The levels of an alliance's gifts, and the experience that each needs.</summary>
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
