/*
 * Lists what an item lets the player choose from. SelectCustomLoader sorts the entries by
 * DisplayOrder and GetRewards returns them so.
 */
namespace DataCenter.Select;

/// <summary>Items that offer several things, of which the player chooses one.</summary>
[Table(109)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("UIPopup.Data@id")] public partial string SelectPopupId { get; }
    public partial SelectDataNode[] SelectDataList { get; }
}

[Row]
public sealed partial class SelectDataNode
{
    [Key] public partial string StuffId { get; }
    public partial EStuffType StuffType { get; }
    public partial long StuffAmount { get; }
    /// <summary>
    /// Also decides what a choice means, since that is an index in the sorted list: orders 10, 20
    /// and 30 become 0, 1 and 2.
    /// </summary>
    [Index] public partial int DisplayOrder { get; }
}
